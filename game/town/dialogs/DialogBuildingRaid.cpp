/*
 * Fills and runs the arena building's dialog. Set draws what the player's own data already holds,
 * then starts two requests, for the player's rank and for an opponent, whose answers fill their
 * texts later. A one-second tick counts down duel stamina and redraws elixir production from the
 * building's record. Two widgets also serve as state: whether the collect button can be pressed
 * decides if the countdown is drawn, and whether the not-found picture is shown decides if the
 * fight button starts a fight or searches again.
 */
#include "game/town/dialogs/DialogBuildingRaid.h"

#include <algorithm>
#include <string>

#include "data/masterdata/BuildingMstDataManager.h"
#include "data/masterdata/PlayerMstDataManager.h"
#include "data/playerdata/AnswerExtensions.h"
#include "data/playerdata/BaseAttrComponent.h"
#include "data/playerdata/CharaComponent.h"
#include "data/playerdata/SocialComponent.h"
#include "data/protocol/CurrentPlayer.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "data/protocol/WebApiRequest.h"
#include "data/protocol/schema/GameFunction.pb.h"
#include "data/protocol/schema/SocialFunction.pb.h"
#include "engine/base/Format.h"
#include "framework/dialog/DialogManager.h"
#include "framework/scene/TransitionManager.h"
#include "framework/shared/CommonFunc.h"
#include "framework/shared/DateTimeUtil.h"
#include "framework/shared/ParameterManager.h"
#include "framework/shared/StringExtension.h"
#include "framework/widget/ButtonExtension.h"
#include "framework/widget/RecycleListView.h"
#include "game/avatar/SocialUtility.h"
#include "game/chara/CharaUtility.h"
#include "game/town/BuildingUtility.h"
#include "game/town/dialogs/DialogBuildingInsufficient.h"

using engine::Format;
using engine::Routine;

namespace game {
namespace {

// The minimum time between two collections. SetProduction and UpdateProduction both measure it
// from the arena's LastCollectionTime, so the button and the countdown agree on the moment.
constexpr TimeSpan CollectEvery = TimeSpan::FromHours(1);

std::string Short(int32_t number) { return CommonFunc::GetResourceNumFormat(number); }

// Looks the record up on each call instead of keeping it. The result can be null, so test it
// before reading from it.
std::shared_ptr<BuildingDataShadow> Arena() {
    return BuildingUtility::GetBuildingData(DialogBuildingRaid::ArenaPlaceId);
}

}  // namespace

void DialogBuildingRaid::Init() {
    DialogBehaviour::Init();
    CommonFunc::ApplySafeArea(_windowContainer->place);
    // Adapts a member function without arguments or result to a tap handler. Close returns bool
    // and does not fit that pointer type, so the home button has a lambda of its own.
    const auto bind = [this](engine::Button& button, void (DialogBuildingRaid::*action)()) {
        BindTap(button, [this, action] { (this->*action)(); });
    };
    BindTap(*_homeButton, [this] { Close(); });
    bind(*_collectButton, &DialogBuildingRaid::OnCollect);
    bind(*_fightButton, &DialogBuildingRaid::OnFight);
}

bool DialogBuildingRaid::Close() {
    TransitionManager::Instance()->ChangeScene(TransitionManager::BUILDING_SCENE, {}, {}, 0.001f, false, 0);
    return false;
}

// The order matters: ReadStamina must give UpdateStamina its numbers, and SetOwnCard must blank
// the rank and opponent texts before the two requests can fill them. Without a player nothing is
// drawn, requested or timed.
void DialogBuildingRaid::Set() {
    if (!PlayerManager::Player()) return;
    _trophiesText->SetText(Short(CurrentPlayer().SocialAttr->SocialProperties.Trophy));
    ReadStamina();
    UpdateStamina();
    SetProduction();
    SetOwnCard();
    StartRoutine(RequestRank());
    StartRoutine(RequestOpponent());
    SetLog();
    Every(1, [this] {
        UpdateStamina();
        UpdateProduction();
    });
}

// --- Stamina ---------------------------------------------------------------------------------------------

void DialogBuildingRaid::ReadStamina() {
    const StaminaData stamina = CurrentPlayer().BaseAttr->GetDuelStamina();
    _pvpStamina = stamina.CurrentStamina;
    _pvpStaminaRemain = stamina.RemainSecTime;
}

// Each call takes one second off the countdown, and the direct call in Set counts as one. With 3
// of 5 points and 2 seconds left, the first call leaves 1; the next reaches 0 and reads points and
// seconds again from the player's data.
void DialogBuildingRaid::UpdateStamina() {
    const int32_t max = GameRules().DuelStaminaMax;
    // A full gauge has no next point to wait for, so the countdown holds -1 instead of running on
    // below zero.
    if (_pvpStamina >= max)
        _pvpStaminaRemain = -1;
    else if (--_pvpStaminaRemain <= 0)
        ReadStamina();
    _pvpStaminaText->SetText(CommonFunc::FormatStamina(_pvpStamina, max));
    _staminaTimerText->SetText(CommonFunc::FormatStaminaTimeStr(_pvpStaminaRemain));
    // Points above the maximum are cut to a full bar: 6 of 5 gives 1, not 1.2. A maximum of 0
    // gives an empty bar instead of a division by zero.
    _staminaBar->SetFill(max > 0 ? std::min(1.f, static_cast<float>(_pvpStamina) / max) : 0);
}

// --- Elixir ----------------------------------------------------------------------------------------------

void DialogBuildingRaid::SetProduction() {
    const auto arena = Arena();
    if (!arena) return;
    // Must be decided before UpdateProduction runs, which draws the countdown only while the
    // button is off. At 59 minutes after the last collection it is off, from 60 minutes on it is
    // on.
    _collectButton->SetInteractable(DateTimeUtil::GetElapsedTimeSpan(arena->LastCollectionTime) >=
                                    CollectEvery);
    _numPerHourText->SetText(
        Format(Localize("Arena_text_05") + " {0}", BuildingRules().GetProductionPerHour(*arena)));
    UpdateProduction();
    const auto boost = CurrentPlayer().BaseAttr->BuffList.GetData(Msg::BoostItemType_ElixirProduction);
    // A boost can be listed and yet be marked deleted, so both tests are needed.
    _numPerHourBuff->SetActive(boost && !boost->GetDeleted());
    // The mark stands behind the number.
    engine::Place& mark = _numPerHourBuff->place;
    // Placed after the text was set, since the preferred width depends on its content: a text at x
    // 100 that is 80 wide puts the mark at 192. The mark keeps its own y.
    mark.SetLocalPosition(
        {_numPerHourText->GetObject().place.LocalPosition().x + _numPerHourText->PreferredWidth() + 12,
         mark.LocalPosition().y});
}

void DialogBuildingRaid::UpdateProduction() {
    const auto arena = Arena();
    const auto collected = BuildingRules().GetCollectionInfo(arena.get());
    if (!arena || !collected) return;
    const int32_t capacity = BuildingRules().GetStorageNum(*arena);
    _productionText->SetText(Format("{0}/{1}", Short(collected->Amount), Short(capacity)));
    _progressImage->SetFill(capacity > 0 ? static_cast<float>(collected->Amount) / capacity : 0);
    _elixirText->SetText(Short(CurrentPlayer().BaseAttr->Resource.Elixir));
    // With the button on there is no time left to count down; the amounts above are still renewed
    // on every tick.
    if (_collectButton->IsInteractable()) return;
    // At 45 minutes after the last collection 15 are left, so 900 seconds are formatted. At zero
    // or less the text is emptied and the button turned on, and later ticks stop at the test
    // above.
    const TimeSpan left = CollectEvery - DateTimeUtil::GetElapsedTimeSpan(arena->LastCollectionTime);
    const bool isDue = left <= TimeSpan();
    _collectTimerText->SetText(
        isDue ? "" : DateTimeUtil::SecondToLocalizeTime(static_cast<int64_t>(left.TotalSeconds())));
    _collectButton->SetInteractable(isDue);
}

bool DialogBuildingRaid::IsCollectable() {
    const auto& resource = CurrentPlayer().BaseAttr->Resource;
    return resource.ElixirMax - resource.Elixir > 0;
}

void DialogBuildingRaid::OnCollect() {
    // Room is tested first, so a full store leads to an explanation and not to a request.
    if (IsCollectable())
        StartRoutine(Collect());
    else
        DialogManager::Instance()->OpenDialog<DialogBuildingInsufficient>(
            DialogType::BuildingInsuffcient,
            [](auto& dialog) { dialog.Set(BuildingShortage::ElixirFull, -1); });
}

Routine DialogBuildingRaid::Collect() {
    Msg::CollectResourceReq message;
    message.set_place_id(ArenaPlaceId);
    const auto request = WebApiRequest<Msg::CollectResourceAns>::Request(message);
    co_await *request;
    if (request->IsError) co_return;
    // UpdateProduction leaves the countdown alone while the button is on, so it is turned off
    // first. The call then writes the time left, or turns the button on again if the record says
    // the hour is over. After an error neither happens and the button stays usable.
    _collectButton->SetInteractable(false);
    UpdateProduction();
}

// --- The player and his opponent -------------------------------------------------------------------------

void DialogBuildingRaid::SetOwnCard() {
    const Player& me = CurrentPlayer();
    const auto& base = *me.BaseAttr;
    const auto& social = *me.SocialAttr;
    const auto deck = me.CharaAttr->GetDeckByType(Msg::DeckUseType_ForDuel);
    _selfIcon->SetData(AvatarIconData(base.PersonalData.IconData));
    _level1->SetText(std::to_string(base.BaseData.Level));
    _power1->SetText(std::to_string(deck ? CharaUtility::CalcDeckSumPower(deck->Id) : 0));
    _name1->SetText(base.PersonalData.Name_Str);
    _guildName1->SetText(social.GuildData.GuildId >= 1 ? social.GuildData.GuildName_Str : "");
    _trophy1->SetText(std::to_string(social.SocialProperties.Trophy));
    // These wait for the two requests. If one fails, its texts stay blank rather than showing
    // something made up.
    for (engine::Text* text : {_rank1.Get(), _level2.Get(), _power2.Get(), _name2.Get(), _guildName2.Get(),
                               _trophy2.Get(), _rank2.Get()})
        text->SetText("");
}

Routine DialogBuildingRaid::RequestRank() {
    const auto request = WebApiRequest<Msg::GetMyGlobalPvpRankAns>::Request(Msg::GetMyGlobalPvpRankReq());
    co_await *request;
    if (!request->IsError) _rank1->SetText(ArenaRankText(request->ResponseData()->rank()));
}

Routine DialogBuildingRaid::RequestOpponent() {
    _victories->SetText("");
    Msg::GetPvpTargetReq message;
    message.set_get_pvp_type(Msg::GetPvpDataNormally);
    const auto request = WebApiRequest<Msg::GetPvpTargetAns>::Request(message);
    co_await *request;
    // Any error counts as no opponent found. The picture is also set on success, so a repeated
    // search that works hides it and lets OnFight go on to the fight.
    _notFoundImage->SetActive(request->IsError);
    _fightText->SetTextId(request->IsError ? "PvP_text_20" : "Arena_text_10");
    if (!request->IsError) ShowOpponent(*request->ResponseData());
}

void DialogBuildingRaid::ShowOpponent(const Msg::GetPvpTargetAns& answer) {
    const Msg::PvpPlayerData& peer = answer.pvp_player();
    _peerIcon->SetData(AvatarIconData(peer.icon_data()));
    _name2->SetText(peer.name());
    _guildName2->SetText(peer.guild_id() >= 1 ? peer.guild_name() : "");
    _level2->SetText(std::to_string(peer.level()));
    _trophy2->SetText(std::to_string(peer.trophy()));
    _rank2->SetText(ArenaRankText(peer.global_pvp_rank()));
    _power2->SetText(std::to_string(PvpCharaDataExtensions::TotalPower(peer.pvp_deck())));
    _trophyNum->SetText(ArenaTrophiesText(answer.win_trophy(), answer.lose_trophy()));
    _elixirNum->SetText(Format("+{0}", answer.win_elixir()));
    ShowVictories(answer);
}

void DialogBuildingRaid::ShowVictories(const Msg::GetPvpTargetAns& answer) {
    // A win is an entry with a positive trophy number, so 12, 0 and 8 count as 2. With no wins the
    // text is hidden.
    const auto won = std::ranges::count_if(GetPvppTargetAnsExtensions::PvpWonTrophys(answer),
                                           [](int32_t trophies) { return trophies > 0; });
    _victories->GetObject().SetActive(won > 0);
    _victories->SetText(ArenaVictoriesText(won));
}

void DialogBuildingRaid::OnFight() {
    // The picture stands for a failed search, and the same button then repeats it instead of
    // changing the scene.
    if (_notFoundImage->IsActiveSelf()) {
        StartRoutine(RequestOpponent());
        return;
    }
    ParameterManager::Instance()->EnterPvpSceneParameter = {.IsMain = true};
    TransitionManager::Instance()->ChangeScene(TransitionManager::PVP_SCENE);
}

// --- The log ---------------------------------------------------------------------------------------------

void DialogBuildingRaid::SetLog() {
    for (const auto& log : CurrentPlayer().SocialAttr->GetPvpLogList(PvPLogSize))
        _pvpLogIdList.push_back(log->LogId);
    _baseCellView = RaidResult::Create(&GetObject());
    // The row index is a position in _pvpLogIdList, which is why the ids are collected first.
    SetRows(*_baseCellView, [this](RaidResult& entry, int index) { entry.Refresh(_pvpLogIdList[index]); });
    _scroller->SetSource(this);
    // Added before the refresh below, so that cells created by it get their Set too. The cast
    // holds because the rows are made from the RaidResult given to SetRows.
    _scroller->onCellCreated.Add(
        *this, [](engine::RecyclingList&, engine::ListCell& cell) { static_cast<RaidResult&>(cell).Set(); });
    RecycleScrollerExtension::RefreshList(*_scroller, true);
}

}  // namespace game
