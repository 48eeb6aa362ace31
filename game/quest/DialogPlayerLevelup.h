#pragma once

#include <cstdint>

#include "engine/controls/Button.h"
#include "engine/graphics/Image.h"
#include "engine/graphics/Text.h"
#include "engine/motion/Timeline.h"
#include "engine/objects/Fields.h"
#include "framework/dialog/DialogBehaviour.h"
#include "framework/widget/LocalizeText.h"

namespace game {

// A level of one, two or three digits, as large pictures. The timeline shows it when its time has come.
class PlayerLevelDigit : public engine::Component {
public:
    void Set(int32_t level);  // its last three digits
    void Hide() { GetObject().SetActive(false); }

private:
    engine::Fields<engine::Image> Digit{this, "Digit"};  // hundreds, tens, ones
};

// What grows with the player's level.
class PlayerUpgradeItem : public engine::Component {
public:
    void Set(int32_t before, int32_t now);  // hidden when nothing changes

private:
    engine::Field<engine::Text> PrevNum{this, "PrevNum"}, NextNum{this, "NextNum"};
};

// What a level gives.
class LevelRewardItem : public engine::Component {
public:
    void Set(int32_t type, int32_t id, int32_t num);  // a PackObjType; none below 1

private:
    engine::Field<engine::Image> Icon{this, "Icon"};
    engine::Field<LocalizeText> Name{this, "Name"};
    engine::Field<engine::Text> Num{this, "Num"};
};

// The player has reached a new level: what he gets for it, and what he can do now.
class DialogPlayerLevelup : public DialogBehaviour {
public:
    void Init() override;
    void FadeIn(Action onComplete) override;
    bool Close() override { return false; }  // only its own button closes it

private:
    void Setup();

    engine::Field<engine::Timeline> _playDirector{this, "_playDirector"};
    engine::Field<engine::Button> _btnClose{this, "_btnClose"};
    engine::Fields<engine::Image> _staminaIconList{this, "_staminaIconList"};
    engine::Field<PlayerLevelDigit> _level1Digit{this, "_level1Digit"}, _level2Digit{this, "_level2Digit"},
        _level3Digit{this, "_level3Digit"};
    engine::Fields<PlayerUpgradeItem> _playerUpgradeItemList{this, "_playerUpgradeItemList"};
    engine::Field<LevelRewardItem> _rewardGemItem{this, "_rewardGemItem"}, _rewardItem{this, "_rewardItem"};
};

}  // namespace game
