#include "data/protocol/schema/GameFunction.pb.h"
#include "tests/localserver/HandlersFixture.h"

namespace {

class ShopAnswersTest : public HandlersFixture {};

// The price of so many items doesn't fit into 32 bits: it would become 0, or less.
TEST_F(ShopAnswersTest, NoNumberOfItemsIsFree) {
    player.mutable_base_data()->set_free_gem(1000);
    const auto buy = [this](int32_t count) {
        Msg::PurchaseReq request;
        request.set_shop_type(Msg::ShopType_BattleItemsShop);
        request.set_id(1);
        request.set_num(count);
        return Ask<Msg::PurchaseAns>(request).result();
    };
    EXPECT_EQ(buy(2), Msg::Success);
    const int32_t gems = player.base_data().free_gem();
    EXPECT_LT(gems, 1000);
    for (const int32_t count : {1 << 28, 1 << 30, -1}) EXPECT_EQ(buy(count), Msg::InvalidRequest) << count;
    EXPECT_EQ(player.base_data().free_gem(), gems);
}

}  // namespace
