/*
 * Lets the player choose another player's character as a guest, then has the server start the
 * battle. PostLoadingProcess fetches up to ten suggested players with their data, BuildList
 * filters and sorts them, and each recycled row looks up its player by id. The choice lives in the
 * static GuestListView::SelectedVobId, shared by the rows, the page and the start of the battle.
 * The fight button checks the stamina, sends the request and fills the shared puzzle parameters
 * before EnterBattle is called.
 */
#include "game/quest/PageSelectGuest.h"

#include "data/masterdata/CharaMstDataManager.h"
#include "data/masterdata/DungeonMstDataManager.h"
#include "data/masterdata/PuzzleParameterEx.h"
#include "data/masterdata/QuestMstDataManager.h"
#include "data/masterdata/ZibuSkillManager.h"
#include "data/playerdata/CharaComponent.h"
#include "data/playerdata/QuestComponent.h"
#include "data/playerdata/SocialComponent.h"
#include "data/protocol/AskServer.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "data/protocol/schema/GameEnum.pb.h"
#include "data/protocol/schema/GameFunction.pb.h"
#include "data/protocol/schema/SocialFunction.pb.h"
#include "engine/base/Format.h"
#include "engine/graphics/Image.h"
#include "engine/objects/Object.h"
#include "framework/shared/Constants.h"
#include "framework/shared/ParameterManager.h"
#include "framework/shared/StringExtension.h"
#include "framework/widget/ButtonExtension.h"
#include "framework/widget/RecycleListView.h"
#include "game/assets/AssetManager.h"
#include "game/board/EnterBattle.h"
#include "game/chara/CharaUtility.h"
#include "game/quest/PageCustomController.h"
#include "game/quest/StaminaCheck.h"
#include "game/story/StoryManager.h"
#include "game/tutorial/TutorialManager.h"

namespace game {

// --- A guest ---------------------------------------------------------------------------------------------

void GuestListView::Awake() {
    // Unchecks the toggle without an event and before the listener is added, so that making a row
    // can't alter the choice.
    ButtonExtension::SetIsOnWidthoutEvent(*_toggleCheck, false);
    _toggleCheck->onChange.Add(*this, [this](bool isOn) {
        // A row that has no player yet, with a VobId of 0, must leave the shared choice alone.
        if (VobId >= 1) SelectedVobId = isOn ? VobId : -1;
    });
}

void GuestListView::SetPlayerId(int64_t vobId) {
    VobId = vobId;
    Refresh();
}

void GuestListView::Refresh() {
    const auto player = PlayerManager::Player()->SocialAttr->SocialPlayerList.GetData(VobId);
    const CharaMstData* chara =
        player ? CharaMstDataManager::Instance()->GetMstById(player->FavorCharaId) : nullptr;
    // BuildList lists only players for whom both records exist, but a player's data may be removed
    // later. The row then keeps its contents.
    if (!chara) return;
    const auto color = Constants::ATTR_COLORS.find(static_cast<ZibuAttribute>(chara->Attribute));
    if (color != Constants::ATTR_COLORS.end()) _iconBg->SetColor(color->second);
    // A reused row takes its check from the shared choice. An event here would write that choice
    // again while the row is merely being drawn.
    ButtonExtension::SetIsOnWidthoutEvent(*_toggleCheck, VobId == SelectedVobId);
    _level->SetText(engine::Format("Lv.{0}", player->Level));
    _name->SetText(player->Name_Str);
    _playTime->SetText(SocialUtility::GetElapsedTimeFormat(player->LastLoginTime));

    const int32_t skillLevel = player->SkillLevel();
    const auto* skill = ZibuSkillManager::Instance()->GetSkill(chara->GetActiveSkillId(skillLevel));
    // Without a skill both texts are emptied, as a reused row would otherwise show the skill of
    // its former guest.
    _skillText->SetText(skill ? Localize(skill->Name) + Localize("QuestPpreparation_text_53", skillLevel)
                              : "");
    _skillDesc->SetTextId(skill ? skill->Description : "");
    _iconAttribute->SetSprite(CharaUtility::GetAttributeIcon(chara->Attribute, true));
    _iconRarity->SetRarity(chara->Rarity);
    _icon.Load(&AssetManager::AsyncLoadCharacterIcon, chara->Id);
}

// --- The page --------------------------------------------------------------------------------------------

PageSelectGuest* PageSelectGuest::Open(int32_t areaId, int32_t questId, int32_t deckId,
                                       const DungeonQuestMst* dungeon) {
    PageCustomController* pages = PageCustomController::Of();
    auto* page = pages ? Create<PageSelectGuest>("Quest/PageSelectGuest", pages->NodeForQuest()) : nullptr;
    // Null if the scene has no PageCustomController or the page can't be made. The fields below
    // are filled only after Create has returned, so OnAwake merely binds actions that read them
    // later.
    if (!page) return nullptr;
    page->_areaId = areaId;
    page->_questId = questId;
    page->_deckId = deckId;
    page->dungeon = dungeon;
    return page;
}

const NormalQuestMst* PageSelectGuest::Quest() const {
    // A dungeon quest converts to the normal kind, so callers can read its stamina without telling
    // the two apart.
    return dungeon ? dungeon : QuestMstDataManager::Instance()->GetNormalQuestMst(_areaId, _questId);
}

void PageSelectGuest::OnAwake() {
    IsUseTransition = false;
    _noGuests->GetObject().SetActive(false);
    BindDelayedTap(*_btnFight, [this] { OnFight(); });
    _sortMenu->SetSortMenu({"QuestPpreparation_text_16", "QuestPpreparation_text_17"});
    _sortMenu->OnSortMenuChangedEvent.Add(*this, [this] {
        // Index 0 is the first text given to SetSortMenu above, so the order of those two texts
        // and this test belong together.
        _sortType = _sortMenu->Index() == 0 ? PlayerSortType::PlayTime : PlayerSortType::PlayerLevel;
        _isSortDesc = _sortMenu->IsDescSort;
        BuildList();
    });
    // The list makes its rows on demand, so each joins the group as it is created. The group is
    // what links the checks of different rows.
    _guestListScroller->onCellCreated.Add(*this, [this](engine::RecyclingList&, engine::ListCell& cell) {
        static_cast<GuestListView&>(cell).Toggle()->SetGroup(_toggleGroup.Get());
    });
    SetRows(*_baseCellView, [this](GuestListView& row, int index) {
        row.SetPlayerId(_guestPlayerIdList[index]);
        row.GetObject().SetName(engine::Format("ListGuest{0}", index));  // by which the tutorial finds it
    });
    // Comes after SetRows, so that the list finds its row prefab and its callback when it asks for
    // cells.
    _guestListScroller->SetSource(this);
}

void PageSelectGuest::OnStart() {
    const NormalQuestMst* quest = Quest();
    _staminaEnterBtn->SetText(std::to_string(quest ? quest->Stamina : 0));
    // Makes PageBg hide its header. OnClose sends 0 to show it again.
    GameEvent::Trigger(GameEventType::EnterGuestSelect, 1);
}

void PageSelectGuest::OnClose() { GameEvent::Trigger(GameEventType::EnterGuestSelect, 0); }

engine::Routine PageSelectGuest::PostLoadingProcess() {
    Msg::SelectRandomSocialPlayerReq message;
    message.set_type(Msg::SelectRandomSocialPlayerReq::QuestBattleSuggestion);
    message.set_max_num(10);
    const auto answer = co_await AskServer<Msg::SelectRandomSocialPlayerAns>(message);
    // No answer is not the same as an empty one: only the latter brings up the note that there are
    // no guests.
    if (!answer) co_return;
    _noGuests->GetObject().SetActive(answer->target_player_data_list().empty());
    if (answer->target_player_data_list().empty()) co_return;
    _guestPlayerIdList.clear();
    for (const auto& player : answer->target_player_data_list()) _guestPlayerIdList.push_back(player.vobid());

    SocialComponent& social = *PlayerManager::Player()->SocialAttr;
    // Requests just those players whose data the component still needs. This has to finish before
    // BuildList, which leaves out players without data.
    co_await social.PreparePlayerData(social.GetNeedToRequestPlayerIdList(_guestPlayerIdList));
    BuildList();
}

// Runs after the download and again whenever the sorting changes. The id list is rewritten from
// the players that passed the filter, so those once left out don't return with a new order.
void PageSelectGuest::BuildList() {
    SocialUtility::PlayerList players;
    for (const auto& [id, player] :
         PlayerManager::Player()->SocialAttr->GetPlayerDataList(_guestPlayerIdList))
        // Leaves out players whose data are missing, and those whose character the tables lack.
        if (player && CharaMstDataManager::Instance()->GetMstById(player->FavorCharaId))
            players.push_back(player);
    _guestPlayerIdList.clear();
    for (const auto& player : SocialUtility::SortPlayerList(std::move(players), _sortType, _isSortDesc))
        _guestPlayerIdList.push_back(player->Vobid);
    // The first guest of the new order is chosen, so a change of sorting replaces an earlier
    // choice. -1 stands for an empty list.
    GuestListView::SelectedVobId = _guestPlayerIdList.empty() ? -1 : _guestPlayerIdList.front();
    // std::exchange returns the old value, so the second argument is true for the first build and
    // false for later ones.
    RecycleScrollerExtension::RefreshList(*_guestListScroller, !std::exchange(_isReady, true));
}

// --- Into the battle -------------------------------------------------------------------------------------

void PageSelectGuest::OnFight() {
    const NormalQuestMst* quest = Quest();
    if (quest && StaminaCheck::HasForQuest(quest->Stamina)) StartRoutine(StartBattleProcess());
}

engine::Routine PageSelectGuest::StartBattleProcess() {
    Msg::StartQuestBattleExReq message;
    message.set_quest_type(dungeon ? dungeon->QuestType : Msg::QuestType_NormalQuest);
    message.set_quest_id(dungeon ? dungeon->Id : _questId);
    message.set_deck_id(_deckId);
    const auto answer = co_await AskServer<Msg::StartQuestBattleExAns>(message);
    // Up to here nothing has been saved or reset, so after a failed request the player simply
    // stays on the page.
    if (!answer) co_return;
    Player& player = *PlayerManager::Player();
    player.CharaAttr->DeckIdForQuest = _deckId;
    player.SavePlayerData(SaveDataType::Common);
    // The guest's data may have been removed since the list was shown.
    const int64_t guest = GuestListView::SelectedVobId;
    // With no guest chosen, the id is -1 and nothing is fetched. Otherwise the data have to be
    // there before SetGuest runs below.
    if (guest > 0 && !player.SocialAttr->SocialPlayerList.GetData(guest))
        co_await player.SocialAttr->PreparePlayerData({guest});

    PuzzleParameter& battle = ParameterManager::Instance()->EnterPuzzleParameter;
    // Has to come first, as it would wipe the values that follow.
    battle.Reset();
    battle.IsCleared = player.QuestAttr->IsQuestCleared(_questId);  // before this battle
    // For a dungeon the battle gets the record's BgId and Id. The page's own _areaId and _questId
    // hold the AreaId and StageId that PageTop passed on.
    battle.AreaId = dungeon ? dungeon->BgId : _areaId;
    battle.QuestId = dungeon ? dungeon->Id : _questId;
    battle.DeckId = _deckId;
    battle.Dungeon = dungeon;
    PuzzleParameterEx::SetDrop(battle, answer->quest_drop());
    PuzzleParameterEx::SetGuest(battle);
    // The parameters are complete by now. If DungeonBattleStart returns true, this routine leaves
    // without entering the battle itself.
    if (dungeon && StoryManager::Instance()->DungeonBattleStart(*dungeon)) co_return;
    EnterBattle();
}

// --- The tutorial ----------------------------------------------------------------------------------------

void PageSelectGuest::TutorialSelectGuest() {
    // Row names count from 0, so this is the third guest. If there is no such row, the choice
    // stays as it is.
    if (engine::Object* third = GetObject().Find("ListGuest2"))
        if (auto* guest = third->Get<GuestListView>()) guest->Toggle()->SetOn(true);
}

// Unlike StartBattleProcess, this asks no server and sets neither quest nor party: after the reset
// only the guest is filled in.
void PageSelectGuest::TutorialFight() {
    PuzzleParameter& battle = ParameterManager::Instance()->EnterPuzzleParameter;
    battle.Reset();
    PuzzleParameterEx::SetGuest(battle);  // who goes with the player into the lesson's battle
    // The replacement reports completion at once, so nothing is waited for.
    TutorialManager::Instance()->OnDialogWaiting = [](std::function<void()> onComplete) {
        if (onComplete) onComplete();
    };
}

}  // namespace game
