/*
 * Holds the battle items of the player's deck and counts down how many may still be used. Awake
 * fills the slots once from the deck, the player's stock and the master data; UseItem then leaves
 * the effect to ZibuSkillController and hands back its Result.
 */
#include "game/battle/ZibuItemController.h"

#include <algorithm>

#include "data/masterdata/ItemMstDataManager.h"
#include "data/masterdata/ZibuSkillManager.h"
#include "data/playerdata/CharaComponent.h"
#include "data/playerdata/ItemComponent.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "data/protocol/schema/GameEnum.pb.h"
#include "engine/objects/Object.h"
#include "framework/shared/ParameterManager.h"
#include "game/battle/CombatHost.h"
#include "game/battle/ZibuSkillController.h"

namespace game {

void ZibuItemController::Awake() {
    _skillController = Get<ZibuSkillController>();
    Initialize();
}

void ZibuItemController::Initialize() {
    const ParameterManager* parameters = ParameterManager::Instance();
    const Player* player = PlayerManager::Player();
    // Without a player, or in the simulator, the slots stay empty and HasItem refuses them.
    if (!parameters || parameters->IsSimulator || !player) return;
    const auto deck = player->CharaAttr->GetDeckById(parameters->EnterPuzzleParameter.DeckId);
    if (!deck) return;
    const ItemMstDataManager& items = *ItemMstDataManager::Instance();
    for (size_t i = 0; i < CurrentItems.size(); ++i) {
        // The deck numbers its items from 1, the array from 0.
        const int32_t id = deck->ItemId(static_cast<int32_t>(i) + 1);
        const auto item = id > 0 ? player->ItemAttr->GetItem(Msg::BattleItem, id) : nullptr;
        const BattleItemMstData* master = items.GetBattleItemMstById(id);
        const BattleItemEffectMstData* effect = items.GetBattleItemEffectMstById(id);
        // A skipped slot keeps its null Item, which makes IsValid false. Later code may therefore
        // use Master and Effect of a valid slot without a test.
        if (!item || !master || !effect) continue;
        // The smaller number counts: 12 owned with a carry limit of 5 gives 5 uses.
        CurrentItems[i] = {.Item = item,
                           .Master = master,
                           .Effect = effect,
                           .Skill = ZibuSkillManager::Instance()->LoadItemSkill(effect->SkillId),
                           .UsableCount = std::min(item->Num, master->CarryLimitNum),
                           .TargetType = static_cast<ZibuSkill::SkillTargetType>(effect->Target)};
        if (auto* battle = Get<CombatHost>()) battle->PreloadSoundBank(effect->VfxEnd);
    }
}

bool ZibuItemController::HasItem(int32_t slotId) const {
    return slotId >= 0 && slotId < static_cast<int32_t>(CurrentItems.size()) &&
           CurrentItems[slotId].IsValid();
}

SkillResultRef ZibuItemController::UseItem(int32_t slotId, int32_t targetId) {
    if (!HasItem(slotId)) return nullptr;
    _skillController->PlayerUseItemSkill(slotId, CurrentItems[slotId], targetId);
    --CurrentItems[slotId].UsableCount;
    return _skillController->Result;
}

int32_t ZibuItemController::GetMasterId(int32_t slotId) const {
    // A slot that is used up also gives -1, so read the id before the last use.
    return HasItem(slotId) ? CurrentItems[slotId].Master->Id : -1;
}

}  // namespace game
