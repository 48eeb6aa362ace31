/*
 * Shows the opponent's side of a battle: a rival's details or a titan, the time left, and short
 * notices. SetPvpInfo or ShowTitan must come first, since the timer and the countdown choose their
 * texts by which of the two objects is active.
 */
#include "game/battlescreen/RivalPanel.h"

#include "data/masterdata/PlayerMstDataManager.h"
#include "framework/shared/CommonFunc.h"
#include "framework/shared/ParameterManager.h"
#include "framework/shared/StringExtension.h"

using engine::Tweens;

namespace game {

void RivalPanel::SetPvpInfo() {
    const PuzzleParameter& battle = ParameterManager::Instance()->EnterPuzzleParameter;
    _pvpObject->SetActive(true);
    _pvpName->SetText(battle.PeerName);
    _pvpGuildName->SetText(battle.PeerGuildName);
    _pvpIcon->SetData(AvatarIconData(battle.PeerIconData));
}

void RivalPanel::ShowTitan() {
    _titanObject->SetActive(true);
    // Comes after the activation, because UpdateBattleTimer skips an inactive titan object.
    UpdateBattleTimer(GameRules().TitanTimer);
}

void RivalPanel::UpdateBattleTimer(float second) {
    const std::string text = CommonFunc::SecondToMinute(second);
    if (_pvpObject->IsActiveSelf()) {
        _pvpTimer->SetText(text);
        _pvpTimerBg->SetActive(second > 0);
    }
    if (_titanObject->IsActiveSelf()) _titanTimer->SetText(text);
}

void RivalPanel::SetBattleCountDown(bool isOn, int32_t num) {
    // Anything but an active PvP object falls to the titan's text.
    engine::Text& big = _pvpObject->IsActiveSelf() ? *_pvpTimerBig : *_titanTimerBig;
    big.GetObject().SetActive(isOn);
    big.SetText(std::to_string(num));
}

void RivalPanel::ShowPvpTierBreak(Action onComplete) {
    ShowNotice(Localize("PvP_text_33"), std::move(onComplete));
}

void RivalPanel::ShowPvpTimewarningMinute(int32_t minute) {
    // An empty function rather than none, as ShowNotice calls it without a test.
    ShowNotice(Localize("PvP_text_36", minute), [] {});
}

void RivalPanel::ShowNotice(const std::string& text, Action onComplete) {
    _pvpTierbreak->SetActive(true);
    auto& line = *_pvpTierbreak->GetBelow<engine::Text>();
    line.SetText(text);
    line.SetAlpha(0);
    // The notice takes 0.3 + 1.5 + 0.3 = 2.1 seconds.
    engine::Sequence notice(*this);
    notice.Append(Tweens::Fade(line, 1, 0.3f)).AppendInterval(1.5f).Append(Tweens::Fade(line, 0, 0.3f));
    notice.OnComplete([this, onComplete] {
        // Hidden before the callback, so a notice started by it stays visible.
        _pvpTierbreak->SetActive(false);
        onComplete();
    });
}

void RivalPanel::SetPvpFlavour(int32_t incr) {
    _pvpFlavour->SetText(Localize("PvP_text_33") + "\n" + Localize("PvP_text_35", incr));
}

// Counts from 0: with three points, 1 lights the second one alone, while -1 or 3 hides the whole
// display.
void RivalPanel::SyncTitanWeakPoint(int32_t currWeakPoint) {
    const bool isShown = ParameterManager::Instance()->EnterPuzzleParameter.IsTitan() && currWeakPoint >= 0 &&
                         currWeakPoint < _titanWeakPoints.Count();
    _titanWeakPointObject->SetActive(isShown);
    for (int i = 0; i < _titanWeakPoints.Count(); ++i)
        _titanWeakPoints[i]->SetActive(isShown && i == currWeakPoint);
}

}  // namespace game
