#pragma once

#include <array>
#include <cstdint>
#include <memory>

#include "data/masterdata/ZibuSkill.h"
#include "engine/objects/Component.h"
#include "framework/shared/Constants.h"
#include "game/battle/SkillResults.h"

namespace game {

struct BattleItemEffectMstData;
struct BattleItemMstData;
struct ItemDataShadow;
class ZibuSkillController;

// An item that the player has taken into this battle.
struct BattleItem {
    std::shared_ptr<const ItemDataShadow> Item;  // none for an empty slot
    const BattleItemMstData* Master = nullptr;
    const BattleItemEffectMstData* Effect = nullptr;
    const ZibuSkillHealth* Skill = nullptr;  // what it does to HP or energy; may be none
    int32_t UsableCount = 0;                 // how many are left for this battle
    ZibuSkill::SkillTargetType TargetType{};

    bool IsValid() const { return Item && UsableCount > 0; }
    bool IsTargetEnemy() const { return TargetType >= ZibuSkill::SkillTargetType::OpposeSingle; }
};

// The four battle items of the deck.
class ZibuItemController : public engine::Component {
public:
    std::array<BattleItem, Constants::MAX_ITEM_IN_PUZZLE> CurrentItems;

    void Awake() override;
    // Uses the item in slotId on the fighter in targetId, a slot of the side that the item is for. Returns
    // none when there is no such item. The server counts the used items when the battle ends.
    SkillResultRef UseItem(int32_t slotId, int32_t targetId);
    int32_t GetMasterId(int32_t slotId) const;  // -1 for an empty slot

private:
    void Initialize();
    bool HasItem(int32_t slotId) const;

    ZibuSkillController* _skillController = nullptr;
};

}  // namespace game
