/*
 * Fills the titan button in two steps: Show builds the parts that depend on the titan, and Refresh
 * updates the HP bar and the time left, for which it needs the id that Show stored.
 */
#include "game/quest/TitanPanel.h"

#include <algorithm>

#include "data/masterdata/QuestMstDataManager.h"
#include "engine/assets/Layout.h"
#include "framework/scene/TransitionManager.h"
#include "framework/shared/CommonFunc.h"
#include "framework/widget/ButtonExtension.h"
#include "game/assets/AssetManager.h"
#include "game/chara/CharaUtility.h"

namespace game {

void TitanPanel::Awake() {
    BindTap(*_button, [] { TransitionManager::Instance()->ChangeScene(TransitionManager::TITAN_SCENE); });
}

void TitanPanel::Show(int32_t titanId) {
    const TitanQuestData* titan = QuestMstDataManager::Instance()->GetTitanData(titanId);
    GetObject().SetActive(titan != nullptr);
    // The exchange stores the new id and compares the old one, so a repeated call for the same
    // titan doesn't rebuild its stars and figure.
    if (!titan || std::exchange(shown_, titanId) == titanId) return;
    _attribute->SetSprite(CharaUtility::GetAttributeIcon(titan->Attribute, false));
    while (_rarity->ChildCount() < titan->Level) engine::Layout::Clone(_rarity->Child(0), _rarity.Get());
    for (int i = 0; i < _rarity->ChildCount(); ++i) _rarity->Child(i).SetActive(i < titan->Level);
    _center->DestroyChildren();
    if (const auto figure = AssetManager::Instance()->LoadTitanOsvek(titanId))
        figure->Instantiate(_center.Get());
}

void TitanPanel::Refresh(int32_t damage, int32_t secondsLeft) {
    const TitanQuestData* titan = QuestMstDataManager::Instance()->GetTitanData(shown_);
    if (!titan) return;
    // Damage 250 of 1000 HP gives 0.75, a bar 226.5 wide; more damage than MaxHp gives an empty
    // bar.
    const float part =
        titan->MaxHp > 0 ? 1 - static_cast<float>(damage) / static_cast<float>(titan->MaxHp) : 1;
    _hpBar->place.SetWidth(std::clamp(part, 0.0f, 1.0f) * MAX_HP);
    _timeLeft->SetText(CommonFunc::RemainTimeFormat(secondsLeft));
}

}  // namespace game
