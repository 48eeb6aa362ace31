/*
 * Shows the outcome of an arena fight from two sources. The result passed to Set holds the win,
 * the trophies, the elixir and the streak, while names, icons and power come from the player's
 * data and from the parameters of the battle. Set fills both sides first and then marks winner and
 * loser. The buttons write the parameters for the arena scene and leave for it.
 */
#include "game/arena/DialogPvpResult.h"

#include "data/playerdata/BaseAttrComponent.h"
#include "data/playerdata/SocialComponent.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "engine/base/Format.h"
#include "framework/scene/TransitionManager.h"
#include "framework/shared/Constants.h"
#include "framework/shared/ParameterManager.h"
#include "framework/shared/StringExtension.h"
#include "framework/widget/ButtonExtension.h"
#include "game/battle/BattleResults.h"
#include "game/battle/ClearData.h"

namespace game {
namespace {

using engine::Format;

// Two or more missing wins are put into the text as a number, exactly one has a text of its own,
// and zero or fewer share the last text.
std::string StreakText(int32_t wins) {
    const int32_t missing = WinStreakView::WinsForReward - wins;
    return missing >= 2   ? Localize("PvP_text_56", missing)
           : missing == 1 ? Localize("PvP_text_57")
                          : Localize("PvP_text_55");
}

}  // namespace

void DialogPvpResult::Init() {
    DialogBehaviour::Init();
    const auto bind = [](engine::Button& button, bool isRematch) {
        // Copies isRematch, as the parameter of bind is long gone when the button is tapped.
        BindTap(button, [isRematch] {
            constexpr int32_t SameTarget = 1;
            EnterPvpParameter& entry = ParameterManager::Instance()->EnterPvpSceneParameter;
            // Has to come before the assignments, which it could otherwise wipe out. For the plain
            // button PvpType stays as Reset leaves it.
            entry.Reset();
            entry.IsMain = isRematch;
            if (isRematch) entry.PvpType = SameTarget;
            BattleResults::LeaveFor(TransitionManager::PVP_SCENE);
        });
    };
    bind(*_nextButton, false);
    bind(*_rematchButton, true);
}

void DialogPvpResult::Set(const PvpClearData& result) {
    ShowSelf();
    ShowPeer();
    // A loss brings its own minus sign, so only the other format adds a sign: -12 shows as "-12"
    // in red, 15 as "+15" and 0 as "+0".
    _trophyGet->SetText(
        Format(result.GetTrophy < 0 ? "<color=#FF0000FF>{0}</color>" : "<color=#2CD6AAFF>+{0}</color>",
               result.GetTrophy));
    _elixirGet->SetText(Format("+{0}", result.GetElixir));

    const bool isWin = result.IsWin;
    _streakText->SetText(isWin ? StreakText(WinStreakView::GetStreak(result.TrophyStreak))
                               : Localize("PvP_text_59"));
    // After a defeat the view gets an empty streak, whatever the result holds.
    _winStreak->UpdateWinStreak(isWin ? result.TrophyStreak : std::vector<int32_t>());
    EffectSetting& effect = isWin ? *_selfEffect : *_peerEffect;
    // Plays at the place where the layout has put the winner's effect object.
    effect.Play(effect.GetObject().place.WorldPosition());
    _selfWin->SetActive(isWin);
    _peerLose->SetActive(isWin);
    _selfLose->SetActive(!isWin);
    _peerWin->SetActive(!isWin);
    SetGray(isWin ? *_peerIcon : *_selfIcon);

    constexpr int32_t Rematches = Constants::MAX_PVP_REMATCH;
    _rematchButton->GetObject().SetActive(result.LoseCount >= 1);
    // The first defeat uses up no rematch, hence the + 1. If the maximum were 3, one defeat would
    // show 3 of 3 and two defeats 2 of 3.
    _rematchText->SetText(Localize("PvP_text_39", Rematches + 1 - result.LoseCount, Rematches));
}

void DialogPvpResult::ShowSelf() {
    const Player& player = *PlayerManager::Player();
    const BaseAttrComponent& base = *player.BaseAttr;
    _selfIcon->SetData(AvatarIconData(base.PersonalData.IconData));
    _selfName->SetText(base.PersonalData.Name_Str);
    _selfLevel->SetText(std::to_string(base.BaseData.Level));
    _selfGuildName->SetText(player.SocialAttr->GuildData.GuildName_Str);
    _selfTrophy->SetText(std::to_string(player.SocialAttr->SocialProperties.Trophy));
    _selfPower->SetText(std::to_string(ParameterManager::Instance()->EnterPuzzleParameter.SelfPower));
}

void DialogPvpResult::ShowPeer() {
    const PuzzleParameter& battle = ParameterManager::Instance()->EnterPuzzleParameter;
    _peerIcon->SetData(AvatarIconData(battle.PeerIconData));
    _peerName->SetText(battle.PeerName);
    _peerGuildName->SetText(battle.PeerGuildName);
    _peerLevel->SetText(std::to_string(battle.PeerLevel));
    // The cast keeps decimals out of the text.
    _peerPower->SetText(std::to_string(static_cast<int32_t>(battle.PeerPower)));
    _peerTrophy->SetText(std::to_string(battle.PeerTrophy));
}

void DialogPvpResult::SetGray(const SocialAvatarIcon& loser) {
    for (engine::Image* part : {&loser.Icon(), &loser.Boarder(), &loser.Pin()})
        part->SetMaterial({.look = engine::Material::Look::Grey});
    // The background is tinted to a middle grey instead of getting the grey material of the other
    // parts.
    loser.IconBG().SetColor({0.5f, 0.5f, 0.5f, 1});
}

}  // namespace game
