#pragma once

#include <string_view>
#include <vector>

#include "engine/controls/Button.h"
#include "engine/graphics/Image.h"
#include "engine/graphics/Text.h"
#include "engine/objects/Fields.h"
#include "framework/dialog/ClosableDialog.h"
#include "framework/widget/LocalizeText.h"
#include "game/reward/BaseRewardIconView.h"

// Dialogs that show what the player has received or can receive. They only show what they are given.
namespace game {

struct DailyMissionBounsMst;
struct LoginBonusRewardMst;

// The rewards of a day of a login bonus, when there are several.
class DialogGetReward : public ClosableDialog {
public:
    DialogGetReward() : ClosableDialog("_btnOk") {}
    void Setup(const LoginBonusRewardMst& reward);

private:
    engine::Field<engine::Image> _packIcon{this, "_packIcon"};
    engine::Field<engine::Object> _rewardNode{this, "_rewardNode"};
};

// The reward of such a day when there is only one, with its description.
class DialogGetRewardOne : public ClosableDialog {
public:
    DialogGetRewardOne() : ClosableDialog("_btnOk") {}
    void Setup(const Msg::PackObjData& reward);

private:
    engine::Field<engine::Image> _icon{this, "_icon"};
    engine::Field<LocalizeText> _title{this, "_title"}, _desc{this, "_desc"};
    engine::Field<Rarity> rarity{this, "rarity"};
    engine::Field<engine::Text> _num{this, "_num"};
};

// What was received, and what of it was lost because the stores are full.
class DialogRecieveRewards : public DialogBehaviour {
public:
    using Rewards = std::vector<Msg::PackObjData>;

    // The title is a text id.
    void Setup(std::string_view title, const Rewards& rewards);
    void Setup(std::string_view title, const Msg::PackObjData& reward);
    void Setup(std::string_view title, const Rewards& rewards, const Rewards& overflows);
    void Init() override;

    // What doesn't fit into the stores, in an icon of the layout "common/OverflowIcon".
    static void SetupOverflowIcon(engine::Object& slot, const Msg::PackObjData& overflow);

private:
    static void SetupRewardIcon(engine::Object& slot, int32_t type, int32_t id, int32_t count,
                                std::string_view format);

    engine::Field<engine::Object> _rewardRoot{this, "_rewardRoot"};
    engine::Field<engine::Button> _closeButton{this, "_closeButton"};
    engine::Field<engine::Text> _title{this, "_title"};
    engine::Field<engine::Object> _overflowBase{this, "_overflowBase"};
    engine::Fields<engine::Object> _overflows{this, "_overflows"};
};

// A balloon beside a bonus of the daily missions: the points that it takes, and what it gives.
class DialogDailyMissionRewardPopup : public ClosableDialog {
public:
    DialogDailyMissionRewardPopup() : ClosableDialog("_okButton", UiSound::None, BindTap) {}
    void Set(engine::Vec2 position, const DailyMissionBounsMst& bonus);  // on the screen

private:
    static constexpr float MaxOffset = 190;  // from its own place to either side

    engine::Field<engine::Object> _rect{this, "_rect"};
    engine::Field<engine::Text> _title{this, "_title"};
    engine::Fields<BaseRewardIconView> _rewards{this, "_rewards"};
    engine::Fields<engine::Object> _chacks{this, "_chacks"};
};

}  // namespace game
