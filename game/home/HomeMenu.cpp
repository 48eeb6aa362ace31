/*
 * Runs the overlay around the town. Instance() finds the menu below the front canvas and activates
 * it, and Awake() then subscribes to game events, binds the buttons and starts a repeating tick.
 * Data reach the screen by two ways: events call Refresh() or one of its parts at once, and the
 * tick polls chat, badges, free gacha and titan while _shouldUpdate is set. SetVisible() decides
 * which parts are active, whereas PlaceBars() only moves the bars away, so the two don't disturb
 * each other's work. Methods that read player data go through LoggedIn() first.
 */
#include "game/home/HomeMenu.h"

#include <algorithm>
#include <functional>

#include "data/masterdata/AchievementExMstDataManager.h"
#include "data/masterdata/DailyMissionDataManager.h"
#include "data/masterdata/DungeonMstDataManager.h"
#include "data/masterdata/GachaMstDataManager.h"
#include "data/masterdata/MstDataManager.h"
#include "data/masterdata/PlayerMstDataManager.h"
#include "data/playerdata/EventExtensions.h"
#include "data/playerdata/ItemComponent.h"
#include "data/playerdata/MailExtensions.h"
#include "data/playerdata/QuestComponent.h"
#include "data/playerdata/RewardComponent.h"
#include "data/playerdata/SocialComponent.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "data/protocol/schema/PlayerData.pb.h"
#include "engine/graphics/Text.h"
#include "engine/objects/Need.h"
#include "framework/ApplicationManager.h"
#include "framework/dialog/DialogManager.h"
#include "framework/dialog/MessageBox.h"
#include "framework/scene/TransitionManager.h"
#include "framework/shared/CommonFunc.h"
#include "framework/shared/GameHooks.h"
#include "framework/shared/HomeOverlay.h"
#include "framework/shared/ParameterManager.h"
#include "framework/shared/StringExtension.h"
#include "framework/util/GameObjectUtil.h"
#include "framework/widget/ButtonExtension.h"
#include "game/assets/AssetManager.h"
#include "game/avatar/SocialUtility.h"
#include "game/chara/CharaUtility.h"
#include "game/reward/ItemUtility.h"
#include "game/shop/ShopUtility.h"

namespace game {

namespace {

// Returns nullptr until the login has ended and the master data are loaded.
const Player* LoggedIn() {
    const Player* player = PlayerManager::Player();
    return player && player->GetLoginState() == LoginState::Logined && MstDataManager::IsLoaded() ? player
                                                                                                  : nullptr;
}

bool IsInTown() {
    return TransitionManager::Instance()->CurrentSceneName() == TransitionManager::BUILDING_SCENE;
}

}  // namespace

// Returns nullptr as long as the application, its front canvas or the menu below it can't be
// found. A failure isn't remembered, so each later call searches again; after a success the stored
// reference answers directly, for as long as it is valid.
HomeMenu* HomeMenu::Instance() {
    static engine::Ref<HomeMenu> _instance;
    if (_instance) return _instance.Get();
    const auto* application = ApplicationManager::Instance();
    engine::Canvas* front =
        application ? application->GetCanvasNode(ApplicationManager::CanvasType::UIFront) : nullptr;
    HomeMenu* menu = front ? front->GetObject().GetBelow<HomeMenu>(true) : nullptr;
    if (!menu) return nullptr;
    // Stored before the activation, so that a call of Instance() made while the menu wakes finds
    // it and doesn't run these steps a second time.
    _instance = menu;
    menu->GetObject().SetActive(true);
    // Has to follow the activation: SetVisible() moves the footer to _footerDefPos, which Awake()
    // records from the layout.
    menu->SetVisible(Display::All, false);
    return menu;
}

void HomeMenu::Awake() {
    GameEvent::OnEvent(*this, [this](GameEventType type, int64_t param, const GameEventObject& object) {
        OnGameEvent(type, param, object);
    });
    BindButtons();
    // Badges stay off until UpdateNotifyBadge() has real counts, which needs a login.
    for (const Object* badge : {&_achievementNotify, &_mailNotify, &_socialNotify, &_charaNotify,
                                &_chatNotify, &_itemNotify, &_menuNotify, &_missionNotify, &_shopNotify})
        (*badge)->SetActive(false);
    // The layout's own anchors and footer position are recorded before UpdateSafeAreaRect()
    // changes the place. Later calls start from these values.
    const engine::Place& place = GetObject().place;
    _displayAnchorMin = place.AnchorMin();
    _displayAnchorMax = place.AnchorMax();
    _footerDefPos = _footerView->GetObject().place.Position();
    UpdateSafeAreaRect();
    Every(1, [this] { OnTick(); });
}

void HomeMenu::OnTick() {
    // Stands before the check, so ended boosts are worked off in every scene, not just in the town
    // and on the map of quests.
    endedBoosts_.AskNext();
    if (!_shouldUpdate || !LoggedIn()) return;
    chatPreview_->UpdateChat();
    UpdateNotifyBadge();
    UpdateFreeGacha();
    UpdateTitan();
    quickAchivement->UpdateState();
}

// --- Buttons and events ----------------------------------------------------------------------------------

void HomeMenu::BindButtons() {
    using Scenes = TransitionManager;
    // The handler keeps the bare pointer to the scene's name until the tap, so pass only constants
    // that live as long as the button, never the c_str() of a local string.
    const auto leadTo = [=, this](const Button& button, engine::SoundId sound, const char* scene) {
        BindDelayedTap(*button, sound, [this, scene] {
            _footerView->HideMenu();
            Scenes::Instance()->ChangeScene(scene);
        });
    };
    const auto open = [=, this](const Button& button, engine::SoundId sound, DialogType dialog) {
        BindDelayedTap(*button, sound, [this, dialog] {
            _footerView->HideMenu();
            DialogManager::Instance()->CreateDialog(dialog);
        });
    };
    // Large and Small choose the sound of the tap, nothing else.
    constexpr engine::SoundId Large = UiSound::Play_ui_select_a, Small = UiSound::Play_ui_select_c;
    leadTo(_btnTitan, Large, Scenes::TITAN_SCENE);
    leadTo(_btnItem, Small, Scenes::ITEM_SCENE);
    leadTo(_btnMail, Small, Scenes::MAILBOX_SCENE);
    leadTo(_btnAchievement, Small, Scenes::ACHIEVEMENT_SCENE);
    leadTo(_btnDaily, Large, Scenes::EVENT_DUNGEON_SCENE);
    leadTo(_btnMission, Large, Scenes::DAILY_MISSION_SCENE);
    open(_btnOption, Small, DialogType::Option);
    open(_btnInfo, Small, DialogType::News);
    open(_btnTrophy, Large, DialogType::SocialLeaderBoard);
    BindDelayedTap(*_btnRank, Small, [] {});
    BindDelayedTap(*_btnShop, Large, [this] {
        _footerView->HideMenu();
        Scenes::Instance()->LoadShopScene();
    });
    // Flips the box by its own flag. IsActiveSelf() is asked rather than whether the box can be
    // seen, which would also depend on its parents.
    BindDelayedTap(*_btnChat, Large, [this] {
        engine::Object& box = _btnChatContent->GetObject();
        box.SetActive(!box.IsActiveSelf());
    });
    // The start display is set before the change of scene, so that the social scene finds it when
    // it opens.
    BindDelayedTap(*_btnChatContent, Large, [] {
        ParameterManager::Instance()->EnterSocialSceneParameter.StartDisplay =
            SocialSceneParameter::Display::Chat;
        Scenes::Instance()->ChangeScene(Scenes::SOCIAL_SCENE);
    });
    BindDelayedTap(*_btnDailyLock, Large,
                   [] { ShowMessage(Localize("home_text_23", GameRules().DailyDungeonUnlock)); });
}

void HomeMenu::OnGameEvent(GameEventType type, int64_t, const GameEventObject& object) {
    switch (type) {
        case GameEventType::ScreenResolutionChanged:
            return UpdateSafeAreaRect();
        case GameEventType::PlayerParamsChanged:
        case GameEventType::SocialPlayerDataChanged:
        case GameEventType::LoginEnded:  // shows the data that came with the login
            return Refresh();
        // ResetAll() hides everything for the new scene, which then shows what it needs. The flag
        // set afterwards decides whether the tick and chat events do any work until the next
        // change.
        case GameEventType::SceneChangedStart: {
            ResetAll();
            const std::string& scene = TransitionManager::Instance()->CurrentSceneName();
            _shouldUpdate =
                scene == TransitionManager::BUILDING_SCENE || scene == TransitionManager::QUEST_SCENE;
            return;
        }
        case GameEventType::SceneChangedEnd:
            return _footerView->HideMenu();
        case GameEventType::PageViewStart:
        case GameEventType::HideHomeMenuHF:
            return PlaceBars(false);
        case GameEventType::PageViewEnd:
        case GameEventType::ShowHomeMenuHF:
            return PlaceBars(true);
        case GameEventType::ChatDataChanged:
            if (_shouldUpdate) chatPreview_->UpdateChat();
            return;
        case GameEventType::EventShopChanged:
            return UpdateShopIcon();
        // The pointer form of any_cast gives nullptr instead of throwing if the object holds
        // another type, and such an event is ignored. Only the boost's type is kept, so the buff
        // itself needn't outlive the event.
        case GameEventType::ITEM_EFFECT_ENDED:
            if (const auto* boost = std::any_cast<const Msg::PlayerBuff*>(&object))
                endedBoosts_.Add((*boost)->type());
            return;
        default:
            return;
    }
}

// --- What is shown ---------------------------------------------------------------------------------------

void HomeMenu::SetVisible(uint32_t display, bool isVisible) {
    // The argument is a set of bits. Header | HomeMenu, 1 | 4 = 5, changes the header and the
    // middle buttons and leaves the footer as it is.
    if (display & Display::Header) {
        _headerView->GetObject().place.SetPosition({});
        _headerView->GetObject().SetActive(isVisible);
        // All parts of the header are switched on even when it is being hidden, so a scene that
        // hid some of them leaves no trace for the next. Callers that want fewer parts switch them
        // off after this call.
        _headerView->SetIsVisibleUpperParams(true);
        _headerView->SetIsVisibleMoneyParam(true);
        _headerView->SetIsVisibleLowerParams(true);
        _headerView->SetIsVisibleTrophyParam(true);
    }
    if (display & Display::Footer) {
        // Brings the footer back from where PlaceBars() may have put it, as the header's position
        // was reset above.
        _footerView->GetObject().place.SetPosition(_footerDefPos);
        _footerView->GetObject().SetActive(isVisible);
    }
    if (!(display & Display::HomeMenu)) return;
    for (const Object* part : {&_menuOptionR, &_menuChat, &_shop, &_mission}) (*part)->SetActive(isVisible);
    // LoggedIn() is tested first because it also tells that the master data are loaded, which the
    // question to the mission manager relies on.
    Need(_btnMission->GetObject(), "SevenDaysIcon")
        .SetActive(LoggedIn() && DailyMissionDataManager::Instance()->SevenDaysMissionShowNew());
    SetEventVisible(isVisible);
}

// The dungeons' button gets the picture and the colour of the present event.
void HomeMenu::SetEventVisible(bool isVisible) {
    // A picture still loading from an earlier call must not arrive after the button was hidden or
    // got another event.
    decoLoad_.Stop();
    _event->SetActive(isVisible);
    const Player* player = LoggedIn();
    if (!isVisible || !player) return;
    const bool isOpen = player->EventMapEnable();
    _btnDaily->GetObject().SetActive(isOpen);
    _btnDailyLock->GetObject().SetActive(!isOpen);

    auto& deco = Need<engine::Image>(_btnDaily->GetObject(), "Deco");
    auto& face = *_btnDaily->Get<engine::Image>();
    // Goes back to the plain look first, since each early return below leaves the button as it is
    // at that point: white, without picture and background.
    deco.GetObject().SetActive(false);
    face.SetColor(engine::Color::White());
    _eventBg->GetObject().SetActive(false);
    if (!isOpen) return;
    const DungeonAreaMst* area = nullptr;
    // Takes the first active dungeon whose area names a picture. If area 7 is active without one
    // and area 9 is active with one, 7 is put back to nullptr and the loop stops at 9. With 7
    // alone, area ends as nullptr and the button stays plain.
    for (const auto& [areaId, dungeon] : player->QuestAttr->EventDungeonList) {
        if (!EventDungeonInfoExtensions::IsActived(*dungeon)) continue;
        area = DungeonMstDataManager::Instance()->GetDungeonAreaMst(areaId, Msg::QuestType_EventDungeon);
        if (area && !area->HomeButtonDeco.empty()) break;
        area = nullptr;
    }
    if (!area) return;
    // The picture comes later, while the colour below is set at once. If the load yields no
    // sprite, Deco stays hidden and the colour still holds.
    decoLoad_ = AssetManager::Instance()->AsyncLoad<engine::Sprite>(
        "Asset/EventDungeon/Icon/" + area->HomeButtonDeco, Guard([&deco](const engine::SpriteRef& sprite) {
            if (!sprite) return;
            deco.SetSprite(sprite);
            deco.GetObject().place.SetSize(sprite->size);
            deco.GetObject().SetActive(true);
        }));
    // A colour that is empty or can't be parsed keeps the white face and the hidden background
    // from above.
    if (area->ThemeColor.empty()) return;
    engine::Color theme;
    if (!engine::FromText(area->ThemeColor, theme)) return;
    face.SetColor(theme);
    _eventBg->SetColor(theme);
    _eventBg->GetObject().SetActive(true);
}

// Puts the overlay into its state for a new scene: no open page, all parts hidden, bars at their
// normal places. Refresh() comes last and updates the hidden parts, so they hold present data when
// the scene shows them.
void HomeMenu::ResetAll() {
    isPageOpen_ = false;
    SetVisible(Display::All, false);
    _btnChatContent->GetObject().SetActive(false);
    Refresh();
}

// Does nothing before the login; the LoginEnded event calls it again once there are data.
void HomeMenu::Refresh() {
    const Player* player = LoggedIn();
    if (!player) return;
    _headerView->Refresh();
    _footerView->Refresh();
    _btnChat->GetObject().SetActive(GameRules().IsReleaseGlobalChat && IsInTown());
    UpdateTitan();
    UpdateNotifyBadge();
    UpdateShopIcon();
    // Can only hide. Once the tutorial is finished it leaves the visibility as it was, so
    // Refresh() never shows a part that the scene had hidden.
    HideForTutorial();
    _avatarIcon->SetData(AvatarIconData(player->BaseAttr->PersonalData.IconData));
}

void HomeMenu::HideForTutorial() {
    if (!GameHooks::Get().IsTutorialFinished()) SetVisible(Display::All, false);
}

void HomeMenu::UpdateTitan() {
    const Player* player = LoggedIn();
    // Without a player or outside the town the id becomes -1, which takes the same path as "no
    // titan": ids below 1 hide the button, so 0 hides it and 3 shows the icon of titan 3.
    const int32_t titanId = player && IsInTown() ? player->SocialAttr->GetCurrTitan() : -1;
    _btnTitan->GetObject().SetActive(titanId >= 1);
    if (titanId < 1) return;
    const auto sprite = AssetManager::Instance()->LoadTitanIcon(titanId);
    auto& picture = Need<engine::Image>(_btnTitan->GetObject(), "TitanBg/TitanMask/Titan");
    picture.SetSprite(sprite);
    // The picture takes over the sprite's own pivot, since titans' icons needn't share one.
    // Without a sprite there is no pivot to read.
    if (sprite) picture.GetObject().place.SetPivot(sprite->pivot);
}

// --- Badges and offers -----------------------------------------------------------------------------------

void HomeMenu::UpdateNotifyBadge() {
    const Player* player = LoggedIn();
    if (!player) return;
    const DailyMissionDataManager& missions = *DailyMissionDataManager::Instance();
    // Counts mails that lie in the box and whose content hasn't been taken; a mail that was taken
    // but is still in the box doesn't count.
    const auto mails = static_cast<int32_t>(
        std::ranges::count_if(player->RewardAttr->MailList.AllData(), [](const auto& mail) {
            return MailDataExtensions::IsInBox(*mail) && !MailDataExtensions::IsTaken(*mail);
        }));
    const int32_t achievements = AchievementExMstDataManager::Instance()->GetTakableCount();
    const int32_t newItems = ItemUtility::getAllItemDiffCountBadgeNum();
    ShowBadge(*_socialNotify, SocialUtility::GetSocialBadgeCount());
    ShowBadge(*_chatNotify, SocialUtility::GetChatBadgeCount(player->SocialAttr->LastSawChatChannel));
    ShowBadge(*_charaNotify, CharaUtility::GetDiffCountBadge());
    ShowBadge(*_itemNotify, newItems);
    ShowBadge(*_achievementNotify, achievements);
    ShowBadge(*_mailNotify, mails);
    ShowBadge(*_shopNotify, ShopUtility::GetShopBadgeNum());
    // The menu's badge sums up three others: 2 new items, 1 achievement and 3 mails show 6. A new
    // badge inside the menu has to be added here too.
    ShowBadge(*_menuNotify, newItems + achievements + mails);
    // The seven days' missions share this badge, but count only while they are enabled.
    ShowBadge(*_missionNotify, missions.GetBadgeNum() +
                                   (missions.SevenDaysMissionEnable() ? missions.GetSevenDaysBadgeNum() : 0));
}

void HomeMenu::UpdateFreeGacha() {
    const Player* player = LoggedIn();
    const GachaMstDataManager& gachas = *GachaMstDataManager::Instance();
    // A gacha counts as free if the player has an event for the id, its master data grant free
    // draws and the player may take one at this time. For the id -1 the master data come from
    // gacha 99993 instead of the event's master_id. If the event or its data are missing, the
    // answer is false.
    const auto isFree = [&](int32_t id) {
        constexpr int32_t TutorialEvent = -1, TutorialGacha = 99993;
        const auto event = player->ItemAttr->GetEventGacha(id);
        const GachaMstData* gacha =
            event ? gachas.GetGachaMst(id == TutorialEvent ? TutorialGacha : event->master_id()) : nullptr;
        return gacha && gacha->FreeGachaNum > 0 &&
               player->ItemAttr->CanPlayFreeGacha(id, gachas.GetGachaResetTime().TimeOfDay());
    };
    // The test of player has to stand first: isFree uses the pointer unchecked and is called only
    // if there is a player.
    _freeGacha->SetActive(player && std::ranges::any_of(gachas.GetValidEventGachaId(), isFree));
}

// Builds the row of icons anew each time. The old icons go even without a login, so none of a
// former state remain. The loop always takes child 0 and counts on Destroy() removing it from the
// parent at once; otherwise it wouldn't end.
void HomeMenu::UpdateShopIcon() {
    constexpr size_t Most = 3;
    while (_shop->ChildCount() > 0) _shop->Child(0).Destroy();
    if (!LoggedIn()) return;
    // Works on its own vector, so that erasing and sorting don't touch the list behind
    // HomeOverlay.
    std::vector<HomeOverlay::Offer> offers = HomeOverlay::Get().Offers();
    std::erase_if(offers, &HomeOverlay::Offer::IsPurchaseLimited);
    // Highest OrderNum first, and equal ones keep their order. Of offers with 10, 30, 20 and 30,
    // the two with 30 and then the 20 get an icon, and the 10 is left out.
    std::ranges::stable_sort(offers, std::greater(), &HomeOverlay::Offer::OrderNum);
    for (size_t i = 0; i < std::min(offers.size(), Most); ++i) offers[i].MakeIcon(*_shop);
    // The fund's icon comes after the offers and doesn't count towards the limit of three.
    HomeOverlay::Get().MakeFundIcon(*_shop);
}

// --- Position on the screen ------------------------------------------------------------------------------

void HomeMenu::PlaceBars(bool isShown) {
    // Moves the bars instead of deactivating them, so the active flags set by SetVisible() survive
    // an open page. Hiding keeps x and sets y to 3000 for the header and -3000 for the footer;
    // showing puts the header at (0, 0) and the footer at x 0 with its recorded y.
    constexpr float Away = 3000;
    isPageOpen_ = !isShown;
    engine::Place &header = _headerView->GetObject().place, &footer = _footerView->GetObject().place;
    header.SetPosition(isShown ? engine::Vec2{} : engine::Vec2{header.Position().x, Away});
    footer.SetPosition(isShown ? engine::Vec2{0, _footerDefPos.y} : engine::Vec2{footer.Position().x, -Away});
}

void HomeMenu::UpdateSafeAreaRect() {
    engine::Place& place = GetObject().place;
    // The layout's anchors are restored first, so that ApplySafeArea() doesn't start from the
    // result of the previous call when the resolution changes repeatedly.
    place.SetAnchors(_displayAnchorMin, _displayAnchorMax);
    // While a page is open the footer has to stay off the screen; a change of resolution would
    // otherwise bring it back over the page.
    if (!isPageOpen_) _footerView->GetObject().place.SetPosition(_footerDefPos);
    CommonFunc::ApplySafeArea(place);
}

}  // namespace game
