/*
 * Exercises the helpers for lists, maps, sorting and distinct rows on small values. The list
 * helpers change the list they are given, so each check in a test builds on the one before.
 */
#include "framework/util/Collections.h"

#include <gtest/gtest.h>

#include <map>
#include <set>

#include "tests/support/Driver.h"

using namespace game;
using List = std::vector<int>;

TEST(CollectionsTest, TakesElementsOutOfLists) {
    Driver driver;
    List list{4, 7, 4, 9};
    // Index 2 holds a 4, but the removal goes by value and takes the first 4, at index 0.
    EXPECT_EQ(ListExtension::GetAndRemove(list, 2), 4);
    EXPECT_EQ(list, (List{7, 4, 9})) << "the first of the equal ones went";
    EXPECT_EQ(ListExtension::PopLast(list), 9);
    EXPECT_EQ(ListExtension::PopFirst(list), 7);
    // There is no 5 in the list, and that is no error.
    ListExtension::SafeRemove(list, 5);
    EXPECT_EQ(list, (List{4}));
    EXPECT_THROW(ListExtension::GetAndRemove(list, 1), std::out_of_range);
    EXPECT_TRUE(driver.HasLogged("Index over range 1, No : 1)"));
    list.clear();
    // The last index of an empty list is 0 - 1 = -1, which is the number in the log.
    EXPECT_THROW(ListExtension::PopLast(list), std::out_of_range);
    EXPECT_TRUE(driver.HasLogged("Index over range 0, No : -1)"));
}

TEST(CollectionsTest, ShufflingReachesEveryOrder) {
    std::set<List> orders;
    // Three elements have 3 * 2 * 1 = 6 orders. A fair shuffle misses one of them in 200 tries
    // with a chance of about 6 * (5/6)^200, which is practically never.
    for (int i = 0; i < 200; ++i) {
        List list{1, 2, 3};
        ListExtension::Shuffle(list);
        orders.insert(list);
    }
    EXPECT_EQ(orders.size(), 6u);
}

TEST(CollectionsTest, MapsKeepOrReplace) {
    Driver driver;
    std::map<int, std::string> map{{1, "old"}};
    DictionaryExtension::AddSafely(map, 1, "new");
    EXPECT_EQ(map[1], "old");
    EXPECT_TRUE(driver.HasLogged("Warning! you regist data to same key point"));
    DictionaryExtension::AddOrReplace(map, 1, "new");
    EXPECT_EQ(map[1], "new");
}

TEST(CollectionsTest, SortsByTwoKeysAndKeepsTheFirstOfEachKey) {
    using Row = std::pair<int, int>;
    std::vector<Row> rows{{1, 5}, {2, 3}, {1, 8}, {2, 4}};
    const auto first = [](const Row& row) { return row.first; };
    const auto second = [](const Row& row) { return row.second; };
    // The flag after a key means descending: here 2 comes before 1, and among equal first keys 3
    // comes before 4.
    ArrayExtensions::Sort(rows, first, true, second, false);
    EXPECT_EQ(rows, (std::vector<Row>{{2, 3}, {2, 4}, {1, 5}, {1, 8}}));
    ArrayExtensions::Sort(rows, first, false, second, true);
    EXPECT_EQ(rows, (std::vector<Row>{{1, 8}, {1, 5}, {2, 4}, {2, 3}}));
    // The first row of each key in the present order stays, so the result depends on the sort
    // above.
    EXPECT_EQ(LinqExtension::Distinct(rows, first), (std::vector<Row>{{1, 8}, {2, 4}}));
}
