/*
 * Runs the scene of the guild's titan, from a waiting reward to the next attack. OnStart shows
 * what is known already and starts a chain of requests: the reward, then the guild's members, then
 * the battle log. Members and log together make up _damageList, which feeds the top ranks and the
 * dialog with more of the log. The fight button works only once the chain has come to its end. An
 * attack then goes through the deck page to BeginTitanBattle, which asks the server and fills the
 * battle's parameters.
 */
#include "game/arena/TitanScene.h"

#include <algorithm>

#include "data/masterdata/PlayerMstDataManager.h"
#include "data/masterdata/QuestMstDataManager.h"
#include "data/masterdata/ZibuSkillManager.h"
#include "data/playerdata/BaseAttrComponent.h"
#include "data/playerdata/CharaComponent.h"
#include "data/playerdata/ItemComponent.h"
#include "data/playerdata/RecordExtensions.h"
#include "data/playerdata/SocialComponent.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "data/protocol/ResultCode.h"
#include "data/protocol/WebApiRequest.h"
#include "data/protocol/schema/GameEnum.pb.h"
#include "data/protocol/schema/SocialFunction.pb.h"
#include "engine/assets/Layout.h"
#include "engine/controls/LayoutGroups.h"
#include "engine/objects/Need.h"
#include "framework/dialog/CommonDialogs.h"
#include "framework/dialog/DialogManager.h"
#include "framework/dialog/MessageBox.h"
#include "framework/scene/PageController.h"
#include "framework/scene/TransitionManager.h"
#include "framework/shared/CommonFunc.h"
#include "framework/shared/DateTimeUtil.h"
#include "framework/shared/ParameterManager.h"
#include "framework/shared/StringExtension.h"
#include "framework/widget/ButtonExtension.h"
#include "game/arena/DialogTitanMoreLog.h"
#include "game/arena/TitanView.h"
#include "game/avatar/SocialUtility.h"
#include "game/board/EnterBattle.h"
#include "game/chara/deck/PageEditDeck.h"
#include "game/chara/deck/ParamDeckUtility.h"
#include "game/reward/StaminaRecovery.h"

namespace game {

using engine::Routine;

namespace {

// Works on the player's current data at each call, so the steps of an attack can ask again.
bool IsEventEnd() { return PlayerGuildBossInfoShadowExtensions::IsEventEnd(&Social().GuildBossInfo); }

engine::Text& TextOf(engine::Object& row, std::string_view name) { return Need<engine::Text>(row, name); }

}  // namespace

void TitanScene::OnAwake() {
    if (_pageController) _pageController->SetBgData(_pageController->GetObject(), "Chara/PageBgWithGround");
}

void TitanScene::OnStart() {
    BindTap(*_fightButton, [this] { OnFight(); });
    BindTap(*_titanMoreLogButton, [this] { OnMoreLog(); });
    BindTap(*_skillDetailBtutton, [this] { OnSkill(); });
    BindTap(*_homeButton, UiSound::Play_ui_select_c,
            [] { TransitionManager::Instance()->ChangeScene(TransitionManager::BUILDING_SCENE); });
    // Only the end of RequestGuildAndEvent turns it on. If a request before that fails, no fight
    // can be started in this visit.
    _fightButton->SetInteractable(false);
    // The bar starts at full width; ShowTitan passes the same constant on when it shows the
    // titan's real state.
    _titanHpBar->place.SetWidth(MAX_HP);
    _titanAttribute->GetObject().SetActive(false);
    ShowTopRanks();  // without names, until the server has answered
    UpdateHeaderInfo();
    Every(1, [this] { UpdateHeaderInfo(); });
    StartRoutine(RequestReward());
    // Set last, so that OnGameEvent ignores what comes before the scene is set up.
    _isReady = true;
}

void TitanScene::OnGameEvent(GameEventType type, int64_t, const GameEventObject&) {
    if (!_isReady) return;
    if (type == GameEventType::PlayerParamsChanged) UpdateHeaderInfo();
    if (type == GameEventType::AndroidBackKey)
        TransitionManager::Instance()->ChangeScene(TransitionManager::BUILDING_SCENE);
}

void TitanScene::UpdateHeaderInfo() {
    const Player* player = PlayerManager::Player();
    if (!player) return;
    const StaminaData stamina = player->BaseAttr->GetGigantStamina();
    const int32_t max = GameRules().GigantStaminaMax;
    _titanStaminaText->SetText(CommonFunc::FormatStamina(stamina.CurrentStamina, max));
    _titanTimerText->SetText(CommonFunc::FormatStaminaTimeStr(stamina.RemainSecTime));
    // Stamina may exceed the maximum: 7 of 5 would give 1.4 and is cut to 1. A maximum of 0 shows
    // a full bar instead of dividing by zero.
    _titanStaminaBar->SetFill(
        max > 0 ? std::min(static_cast<float>(stamina.CurrentStamina) / static_cast<float>(max), 1.f) : 1);
    _countDown->SetText(
        PlayerGuildBossInfoShadowExtensions::RemainTimeText(&player->SocialAttr->GuildBossInfo));
}

// --- The titan -------------------------------------------------------------------------------------------

void TitanScene::ShowTitan() {
    const PlayerGuildBossInfoShadow& boss = Social().GuildBossInfo;
    // The kill is tested first, because the time of a killed titan may have run out as well. While
    // the titan lives and time remains, the text isn't touched.
    if (boss.KillTime > 0) {
        _titanState->SetText(Localize("GuildTitans_text_16"));
    } else if (boss.EndTime < DateTimeUtil::GetNowTimestamp()) {
        _titanState->SetText(Localize("GuildTitans_text_17"));
    }
    const TitanQuestData* titan = QuestMstDataManager::Instance()->GetTitanData(_titanId);
    if (!titan) return;
    // The record holds the damage done so far, so 10000 HP with 2500 damage leave 7500.
    TitanView::ShowHp(*_titanHpNum, *_titanHpBar, MAX_HP, titan->MaxHp - boss.Damage, titan->MaxHp);
    TitanView::ShowKind(*titan, *_titanName, *_titanAttribute, *_rarityPanel, *_rarityRect);
    TitanView::MakeFigure(_titanId, *_titanOsvek);
}

Routine TitanScene::RequestReward() {
    // Kept for the whole visit: the skill's popup and the start of the battle use this id.
    _titanId = Social().GuildBossInfo.BossId;
    // Without a titan no request is sent, and the fight button stays off.
    if (_titanId < 1) {
        TitanView::Tell("GuildTitans_text_16", true);
        co_return;
    }
    ShowTitan();
    // The server is asked only if a reward is waiting.
    if (Social().GuildBossReward.BossRewardValue > 0) {
        const auto reward = WebApiRequest<Msg::GetGuildBossRewardAns>::Request(Msg::GetGuildBossRewardReq());
        co_await *reward;  // the player's data take the reward from the answer
        // Only a logout stops the chain here. After another error the guild and the log are still
        // loaded.
        if (reward->IsLogout) co_return;
    }
    co_await RequestGuildAndEvent();
}

Routine TitanScene::RequestGuildAndEvent() {
    Msg::GetGuildDetailInfoReq guild;
    guild.set_guild_id(Social().GuildData.GuildId);
    const auto members = WebApiRequest<Msg::GetGuildDetailInfoAns>::Request(guild);
    co_await *members;
    if (members->IsError) {
        // A logout ends the routine without a message; another error is told by its result's name.
        if (!members->IsLogout) TitanView::Tell(ResultCodeName(members->Result), true);
        co_return;
    }
    // RankMembers adds to the damage in this list, so the list must start afresh, or damage would
    // count twice.
    _damageList.clear();
    for (const Msg::GuildMemberInfo& member : members->ResponseData()->member_info_list())
        _damageList.push_back({.VobId = member.vobid(),
                               .Name = member.name(),
                               .AvatarIconData = game::AvatarIconData(member.icon_data())});

    // Requests only the entries since the last visit.
    Msg::GetGuildBossBattleLogReq news;
    news.set_log_start_index(Social().CurrentGuildBossLogIndex);
    const auto logs = WebApiRequest<Msg::GetGuildBossBattleLogAns>::Request(news);
    // The answer's entries aren't read here. ShowLogs and RankMembers work on the cached list in
    // the player's data, which also holds the entries of earlier visits.
    co_await *logs;
    if (logs->IsError) {
        if (!logs->IsLogout) TitanView::Tell(ResultCodeName(logs->Result), true);
        co_return;
    }
    ShowLogs();
    // Must run before ShowTopRanks, which takes the first rows of the list as they stand.
    RankMembers();
    ShowTopRanks();
    _fightButton->SetInteractable(true);
}

// Shows the newest entries first.
void TitanScene::ShowLogs() {
    constexpr int64_t Minute = 60'000, Hour = 3'600'000;
    const auto& logs = Social().GuildBossBattLogCacheList;
    for (auto entry = logs.rbegin(); entry != logs.rend(); ++entry) {
        const Msg::GuildBossBattleLog& log = *entry->second;
        // Entries without damage get no row.
        if (log.damage() < 1) continue;
        engine::Object* row = engine::Layout::Clone(*_eventLogPrefab, _contentRect.Get());
        if (!row) return;
        row->SetActive(true);
        const int64_t age = DateTimeUtil::GetNowTimestamp() - log.log_time();
        const auto tell = [&](std::string_view textId, int64_t time) {
            TextOf(*row, "Text").SetText(Localize(textId, log.name(), log.damage(), time));
        };
        // Times are in milliseconds. An age of 45,000 is told without a number of its own, 150,000
        // as 2 minutes and 7,500,000 as 2 hours, since the division drops the rest. If the
        // device's clock is behind, the age can be negative and falls under the first case.
        if (age < Minute) {
            tell("GuildTitans_text_23", 0);
        } else if (age < Hour) {
            tell("GuildTitans_text_24", age / Minute);
        } else {
            tell("GuildTitans_text_25", age / Hour);
        }
    }
    _contentRect->SetActive(true);
    // Done once after the last row, when the content is active, rather than for each row.
    engine::RebuildNow(*_contentRect);
}

// Members who have done equal damage share a rank: 1, 1, 3.
void TitanScene::RankMembers() {
    for (const auto& [id, log] : Social().GuildBossBattLogCacheList) {
        // An entry by someone who isn't among the members now finds no match, and its damage isn't
        // counted.
        const auto member = std::ranges::find(_damageList, log->vobid(), &TitanDamageList::VobId);
        if (member != _damageList.end()) member->Damage += log->damage();
    }
    // The ranks below compare neighbours, so equal damage must stand together. Members with equal
    // damage come in no fixed order.
    std::ranges::sort(_damageList, std::greater(), &TitanDamageList::Damage);
    // Damage of 500, 500 and 200: the second member copies rank 1 from the first, the third
    // differs from his neighbour and gets his index 2 plus 1.
    for (size_t i = 0; i < _damageList.size(); ++i)
        _damageList[i].Rank = i > 0 && _damageList[i].Damage == _damageList[i - 1].Damage
                                  ? _damageList[i - 1].Rank
                                  : static_cast<int32_t>(i) + 1;
}

// Runs twice: at the start with an empty list, when the rows get just the numbers 1, 2, 3 and so
// on, and again with the ranked members.
void TitanScene::ShowTopRanks() {
    for (int i = 0; i < _topRank.Count(); ++i) {
        engine::Object& row = *_topRank[i];
        // A member who has done no damage doesn't count as ranked, so his row keeps the number of
        // its place and gets no name.
        const bool hasOne = i < static_cast<int>(_damageList.size()) && _damageList[i].Damage > 0;
        // Members who share a rank also share its icon: if the first two are equal, both rows show
        // rank 1.
        const int32_t rank = hasOne ? _damageList[i].Rank : i + 1;
        Need<engine::Image>(row, "RankIcon").SetSprite(SocialUtility::GetRankingNoIcon(rank));
        TextOf(row, "Text").SetText(std::to_string(rank));
        if (!hasOne) continue;
        TextOf(row, "NameText").SetText(_damageList[i].Name);
        TextOf(row, "DamageText").SetText(std::to_string(_damageList[i].Damage));
        row.SetActive(true);
    }
}

void TitanScene::OnMoreLog() {
    DialogManager::Instance()->OpenDialog<DialogTitanMoreLog>(
        DialogType::TitanMoreLog, [this](auto& dialog) { dialog.Request(_damageList); });
}

void TitanScene::OnSkill() {
    const TitanQuestData* titan = QuestMstDataManager::Instance()->GetTitanData(_titanId);
    // Without data for the titan or his skill the tap does nothing.
    const ZibuMainSkill* skill = titan ? ZibuSkillManager::Instance()->GetSkill(titan->SkillId) : nullptr;
    if (skill) DialogHeaderPopup::TellAt(*_skillPopup, Localize(skill->Description), false);
}

// --- The attack ------------------------------------------------------------------------------------------

void TitanScene::OnFight() {
    constexpr int32_t RaidStaminaItem = 2;
    // Checked here and again in OnEndEditDeck, since the event may end while the player is
    // choosing his deck.
    if (IsEventEnd()) return TitanView::Tell("EventIsEnd", true);
    const Player& player = *PlayerManager::Player();
    if (player.BaseAttr->GetGigantStamina().CurrentStamina > 0) {
        // A player without a deck for raids starts the editor with deck 1.
        const auto deck = player.CharaAttr->GetDeckByType(Msg::DeckUseType_ForRaid);
        chara::PageEditDeck::Open(deck ? static_cast<int32_t>(deck->Id) : 1,
                                  Guard([this](int32_t deckId) { OnEndEditDeck(deckId); }));
    } else if (player.ItemAttr->GetItemNum(Msg::GeneralItem + RaidStaminaItem) > 0) {
        AskYesNo("Dialog_stamina_not_enough_title", "Dialog_stamina_not_enough_use_item",
                 [] { RecoverStaminaDialog(RaidStaminaItem); });
    } else {
        TitanView::Tell("GuildTitans_text_22", false);
    }
}

void TitanScene::OnEndEditDeck(int32_t deckId) {
    if (IsEventEnd()) return TitanView::Tell("EventIsEnd", true);
    StartRoutine(BeginTitanBattle(deckId));
}

Routine TitanScene::BeginTitanBattle(int32_t deckId) {
    // Waits for the deck's update before the fight is requested, so the request that names the
    // deck can't overtake it.
    co_await chara::ParamDeckUtility::UpdateDeckProcess();
    Msg::StartGuildBossBattleReq message;
    message.set_boss_id(_titanId);
    message.set_deck_id(deckId);
    const auto request = WebApiRequest<Msg::StartGuildBossBattleAns>::Request(message);
    co_await *request;
    if (request->IsError) {
        // The flag given to Tell is true only if the event is over; other refusals pass false,
        // like the lack of stamina in OnFight.
        if (!request->IsLogout)
            TitanView::Tell(ResultCodeName(request->Result), request->Result == Msg::EventIsEnd);
        co_return;
    }
    // Remembered and saved only after the server has agreed to the fight.
    PlayerManager::Player()->CharaAttr->DeckIdForGigant = deckId;
    PlayerManager::Instance()->SavePlayerData(SaveDataType::Common);
    PuzzleParameter& battle = ParameterManager::Instance()->EnterPuzzleParameter;
    // Clears what an earlier battle left, so it must come before the fields are set.
    battle.Reset();
    battle.StageType = PuzzleStageType::Titan;
    battle.TitanId = _titanId;
    // Read after the answer, from the same record that ShowTitan uses.
    battle.TitanDamage = Social().GuildBossInfo.Damage;
    battle.DeckId = deckId;
    EnterBattle();
}

}  // namespace game
