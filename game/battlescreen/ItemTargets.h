#pragma once

#include "engine/controls/Button.h"
#include "engine/graphics/Canvas.h"
#include "engine/graphics/Image.h"
#include "engine/graphics/Text.h"
#include "engine/objects/Fields.h"

namespace game {

class BattleStage;

// The buttons of the battle items. After a tap on an item, the player chooses its target: the possible ones
// are circled. A tap on one of them uses the item, and a tap anywhere else cancels the choice.
class ItemTargets : public engine::Component {
public:
    void SetupItems();     // as the deck has them
    void SyncItemCount();  // after one was used

    void OnItemButton(int k, bool isDup);  // isDup: the button's copy, which works while a target is chosen
    void UseItemTo(int targetId, bool isPlayer);
    void CloseUseItem();
    void CancelChoice();  // cancels the chosen item, if any, and enables the input again

    void ShowBar(bool isShown, bool isInteractable);
    engine::Object& Slot(int k) const { return _itemFrame[k]->GetObject(); }

    void Start() override;

private:
    void BeginUseItem();
    void ClearUseItem();
    BattleStage& Stage() const;

    engine::Fields<engine::Image> _itemFrame{this, "_itemFrame"};
    engine::Fields<engine::Button> _itemButtons{this, "_itemButtons"},
        _itemDupButtons{this, "_itemDupButtons"};
    engine::Field<engine::Object> _itemBar{this, "_itemBar"};
    engine::Field<engine::Canvas> _itemButtonRaycaster{this, "_itemButtonRaycaster"};
    engine::Field<engine::Button> _itemButtonBlank{this, "BlankButton"}, _itemButtonUse{this, "UseButton"};
    engine::Fields<engine::Button> _itemButtonPlayer{this, "CharaButton"};
    engine::Fields<engine::Button> _itemButtonEnemy{this, "EnemyButton"};
    engine::Field<engine::Image> _itemDescriptionPanel{this, "_itemDescriptionPanel"};
    engine::Field<engine::Text> _itemDescription{this, "_itemDescription"},
        _itemUseName{this, "_itemUseName"};
    engine::Field<engine::Text> _itemUseInstruction{this, "_itemUseInstruction"};
    engine::Field<engine::Image> _itemUseIcon{this, "_itemUseIcon"};
    int _currentUseItemId = -1;
};

}  // namespace game
