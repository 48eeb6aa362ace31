/*
 * Runs the arena's entrance and the screen with both teams. OnAwake binds the buttons and shows
 * what the player's data already tell; OnStart asks for the global rank, and only a good answer
 * leads on to InitializeStart, which fills the rest and lifts the black cover. From there the
 * search for an opponent starts at once or waits for a tap. The deck methods take the active
 * canvas as their state: with _mainCanvas on they mean the attacking deck, otherwise the defending
 * one.
 */
#include "game/arena/PvpScene.h"

#include "data/masterdata/BuildingMstDataManager.h"
#include "data/masterdata/PlayerMstDataManager.h"
#include "data/masterdata/PvpLeague.h"
#include "data/playerdata/BaseAttrComponent.h"
#include "data/playerdata/BuildingComponent.h"
#include "data/playerdata/CharaComponent.h"
#include "data/playerdata/SocialComponent.h"
#include "data/protocol/CurrentPlayer.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "data/protocol/ResultCode.h"
#include "data/protocol/ServerRequests.h"
#include "data/protocol/WebApiRequest.h"
#include "data/protocol/schema/GameEnum.pb.h"
#include "data/protocol/schema/SocialFunction.pb.h"
#include "engine/base/Format.h"
#include "engine/render/Sprite.h"
#include "framework/dialog/DialogManager.h"
#include "framework/dialog/MessageBox.h"
#include "framework/scene/PageController.h"
#include "framework/scene/TransitionManager.h"
#include "framework/shared/CommonFunc.h"
#include "framework/shared/ParameterManager.h"
#include "framework/shared/StringExtension.h"
#include "framework/widget/ButtonExtension.h"
#include "game/avatar/SocialUtility.h"
#include "game/chara/CharaUtility.h"
#include "game/chara/deck/PageEditDeck.h"
#include "game/chara/growth/OpenGrowthPage.h"

namespace game {
namespace {

using engine::Format;

// Indexed by the league that PvpLeagueOf returns, so leagues 0 to 6 have a title. A new league
// needs a new entry here.
constexpr const char* RankTitle[] = {"PvP_text_02", "PvP_text_03", "PvP_text_04", "PvP_text_05",
                                     "PvP_text_06", "PvP_text_07", "PvP_text_08"};

void Leave(std::string_view scene) { TransitionManager::Instance()->ChangeScene(scene); }

bool IsMain() { return ParameterManager::Instance()->EnterPvpSceneParameter.IsMain; }

}  // namespace

// --- Start -----------------------------------------------------------------------------------------------

void PvpScene::OnAwake() {
    _pageController->SetBgData(_pageController->GetObject(), "Chara/PageBgWithGround");
    // The cover hides the half-filled screen until the end of InitializeStart.
    _black->SetActive(true);
    if (PlayerManager::Player()) BindUiData();
}

void PvpScene::BindUiData() {
    ShowMain(false);
    UpdateHeaderInfo();
    // The stamina's timer runs on without an event, and the closing of the deck page is found by
    // polling, so both are looked at once a second.
    Every(1, [this] {
        UpdateHeaderInfo();
        CheckDeckPageClosed();
    });

    BindTap(*_fightButton, [this] { OnFight(); });
    BindTap(*_rerollButton, [this] { OnReroll(); });
    BindTap(*_findOpponent, [this] { StartRoutine(RequestPeerData(false)); });
    BindTap(*_winStreakButton, [this] { OnStreakButton(); });
    // The three buttons do the same. Which deck opens depends on the canvas that is active at the
    // tap, not on the button.
    for (const Button* button : {&_editDeckButton, &_editMainDeckButton, &_editMainDeckMinButton})
        BindTap(**button, [this] { OnEdit(0); });
    BindTap(*_backButton, UiSound::Play_ui_cancel, [this] { OnBack(); });
    BindTap(*_raidArenaButton, [this] {
        ShowMessage("PvP_text_49", Localize("PvP_text_50", Localize(_rankTitle->LocalizeTextId())));
    });
    BindTap(*_challengeButton, [] { ShowMessage("PvP_text_62", "PvP_text_61"); });
    ButtonExtension::OnClickExt(
        *_leaderBoardButton, [] { DialogManager::Instance()->CreateDialog(DialogType::SocialLeaderBoard); },
        "efx_ok");

    const BaseAttrComponent& base = *CurrentPlayer().BaseAttr;
    for (SocialAvatarIcon* picture : {_enterProfile.Get(), _selfProfile.Get()})
        picture->SetData(AvatarIconData(base.PersonalData.IconData));
    for (engine::Text* name : {_enterPlayerName.Get(), _selfName.Get()})
        name->SetText(base.PersonalData.Name_Str);
    for (engine::Text* level : {_enterLevel.Get(), _selfLevel.Get()})
        level->SetText(std::to_string(base.BaseData.Level));
    // Stays hidden for a player who comes with IsMain; InitializeStart shows it only on the way
    // through the entrance.
    _rerollButton->GetObject().SetActive(false);
}

void PvpScene::OnStart() {
    if (PlayerManager::Player()) StartRoutine(RequestRankData());
}

engine::Routine PvpScene::RequestRankData() {
    const auto request = WebApiRequest<Msg::GetMyGlobalPvpRankAns>::Request(Msg::GetMyGlobalPvpRankReq());
    co_await *request;
    // Ends without a message, and InitializeStart doesn't run.
    if (request->IsLogout) co_return;
    if (request->IsError) {
        // The league depends on the rank, so without the rank the scene can't be filled and the
        // player leaves once he has closed the message.
        ShowMessage(ResultCodeName(request->Result), [] { Leave(TransitionManager::BUILDING_SCENE); });
        co_return;
    }
    _myRank = request->ResponseData()->rank();
    // ShowMain later copies this text to the screen with both teams, so it must be set before that
    // screen opens.
    _globalRank->SetText(ArenaRankText(_myRank));
    InitializeStart();
}

void PvpScene::InitializeStart() {
    CommonFunc::ApplySafeArea(_safeArea->place);
    BindDelayedTap(*_btnHome, [] {
        // The player may have tapped "Fight" meanwhile. The fight begins from this scene.
        if (!ServerRequests::Instance()->AreOpen()) Leave(TransitionManager::BUILDING_SCENE);
    });
    // Each handler holds its own copy of `icon` and reads the slot number when it is tapped, not
    // when it is bound.
    for (const auto& icon : _defenseIcons)
        icon->BtnCharaIcon()->SetBtnEvent([this, icon](engine::Button&) { OnEdit(icon->DeckSlotNo); },
                                          UiSound::Play_ui_select_a);
    PrepareDefenseDeck();

    const Player& player = CurrentPlayer();
    _enterTrophy->SetText(std::to_string(player.SocialAttr->SocialProperties.Trophy));
    for (engine::Text* guild : {_enterGuildName.Get(), _selfGuildName.Get()})
        guild->SetText(player.SocialAttr->GuildData.GuildName_Str);
    _rerollNum->SetText(std::to_string(GetRerollRice()));
    _useStaminaNum->SetText("1");
    const auto arena = player.BuildingAttr->GetBuildingDataById(BuildingComponent::ArenaPlace);
    const auto elixir = BuildingRules().GetCollectionInfo(arena.get());
    // Without collection data for the arena's building the stock is shown as 0.
    _enterElixir->SetText(elixir ? CommonFunc::GetResourceNumFormat(elixir->Amount) : "0");
    ShowLeague();
    _selfDecks->OnTap = [this] { OnEdit(0); };
    _mainCanvas->SetActive(true);  // ShowDeck needs active pages, which lie on this canvas
    _selfDecks->ShowDeck(player.CharaAttr->DeckIdForDuel);
    _mainCanvas->SetActive(false);

    if (IsMain()) {
        // Now both canvases are off. RequestPeerData turns the main one on when it has an opponent
        // to show.
        _enterCanvas->SetActive(false);
        StartRoutine(RequestPeerData(false));
    } else {
        _rerollButton->GetObject().SetActive(true);
        // Only the streak is needed at the entrance; the search for an opponent waits for the
        // button.
        StartRoutine(RequestTargetForWinStreak());
    }
    _black->SetActive(false);
}

// Needs _myRank, since the league follows from trophies and global rank together. The settings for
// banner and frame are patterns that take the league's number: league 2 fills both with 2, takes
// the third title and shows the third entry of the points with a plus sign.
void PvpScene::ShowLeague() {
    const int32_t league = PvpLeagueOf(CurrentPlayer().SocialAttr->SocialProperties.Trophy, _myRank);
    _rankBg->SetSprite(engine::LoadSprite(Format(_rankBanner.Get(), league)));
    _rankPanel->SetSprite(engine::LoadSprite(Format(_rankFrame.Get(), league)));
    _rankTitle->SetTextId(RankTitle[league]);
    const auto& points = GameRules().PvpLeaguePoint;
    _rankNum->SetText(Format("{0}+", points[static_cast<size_t>(league)]));
}

// Runs at the start and again after an edit from the entrance. A player without a deck for defence
// sees deck 1.
void PvpScene::PrepareDefenseDeck() {
    const auto deck = CurrentPlayer().CharaAttr->GetDeckByType(Msg::DeckUseType_ForDuelDef);
    _defenseDeckId = deck ? deck->Id : 1;
    // Slots count from 1, so the first icon shows slot 1. OnEdit relies on this, as it takes 0 for
    // the whole deck.
    for (int i = 0; i < _defenseIcons.Count(); ++i) _defenseIcons[i]->Set(_defenseDeckId, i + 1);
    _defenseTeamPower->SetText(std::to_string(CharaUtility::CalcDeckSumPower(_defenseDeckId)));
    _defenseTeamId->SetText(Localize("PvP_text_25", _defenseDeckId));
}

// --- What is shown ---------------------------------------------------------------------------------------

void PvpScene::UpdateHeaderInfo() {
    const Player* player = PlayerManager::Player();
    // The timer and the game's events both lead here, so the player is checked on each call.
    if (!player) return;
    const StaminaData stamina = player->BaseAttr->GetDuelStamina();
    const int32_t most = GameRules().DuelStaminaMax;
    _pvpStaminaText->SetText(CommonFunc::FormatStamina(stamina.CurrentStamina, most));
    _staminaTimerText->SetText(CommonFunc::FormatStaminaTimeStr(stamina.RemainSecTime));
    const PlayerResourceDataShadow& stores = player->BaseAttr->Resource;
    _foodText->SetText(CommonFunc::GetResourceNumFormat(stores.Rice));
    // 300 of 1200 fills a quarter of the bar. A maximum of 0 shows a full bar instead of dividing
    // by zero.
    _foodBar->SetFill(
        stores.RiceMax > 0 ? static_cast<float>(stores.Rice) / static_cast<float>(stores.RiceMax) : 1);
}

void PvpScene::ShowMain(bool isOn) {
    _enterCanvas->SetActive(!isOn);
    _mainCanvas->SetActive(isOn);
    // The texts below are refreshed on each way in, because trophies and streak may have changed
    // since the last one.
    if (!isOn) return;
    _selfTrophy->SetText(std::to_string(CurrentPlayer().SocialAttr->SocialProperties.Trophy));
    _selfRank->SetText(_globalRank->GetText());
    const int32_t wins = _winStreak->CurrWinStreak();
    _selfVictories->GetObject().SetActive(wins > 0);
    _selfVictories->SetText(ArenaVictoriesText(wins));
}

// A player who came with IsMain hasn't seen the entrance, so for him "back" leaves the scene.
void PvpScene::OnBack() { IsMain() ? Leave(TransitionManager::ARENA_SCENE) : ShowMain(false); }

void PvpScene::OnGameEvent(GameEventType type, int64_t param, const GameEventObject&) {
    switch (type) {
        case GameEventType::PlayerParamsChanged:
            return UpdateHeaderInfo();
        case GameEventType::DeckEditted:
            return OnDeckEditted(static_cast<int32_t>(param));
        case GameEventType::AndroidBackKey:
            // Unlike the button on the screen, the device's key leaves the scene even while both
            // teams are shown.
            return Leave(IsMain() ? TransitionManager::ARENA_SCENE : TransitionManager::BUILDING_SCENE);
        default:
            return OpenGrowthPage(type, param);
    }
}

// --- Decks -----------------------------------------------------------------------------------------------

void PvpScene::OnEdit(int32_t slotNo) {
    using Page = chara::PageEditDeck;
    const bool isAttack = _mainCanvas->IsActive();
    Page* page = Page::Open(isAttack ? _selfDecks->CurrDeckId() : _defenseDeckId, nullptr, false);
    // Without a page _inEdit must stay false and the effects stay on, or the next check would take
    // the editor for just closed.
    if (!page) return;
    page->SetData(slotNo ? chara::EditMode::Chara : chara::EditMode::None, slotNo,
                  {isAttack ? Page::MovePoint::Duel : Page::MovePoint::DuelTop, nullptr,
                   /*IsEnableUseRecommendDeckSetting=*/false});
    // Set only once the page exists. CheckDeckPageClosed reads this flag together with a missing
    // page as the end of the edit.
    _inEdit = true;
    ShowEffects(false);
}

void PvpScene::ShowEffects(bool isOn) {
    for (engine::Object* effect : {_enterEffect.Get(), _mainEffect.Get(), _vsEffect.Get()})
        effect->SetActive(isOn);
    _winStreak->ShowEffect(isOn);
}

void PvpScene::CheckDeckPageClosed() {
    // Acts once per edit, up to about a second after the page has closed.
    if (!_inEdit || _pageController->IsOpenPage()) return;
    _inEdit = false;
    ShowEffects(true);
}

void PvpScene::OnDeckEditted(int32_t deckId) {
    const bool isAttack = _mainCanvas->IsActive();
    // At the entrance the edited deck is the defending one. The pager then keeps its own choice
    // and is only drawn again, since it may show the same deck.
    _selfDecks->ShowDeck(isAttack ? deckId : _selfDecks->CurrDeckId());
    if (!isAttack) PrepareDefenseDeck();
}

}  // namespace game
