#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/motion/Animator.h"
#include "engine/motion/Tween.h"
#include "framework/widget/LocalizeText.h"
#include "game/reward/BaseRewardIconView.h"

namespace game {

struct LoginBonusRewardMst;

// A day of a login bonus, with its gift. A tap opens a dialog about the gift.
class LoginBonusIconView : public BaseRewardIconView {
public:
    enum class State {
        End = 0,         // a past day
        Get = 1,         // today, in its row
        GetDisplay = 2,  // today, large
        NextDay = 3,
        Future = 4,
    };

    // `colorText` is the colour of today's number.
    static LoginBonusIconView* Create(engine::Object* parent, std::string_view colorText);

    // Days are counted from 1.
    void SetData(int32_t no, int32_t currentNo, const LoginBonusRewardMst& reward,
                 std::string_view colorText);
    void SetData(int32_t no, int32_t currentNo, const Msg::PackObjData& reward, std::string_view colorText);
    void UpdateState(State state);
    void SetIsVisibleDay(bool isVisible) { _dayNode->SetActive(isVisible); }
    int32_t No() const { return _no; }
    bool IsReceived() const { return _isReceived; }
    engine::Animator& Animator() const { return *Get<engine::Animator>(); }

    // The picture for a day's gifts as a whole; none when there is no file of that name.
    static engine::SpriteRef GetPackItemSprite(std::string_view fileName);

    void Refresh() override;
    void OnButtonEvent(engine::Button& button) override;

private:
    void SetDay(int32_t no, int32_t currentNo, std::string_view colorText);
    void ShowReward();
    void ShowAttribute();
    void ShowState();

    using Object = engine::Field<engine::Object>;
    Object _received{this, "_received"}, _dayNode{this, "_dayNode"}, _itemAttribute{this, "_itemAttribute"},
        _specialFrame{this, "_specialFrame"}, _endFrame{this, "_endFrame"};
    engine::Field<engine::Image> _nextDayFrame{this, "_nextDayFrame"};
    engine::Field<engine::Text> _dayNo{this, "_dayNo"};
    engine::Field<LocalizeText> _rewardName{this, "_rewardName"};

    int32_t _no = 0;
    bool _isReceived = false, _isSpecial = false;
    State _state = State::Get;
    std::vector<PackObj> _rewardList;
    std::string _iconFile, _colorText;
    const LoginBonusRewardMst* _rewardMst = nullptr;
    engine::Tween _blink;
};

// A row with five days of an event's login bonus.
class LoginBonusIconListView : public engine::Component {
public:
    static LoginBonusIconListView* Create(engine::Object* parent);
    const engine::Fields<LoginBonusIconView>& GetBonusIconList() const { return _bonusIconList; }
    LoginBonusIconView& GetBonusIcon(int index) const { return *_bonusIconList[index]; }

private:
    engine::Fields<LoginBonusIconView> _bonusIconList{this, "_bonusIconList"};
};

}  // namespace game
