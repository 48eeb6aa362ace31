/*
 * Checks a scrolling list that makes cells just for the entries in view and uses them again.
 * MixedRows is both the data source and the holder of the cell templates: the list asks it for the
 * number and size of entries, and it answers a request for a cell by taking one from the list and
 * filling it in. The fixture reads the result back as text, each entry with its distance from the
 * top of the view. With no source set the list shows nothing, so a test sets one and steps a frame
 * before it looks.
 */
#include "engine/controls/RecyclingList.h"

#include <gtest/gtest.h>

#include "engine/assets/Layout.h"
#include "engine/base/Format.h"
#include "engine/objects/Classes.h"
#include "tests/support/Driver.h"

using namespace engine;

namespace {

struct Row : ListCell {
    // The exclamation mark tells a refreshed cell from one that GetCellView has filled, which
    // shows the bare number.
    void RefreshCellView() override { shown = std::to_string(DataIndex()) + "!"; }
    std::string shown;
};

struct Head : Row {};

struct MixedRows : Component, ListSource {
    int GetNumberOfCells(RecyclingList&) override { return count; }
    // Ten entries in a row take nine times 20 plus 50, that is 230, a number the expected
    // positions are built on.
    float GetCellViewSize(RecyclingList&, int i) override { return i % 10 == 9 ? 50 : 20; }
    ListCell* GetCellView(RecyclingList& list, int i, int) override {
        Row& kind = i % 10 == 9 ? *wide : i % 10 == 4 ? *head : *narrow;
        auto* row = static_cast<Row*>(list.TakeCell(kind));
        // Head and Narrow share a cell identifier in the XML, so this makes sure that a used cell
        // of one kind isn't handed out for the other.
        EXPECT_TRUE(typeid(*row) == typeid(kind));
        row->shown = std::to_string(i);
        ++filled;
        return row;
    }
    int count = 1000, filled = 0;
    Field<Row> narrow{this, "Narrow"}, wide{this, "Wide"};
    Field<Head> head{this, "Head"};
};

class RecyclingListTest : public testing::Test {
protected:
    RecyclingListTest() {
        Classes::Add<Row, ListCell>("Row");
        Classes::Add<Head, Row>("Head");
        Classes::Add<MixedRows>("MixedRows");
        Make("");
    }
    // Can be called again for a list with other attributes: rows and list then point to the new
    // pair, while created goes on counting.
    void Make(const std::string& attributes) {
        Object& made =
            *Layout::Parse("<MixedRows><RecyclingList name='List' size='100 100' horizontal='false' " +
                               attributes +
                               "/><Row name='Narrow' active='false' cellIdentifier='narrow'/>"
                               "<Head active='false' cellIdentifier='narrow'/>"
                               "<Row name='Wide' active='false' cellIdentifier='wide'/></MixedRows>",
                           "test")
                 ->Instantiate();
        rows = made.Get<MixedRows>();
        list = made.GetBelow<RecyclingList>();
        list->onCellCreated.Add([this](RecyclingList&, ListCell& cell) {
            // A new cell is announced before the source has filled it.
            EXPECT_EQ(static_cast<Row&>(cell).shown, "");
            ++created;
        });
    }
    // The entries in view, with their distance from the top of the view.
    std::string View() const {
        std::string text;
        // An empty list has -1 as its start, which ends the loop at once. In a looping list the
        // start can lie beyond the end, and then this would give nothing.
        for (int i = list->StartDataIndex(); i >= 0 && i <= list->EndDataIndex(); ++i) {
            const Place& place = list->CellAt(i)->GetObject().place;
            const float top = -(place.Position().y + place.LocalRect().Top()) - list->ScrollPosition();
            // Adding zero turns a negative zero into a plain one, which would otherwise be written
            // as -0.
            text += static_cast<Row*>(list->CellAt(i))->shown + "@" + Format("{0}", top + 0.f) + " ";
        }
        return text;
    }
    int ActiveRows() const {
        int active = 0;
        for (int i = 0; i < list->Content()->ChildCount(); ++i)
            active += list->Content()->Child(i).IsActive();
        return active;
    }

    Driver driver;
    MixedRows* rows;
    RecyclingList* list;
    int created = 0;
};

TEST_F(RecyclingListTest, MakesOnlyTheCellsInView) {
    list->SetSource(rows);
    EXPECT_EQ(list->StartDataIndex(), -1);
    driver.Step();
    EXPECT_EQ(View(), "0@0 1@20 2@40 3@60 4@80 ");
    EXPECT_EQ(list->ContentSize(), 900 * 20 + 100 * 50);
    list->SetScrollPosition(170);
    // Entry 8 starts at 160, 9 at 180, 10 at 230 and 11 at 250, each less the 170 scrolled. Entry
    // 12 would start exactly at the lower edge and isn't made.
    EXPECT_EQ(View(), "8@-10 9@10 10@60 11@80 ");
    // Passes hundreds of entries in small steps, so the limits below hold only if cells that leave
    // the view are used again.
    for (int at = 0; at < 20000; at += 7) list->SetScrollPosition(static_cast<float>(at));
    EXPECT_LE(created, 9);
    EXPECT_LE(ActiveRows(), 7);
    list->SetScrollPosition(1e6);
    driver.Run(2);
    EXPECT_EQ(list->EndDataIndex(), 999) << "past the end it comes back";
    EXPECT_EQ(list->PlaceInList(), 1);
}

TEST_F(RecyclingListTest, RemembersAReloadBeforeItsStart) {
    // Asks for the end of the list before there is a source or a first frame; the request must be
    // kept until both are there.
    list->ReloadData(1);
    list->SetSource(rows);
    driver.Step();
    EXPECT_EQ(list->EndDataIndex(), 999);
    list->GetObject().SetActive(false);
    rows->count = 3;
    list->ReloadData();
    // An inactive list puts the reload off too and goes on with the old count until it has been
    // activated and a frame has run.
    EXPECT_EQ(list->Count(), 1000);
    list->GetObject().SetActive(true);
    driver.Step();
    EXPECT_EQ(View(), "0@0 1@20 2@40 ");
}

TEST_F(RecyclingListTest, RefreshesWhatIsInView) {
    list->SetSource(rows);
    driver.Step();
    const int filled = rows->filled;
    list->RefreshActiveCellViews();
    EXPECT_EQ(View(), "0!@0 1!@20 2!@40 3!@60 4!@80 ");
    list->SetScrollPosition(105);
    rows->count = 12;
    list->ReloadInPlace();
    // The scroll position of 105 is kept, so entry 5, which starts at 100, is at -5. The marks are
    // gone because the cells were filled anew.
    EXPECT_EQ(View(), "5@-5 6@15 7@35 8@55 9@75 ");
    EXPECT_GT(rows->filled, filled);
    rows->count = 0;
    list->ReloadData();
    EXPECT_EQ(ActiveRows(), 0);
    rows->Get<MixedRows>()->GetObject().Destroy();
}

TEST_F(RecyclingListTest, JumpsToAnEntry) {
    list->SetSource(rows);
    driver.Step();
    list->JumpToDataIndex(20);
    EXPECT_EQ(list->ScrollPosition(), 2 * 230);
    // The fraction applies to the view and to the entry alike: half of 100 less half of 20 moves
    // the start 40 down, which centres the entry.
    list->JumpToDataIndex(20, 0.5f);
    EXPECT_EQ(list->ScrollPosition(), 2 * 230 - 40);
    bool arrived = false;
    list->JumpToDataIndex(999, 0, 0.5f, [&] { arrived = true; });
    driver.Run(0.4);
    EXPECT_FALSE(arrived);
    driver.Run(0.2);
    EXPECT_TRUE(arrived);
    // Entry 999 starts at 22950, but the content of 23000 can scroll no further than 22900 in a
    // view of 100.
    EXPECT_EQ(list->EndDataIndex(), 999) << "no further than to the end";
}

TEST_F(RecyclingListTest, GoesRoundInALoopAndComesToRestOnAnEntry) {
    Make("loop='true' snap='true'");
    rows->count = 9;
    list->SetSource(rows);
    driver.Step();
    list->JumpToDataIndex(8, 0.5f);
    // Nine entries of 20 make a round of 180. Centring entry 8 means 160-40=120 or, one round
    // back, -60, which is nearer to 0. The view then reaches from -60 to 40 and shows 6, 7, 8, 0
    // and 1.
    EXPECT_EQ(list->ScrollPosition(), -60) << "the shorter way";
    EXPECT_EQ(list->StartDataIndex(), 6);
    EXPECT_EQ(list->EndDataIndex(), 1);
    EXPECT_EQ(list->PositionOf(8), -20);
    EXPECT_TRUE(list->CellAt(6) && list->CellAt(8)) << "cells before the first entry know theirs, too";
    int snapped = -1;
    list->onSnapped.Add([&](int index) { snapped = index; });
    list->SetScrollPosition(1000 * 180 + 33);
    list->OnEndDrag({});
    driver.Run(1);
    // The middle of the view is at 33+50=83 in its round, inside entry 4, whose own middle is 90.
    // Centring it takes a scroll of 40, and the thousand rounds already gone are kept.
    EXPECT_EQ(snapped, 4);
    EXPECT_EQ(list->ScrollPosition(), 1000 * 180 + 40);
}

}  // namespace
