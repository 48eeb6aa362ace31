/*
 * Draws the frame around the pages before a battle: ground, title, quest name, stars and stamina.
 * SetData stores which quest is meant and calls Refresh, which takes the normal or the dungeon
 * branch and then updates the stamina. Awake hides the header and the back button, and these two
 * calls bring them back. Afterwards a timer keeps the stamina current, while game events redraw
 * the whole or hide the header during the choice of a guest.
 */
#include "game/quest/PageBg.h"

#include <algorithm>

#include "data/masterdata/DungeonMstDataManager.h"
#include "data/masterdata/MstDataManager.h"
#include "data/masterdata/PlayerMstDataManager.h"
#include "data/masterdata/QuestMstDataManager.h"
#include "data/playerdata/BaseAttrComponent.h"
#include "data/playerdata/QuestComponent.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "data/protocol/ServerRequests.h"
#include "engine/assets/Layout.h"
#include "engine/base/Format.h"
#include "engine/render/Sprite.h"
#include "framework/dialog/DialogManager.h"
#include "framework/shared/CommonFunc.h"
#include "framework/widget/ButtonExtension.h"
#include "game/battlescreen/ZibuUiController.h"
#include "game/quest/DialogQuestDetail.h"
#include "game/quest/QuestMode.h"

namespace game {

void PageBg::Awake() {
    PageBgView::Awake();
    BindDelayedTap(*_btnBack, UiSound::Play_ui_select_d, [this] {
        // The player may have tapped "Fight" meanwhile. The battle begins from the page that would be closed.
        if (!ServerRequests::Instance()->AreOpen()) _pageController->PageBack();
    });
    BindDelayedTap(*_btnDetail, [this] {
        // The ids are read when the dialog is set up, not when the button is bound, since Awake
        // runs before SetData supplies them.
        DialogManager::Instance()->OpenDialog<DialogQuestDetail>(
            DialogType::QuestDetail, [this](auto& dialog) { dialog.SetQuestId(_areaId, _questId); });
    });
    _header->SetActive(false);
    _btnBack->GetObject().SetActive(false);
    // Polling keeps the countdown moving between game events.
    Every(0.5f, [this] { RefreshStamina(); });
}

void PageBg::SetData(int32_t areaId, int32_t questId, const DungeonQuestMst* dungeon) {
    _areaId = areaId;
    _questId = questId;
    _dungeon = dungeon;
    _header->SetActive(true);
    const bool isNormalMode = !QuestMode::IsHard(areaId);
    // IsDay is static, so the battle's interface can read it without knowing this page. A dungeon
    // decides for itself; a normal quest is by day unless it is Hard.
    ZibuUiController::IsDay = dungeon ? dungeon->IsDay() : isNormalMode;
    _btnDetail->GetObject().SetActive(!dungeon);
    _titleMidashi->SetSprite(
        engine::LoadSprite(dungeon || isNormalMode ? _titleMidashiNormal.Get() : _titleMidashiHard.Get()));
    Refresh();
}

void PageBg::Refresh() {
    // Before SetData both ids are zero and only the stamina can be shown. A PlayerParamsChanged
    // event may call this at such a time.
    if (_areaId > 0 && _questId != 0) _dungeon ? RefreshDungeon() : RefreshNormal();
    RefreshStamina();
    _btnBack->GetObject().SetActive(true);
}

// A Hard quest's BgId is raised by QuestMode::Areas, which is taken off to find the folder of the
// same place; a result of 7 leads to Area_00007. If the tables lack the quest or its area, the
// page keeps what it showed before.
void PageBg::RefreshNormal() {
    const QuestMstDataManager& quests = *QuestMstDataManager::Instance();
    const NormalQuestMst* quest = quests.GetNormalQuestMst(_areaId, _questId);
    const NormalAreaMst* area = quests.GetNormalAreaMst(_areaId);
    if (!quest || !area) return;
    // The Hard mode shows the same places by night.
    ShowGround(QuestMode::IsHard(_areaId)
                   ? engine::Format("Asset/Area/Area_{0:00000}/top_bg_night", quest->BgId - QuestMode::Areas)
                   : engine::Format("Asset/Area/Area_{0:00000}/top_bg", quest->BgId));
    _questName->SetTextId(area->Name);
    _questEval->SetActive(true);
    // The row shows how many stars the player has, not which ones.
    const int count = QuestMode::StarCount(_questId);
    for (int i = 0; i < _star.Count(); ++i)
        _star[i]->SetSprite(engine::LoadSprite(i < count ? _starOn.Get() : _starOff.Get()));
}

void PageBg::RefreshDungeon() {
    ShowGround("Asset/Area/Area_Event/top_bg");
    _questName->SetTextId(_dungeon->Name);
    _questEval->SetActive(false);
}

void PageBg::ShowGround(const std::string& layout) {
    // The ground is built once. The repeated calls from Refresh find a child and leave it alone.
    if (_bgRect->ChildCount() == 0) engine::Instantiate(layout, _bgRect.Get());
}

void PageBg::RefreshStamina() {
    const Player* player = PlayerManager::Player();
    // The timer runs from Awake on, so it may fire before the login is complete or the tables are
    // loaded.
    if (!player || player->GetLoginState() != LoginState::Logined || !MstDataManager::IsLoaded()) return;
    const auto stamina = player->BaseAttr->GetStamina();
    const int32_t most =
        PlayerMstDataManager::Instance()->GetLevelMst(player->BaseAttr->BaseData.Level).MaxStaminaNum;
    _stamina->SetText(CommonFunc::FormatStamina(stamina.CurrentStamina, most));
    // Stamina may exceed the level's maximum, and the bar then stops at full: 150 of 100 gives 1,
    // 30 of 100 gives 0.3. A maximum of 0 also counts as full, which avoids the division.
    _staminaBar->SetFill(
        most > 0 ? std::min(1.0f, static_cast<float>(stamina.CurrentStamina) / static_cast<float>(most)) : 1);
    _staminaTimer->SetText(CommonFunc::FormatStaminaTimeStr(stamina.RemainSecTime));
    _staminaTimerNode->SetActive(stamina.RemainSecTime > 0);
}

void PageBg::OnGameEvent(GameEventType type, int64_t param, const GameEventObject&) {
    // PageSelectGuest sends 1 when it starts and 0 when it closes, so the header is gone just
    // while guests are chosen.
    if (type == GameEventType::EnterGuestSelect) _header->SetActive(param != 1);
    if (type == GameEventType::PlayerParamsChanged) Refresh();
}

}  // namespace game
