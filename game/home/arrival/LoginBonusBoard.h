#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/controls/Button.h"
#include "engine/graphics/Canvas.h"
#include "engine/graphics/Image.h"
#include "framework/widget/LocalizeText.h"
#include "game/home/arrival/LoginBonusIconView.h"

namespace game {

// A board with all days of a login bonus. Today's gift is also shown large in front, and tomorrow's gift
// blinks. The player closes the board.
class LoginBonusBoard : public engine::Component {
public:
    void Execute(int32_t mstId, int32_t currentNo);  // days are counted from 1
    bool IsEnd() const { return _isEnd; }            // the player has closed it

    void Awake() override;

protected:
    // Shows the texts, and calls SetDay for each day.
    virtual void Setup() = 0;
    void SetDay(LoginBonusIconView& icon, int32_t no, const LoginBonusRewardMst& reward,
                std::string_view colorText);
    virtual float FadeInTime() const = 0;  // seconds

    int32_t _mstId = -1, CurrentNo = 0;
    engine::Field<LocalizeText> _title{this, "_title"};

private:
    engine::Routine Show();
    engine::Routine Hide();
    engine::Routine FadeTo(engine::Object* part, float alpha, float seconds);

    engine::Field<engine::Object> _layout{this, "_layout"}, _background{this, "_background"},
        _getReward{this, "_getReward"};
    engine::Field<engine::Button> _btnClose{this, "_btnClose"};
    std::vector<engine::Ref<LoginBonusIconView>> _icons;  // also the large one of today
    engine::Ref<LoginBonusIconView> _today, _tomorrow;
    bool _isEnd = false, _isReady = false;
};

// The login bonus that never ends: seven days, over and over.
class LoginBonusDaily : public LoginBonusBoard {
public:
    static constexpr int DailyLoginBonusStepCount = 7;

private:
    void Setup() override;
    float FadeInTime() const override { return 0.2f; }
    void ShowAnyChara();

    engine::Field<engine::Image> _chara{this, "_chara"}, _charaBg{this, "_charaBg"};
    engine::Field<engine::Text> _nextBonus{this, "_nextBonus"};
    engine::Fields<LoginBonusIconView> _bonusIconList{this, "_bonusIconList"};
};

// The login bonus of an event, whose layout comes with its pictures. If the layout has no days, rows of five
// are made.
class LoginBonusEvent : public LoginBonusBoard {
private:
    void Setup() override;
    float FadeInTime() const override { return 0.3f; }
    std::vector<LoginBonusIconView*> MakeIcons(size_t days);

    engine::Field<engine::Text> _term{this, "_term"};
    engine::Field<LocalizeText> _description{this, "_description"};
    engine::Field<engine::Object> _rewardList{this, "_rewardList"};
};

}  // namespace game
