/*
 * Wires the footer's buttons to scene changes and slides the menu panel in and out. Whether the
 * current scene is home decides between the home button and all the others. _showPanel tracks the
 * menu: a toggle is ignored while it slides, HideMenu can still turn it back, and the state
 * settles only when the tween completes. The handlers that lead to other scenes from home hide the
 * menu first.
 */
#include "game/home/FooterView.h"

#include "data/masterdata/QuestMstDataManager.h"
#include "data/masterdata/TextMstDataManager.h"
#include "data/playerdata/QuestComponent.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "framework/dialog/MessageBox.h"
#include "framework/scene/TransitionManager.h"
#include "framework/shared/ParameterManager.h"
#include "framework/widget/ButtonExtension.h"
#include "game/story/StoryManager.h"

namespace game {

namespace {

void Goto(std::string_view scene, float delay = 0) {
    TransitionManager::Instance()->ChangeScene(scene, delay);
}

}  // namespace

void FooterView::Awake() {
    BindDelayedTap(*_btnHome, [] { Goto(TransitionManager::BUILDING_SCENE, 0.2f); });
    BindDelayedTap(*_btnMap, [this] { LeadTo(TransitionManager::QUEST_SCENE); });
    BindDelayedTap(*_btnHeroes, [this] { LeadTo(TransitionManager::CHARA_SCENE); });
    BindDelayedTap(*_btnGacha, [this] { OnGachaBtn(); });
    BindDelayedTap(*_btnMenuDuel, [this] { OnArenaBtn(); });
    BindDelayedTap(*_btnSocial, [this] { LeadTo(TransitionManager::SOCIAL_SCENE); });
    BindDelayedTap(*_btnMenu, [this] { ToggleMenu(); });
    BindDelayedTap(*_btnClosePanel, UiSound::Play_ui_cancel, [this] { ToggleMenu(); });
    // Matches the initial Panel::Closed, so that the first toggle opens the menu.
    _menuPanel->SetActive(false);
}

void FooterView::Start() {
    const float size = PlayerLanguage().FooterFont;
    // A size of 0 or less leaves the fonts as the scene has them.
    if (size <= 0) return;
    for (const auto& text : _footerFonts) text->SetFontSize(size);
}

void FooterView::Refresh() {
    UpdateFooterVisibleBtn(TransitionManager::Instance()->CurrentSceneName() ==
                           TransitionManager::BUILDING_SCENE);
}

void FooterView::UpdateFooterVisibleBtn(bool isHome) {
    _btnHome->GetObject().SetActive(!isHome);
    for (const Button* button : {&_btnMap, &_btnHeroes, &_btnGacha, &_btnMenuDuel, &_btnSocial, &_btnMenu})
        (*button)->GetObject().SetActive(isHome);
    // Without a player the icon shows duels as closed. The button stays tappable, and OnArenaBtn
    // then explains with a message.
    const Player* player = PlayerManager::Player();
    const bool isOpen = player && player->DuelEnable();
    _duelIcon->LoadSprite((isOpen ? _duelSprite : _noDuelSprite).Get());
    if (!isHome) _menuPanel->SetActive(false);
}

// --- The menu --------------------------------------------------------------------------------------------

void FooterView::ToggleMenu() {
    if (_showPanel != Panel::Sliding) Slide(_showPanel == Panel::Closed);
}

// Unlike ToggleMenu this also acts during a slide, so a menu that is just opening is sent back.
void FooterView::HideMenu() {
    if (_showPanel != Panel::Closed) Slide(false);
}

void FooterView::Slide(bool isOpening) {
    constexpr float OpenX = 330, ClosedX = 750, Time = 0.2f;
    // Ends a slide that is still running, so that two tweens don't move the panel at once.
    slide_.Kill();
    _showPanel = Panel::Sliding;
    // When opening, the panel has to be active before it moves. When closing, it stays active
    // until the tween completes, or the slide wouldn't be seen.
    if (isOpening) _menuPanel->SetActive(true);
    slide_ = engine::Tweens::MoveX(*_menuPanel, isOpening ? OpenX : ClosedX, Time);
    slide_.OnComplete([this, isOpening] {
        _showPanel = isOpening ? Panel::Open : Panel::Closed;
        _menuPanel->SetActive(isOpening);
    });
}

// --- Buttons that lead to other scenes -------------------------------------------------------------------

void FooterView::LeadTo(std::string_view scene) {
    HideMenu();
    Goto(scene);
}

void FooterView::OnGachaBtn() { LeadTo(TransitionManager::GACHA_SCENE); }

void FooterView::OnArenaBtn() {
    HideMenu();
    const Player* player = PlayerManager::Player();
    // The menu is already closing at this point, even if only the message follows.
    if (!player || !player->DuelEnable()) {
        ShowMessage("Mine_text_18");
        return;
    }
    // Keeps values of an earlier entry from carrying over into this one.
    ParameterManager::Instance()->EnterPvpSceneParameter.Reset();
    Goto(TransitionManager::PVP_SCENE);
}

void FooterView::OnQuestBtn(int32_t areaId) {
    HideMenu();
    const Player* player = PlayerManager::Player();
    if (!player) return;
    QuestSceneParameter& parameter = ParameterManager::Instance()->EnterQuestSceneParameter;
    // Has to come before AreaId is set, or it would undo it.
    parameter.Reset();
    // A positive id is taken as it is, otherwise the player's current area counts. If that is
    // below 1 as well, the first area is used.
    parameter.AreaId = areaId > 0 ? areaId : player->QuestAttr->CurrentQuestArea();
    if (parameter.AreaId < 1) parameter.AreaId = QuestMstDataManager::Instance()->FirstAreaId;
    // An area's story leads to the map by itself.
    if (!StoryManager::Instance()->EnterAreaScenario(parameter.AreaId)) Goto(TransitionManager::QUEST_SCENE);
}

}  // namespace game
