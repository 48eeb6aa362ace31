#pragma once

#include <functional>

#include "engine/controls/Button.h"
#include "engine/graphics/Image.h"
#include "engine/graphics/Text.h"
#include "engine/objects/Fields.h"
#include "framework/dialog/DialogBehaviour.h"
#include "framework/widget/LocalizeText.h"
#include "game/chara/equip/EquipRatesView.h"
#include "game/reward/Rarity.h"

namespace game::building {

// One piece of equipment: what it gives now and at its highest level, and its lock.
class DialogBuildingDetail : public DialogBehaviour {
public:
    using LockAction = std::function<void(int32_t equipDataId, bool isLock)>;

    void Set(int32_t equipDataId);
    // Both actions are called when the lock has changed; equipData is up to date then.
    void Set(EquipDataRef equipData, LockAction lockAction, std::function<void(bool isLock)> lockAction2);

    void Init() override;
    void Update() override;  // closes it when the piece is gone

private:
    void SetCurrent();
    void SetMax();
    void SetLockText(bool isLock);
    static int32_t GetMaxLevel(int32_t rarity);
    void ToggleLock();
    engine::Routine LockEquipment(EquipDataRef equipData, bool isLock);

    engine::Field<engine::Button> _closeButton{this, "_closeButton"}, _overButton{this, "_overButton"},
        _lockButton{this, "_lockButton"};
    engine::Field<LocalizeText> _nameText{this, "_nameText"}, _overText{this, "_overText"},
        _lockText{this, "_lockText"};
    engine::Field<engine::Image> _equipImage{this, "_equipImage"}, _elemImage{this, "_elemImage"};
    engine::Field<engine::Text> _levelText{this, "_levelText"};
    engine::Field<Rarity> _iconRarity{this, "_iconRarity"};
    engine::Field<EquipRatesView> _rates{this, "_rates"};

    EquipDataRef _equipData;
    LockAction _lockAction;
    std::function<void(bool)> _lockAction2;
    bool _maxView = false;
};

}  // namespace game::building
