#pragma once

#include <optional>
#include <string>

#include "engine/controls/Button.h"
#include "engine/graphics/Image.h"
#include "engine/graphics/Text.h"
#include "engine/objects/Fields.h"
#include "framework/dialog/ClosableDialog.h"
#include "framework/widget/LocalizeText.h"
#include "game/reward/Rarity.h"

namespace game {

struct GeneralItemMstData;

// Shows an item and a button that uses it.
class DialogItemUse : public ClosableDialog {
public:
    // The id is that of the player's record. `onBuyFin` is called after each use, also after one that failed.
    void SetItemDataId(int32_t itemDataId, Action onBuyFin);
    void Init() override;

protected:
    virtual void Show(const GeneralItemMstData& item) = 0;
    virtual void Use(const GeneralItemMstData& item) = 0;
    void SendUse() { StartRoutine(UseRoutine()); }
    void ShowCount(std::string_view format) const;  // how many of the item the player has

private:
    const GeneralItemMstData* Item() const;
    engine::Routine UseRoutine();

    engine::Field<engine::Button> _btnUse{this, "_btnUse"};
    engine::Field<LocalizeText> _name{this, "_name"}, _description{this, "_description"};
    engine::Field<engine::Image> _icon{this, "_icon"};
    engine::Field<engine::Text> _num{this, "_num"};
    engine::Field<Rarity> _rarity{this, "_rarity"};
    int32_t _itemDataId = 0;
    Action onBuyFin;
};

// For items that restore one of the three staminas.
class DialogItemUseStamina : public DialogItemUse {
public:
    // Called by name when the player lacks stamina for a fight and has such an item. `itemMstId` is the
    // item's id in the tables.
    void SetItemMstID(int32_t itemMstId);

protected:
    void Show(const GeneralItemMstData& item) override;
    void Use(const GeneralItemMstData& item) override;

private:
    engine::Field<engine::Image> _iconStamina{this, "_iconStamina"};
    engine::Field<engine::Text> _stamina{this, "_stamina"}, _staminaMax{this, "_staminaMax"};
};

// For boosters, which improve something for some hours. A new booster replaces an active one of the same
// kind.
class DialogItemUseBooster : public DialogItemUse {
protected:
    void Show(const GeneralItemMstData& item) override;
    void Use(const GeneralItemMstData& item) override;

private:
    // The question before this booster replaces an active one; none when no such booster is active.
    std::optional<std::string> Question(const GeneralItemMstData& item) const;

    engine::Field<engine::Text> _limitTime{this, "_limitTime"};
    engine::Ref<DialogBehaviour> checkIfUseDialog;
    engine::Timer countdown_;
};

}  // namespace game
