/*
 * Drives a board from its first fade to its end. Execute stores the day, lets the derived class
 * fill the icons through Setup and SetDay, and starts Show, which presents today's gift, then
 * tomorrow's, and only then allows touches. The close button starts Hide, which sets the end flag
 * that DialogLoginBonus waits for. The daily board has its icons in the layout, while an event's
 * board may have to create them.
 */
#include "game/home/arrival/LoginBonusBoard.h"

#include "data/masterdata/LoginBonusMstDataManager.h"
#include "engine/base/Format.h"
#include "engine/base/Random.h"
#include "engine/controls/LayoutGroups.h"
#include "engine/motion/Tween.h"
#include "engine/render/Sprite.h"
#include "framework/shared/StringExtension.h"
#include "framework/util/ColorExtensions.h"
#include "framework/widget/ButtonExtension.h"

namespace game {

using engine::Format;
using engine::Routine;

namespace {

const LoginBonusMstDataManager& Rules() { return *LoginBonusMstDataManager::Instance(); }

}  // namespace

// --- How a board comes and goes --------------------------------------------------------------------------

void LoginBonusBoard::Awake() {
    BindDelayedTap(*_btnClose, UiSound::Play_ui_cancel, [this] {
        // Hide clears the flag, so a second tap during the fade doesn't start another one.
        if (_isReady) StartRoutine(Hide());
    });
}

void LoginBonusBoard::Execute(int32_t mstId, int32_t currentNo) {
    // Cleared before anything else, as the caller waits for IsEnd right after this call.
    _isEnd = false;
    _btnClose->SetInteractable(false);
    _mstId = mstId;
    CurrentNo = currentNo;
    GetObject().SetActive(true);
    // Must come after CurrentNo is set, because SetDay compares with it, and before Show, which
    // reads the icons that SetDay remembers.
    Setup();
    StartRoutine(Show());
}

void LoginBonusBoard::SetDay(LoginBonusIconView& icon, int32_t no, const LoginBonusRewardMst& reward,
                             std::string_view colorText) {
    icon.SetData(no, CurrentNo, reward, colorText);
    // Touches stay off until Show has finished its animations.
    icon.SetIsEnableTouch(false);
    _icons.emplace_back(icon);
    // With CurrentNo 3, icon 4 is tomorrow's. On the last day no icon has the next number, so this
    // sets nothing and Show has no icon to make blink.
    if (no == CurrentNo + 1) _tomorrow = &icon;
    if (no != CurrentNo) return;
    _today = &icon;
    LoginBonusIconView* large = LoginBonusIconView::Create(_getReward.Get(), colorText);
    // If the large icon can't be created, the small one still serves as today's.
    if (!large) return;
    large->SetData(no, CurrentNo, reward, colorText);
    // SetData has just put the icon into the state Get; GetDisplay replaces it and makes the
    // reward's name visible.
    large->UpdateState(LoginBonusIconView::State::GetDisplay);
    large->SetIsEnableTouch(false);
    _icons.emplace_back(large);
}

Routine LoginBonusBoard::FadeTo(engine::Object* part, float alpha, float seconds) {
    auto& group = part->GetOrAdd<engine::CanvasGroup>();
    // Starts from the opposite end: a fade to 1 begins at 0, and a fade to 0 begins at 1. This
    // fits the two values in use; 0.5 would change nothing.
    group.SetAlpha(1 - alpha);
    engine::Tween fade = engine::Tweens::Fade(group, alpha, seconds).SetEase(engine::Ease::OutCubic);
    co_await engine::Until([fade] { return !fade.IsActive(); });
}

Routine LoginBonusBoard::Show() {
    constexpr float Pause = 0.4f;
    co_await FadeTo(&GetObject(), 1, FadeInTime());
    if (_today) {
        _today->Animator().Play("LoginBonus_today");
        // The icon may vanish during the wait, so it is checked again each time before its
        // animator is asked.
        co_await engine::Until([this] { return !_today || _today->Animator().Time() >= 1; });
    }
    co_await engine::Seconds(Pause);
    if (_tomorrow) {
        _tomorrow->UpdateState(LoginBonusIconView::State::NextDay);
        _tomorrow->Animator().Play("LoginBonus_next");
    }
    for (const auto& icon : _icons)
        if (icon) icon->SetIsEnableTouch(true);
    _btnClose->SetInteractable(true);
    _isReady = true;
}

Routine LoginBonusBoard::Hide() {
    constexpr float FadeOutTime = 0.3f;
    _isReady = false;
    // The content disappears at once, and just the background fades. The end is reported after
    // that fade, so the next board doesn't start during it.
    _layout->SetActive(false);
    co_await FadeTo(_background.Get(), 0, FadeOutTime);
    _isEnd = true;
}

// --- Every day -------------------------------------------------------------------------------------------

void LoginBonusDaily::Setup() {
    constexpr const char* Today = "#33F5C1";
    const LoginBonusDailyMst* bonus = Rules().GetLoginBonusDailyMst(_mstId);
    // Without master data the board has no days, but Show still runs, so the player can close it.
    if (!bonus) return;
    _title->SetTextId(bonus->TitleId);
    // Stops at seven days or at the end of the rewards, whichever comes first. The layout must
    // have an icon for each day used here.
    for (int i = 0; i < DailyLoginBonusStepCount && i < std::ssize(bonus->RewardList); ++i)
        SetDay(*_bonusIconList[i], i + 1, *bonus->RewardList[static_cast<size_t>(i)], Today);
    ShowAnyChara();
    _nextBonus->SetText(Localize("LoginBonus_text_14", Rules().ResetClientTimeFormat()));
}

void LoginBonusDaily::ShowAnyChara() {
    constexpr const char* BgColor[] = {"#F60D39", "#06B3E5", "#0DF680", "#F6D744", "#EF1CFD"};
    // One number picks both the picture and its colour: 0 gives login_img_chara_1 with the first
    // colour. A new colour therefore needs a picture with the next number.
    const int any = engine::Random::Range(0, static_cast<int>(std::size(BgColor)));
    _chara->SetSprite(engine::LoadSprite(Format("Common/LoginBonus/login_img_chara_{0}", any + 1)));
    _charaBg->SetColor(ColorExtensions::ToColorFromHtmlString(BgColor[any]));
}

// --- Events ----------------------------------------------------------------------------------------------

void LoginBonusEvent::Setup() {
    const LoginBonusEventMst* event = Rules().GetLoginBonusEventMst(_mstId);
    if (!event) return;
    _term->SetText(Localize("LoginBonus_text_10", event->GetStartDateFormat(), event->GetEndDateFormat(),
                            Rules().ResetClientTimeFormat()));
    _title->SetTextId(event->TitleId);
    _description->SetTextId(event->DescId);
    const std::vector<LoginBonusIconView*> icons = MakeIcons(event->RewardList.size());
    // Layout and master data may differ in length. Rewards beyond the last icon aren't shown, and
    // icons beyond the last reward aren't filled.
    for (size_t i = 0; i < icons.size() && i < event->RewardList.size(); ++i)
        SetDay(*icons[i], static_cast<int32_t>(i) + 1, *event->RewardList[i], event->ImageColorCode);
}

std::vector<LoginBonusIconView*> LoginBonusEvent::MakeIcons(size_t days) {
    std::vector<LoginBonusIconView*> icons;
    // A layout that brings its own content decides the number of days itself: its active icons are
    // used, and the argument is ignored.
    if (_rewardList->ChildCount() > 0) {
        for (LoginBonusIconView* icon : _rewardList->GetAllBelow<LoginBonusIconView>())
            if (icon->GetObject().IsActiveSelf()) icons.push_back(icon);
        return icons;
    }
    while (icons.size() < days) {
        const auto* row = LoginBonusIconListView::Create(_rewardList.Get());
        if (!row) break;
        for (const auto& icon : row->GetBonusIconList()) {
            // Hides what is left over in the last row. For 7 days in rows of five, the second row
            // shows two icons and hides three.
            icon->GetObject().SetActive(icons.size() < days);
            if (icons.size() < days) icons.push_back(icon.Get());
        }
    }
    return icons;
}

}  // namespace game
