#pragma once

#include <vector>

#include "engine/controls/Button.h"
#include "engine/controls/RecyclingList.h"
#include "engine/graphics/Image.h"
#include "engine/graphics/Text.h"
#include "engine/objects/Fields.h"
#include "framework/widget/CustomButton.h"
#include "framework/widget/LocalizeText.h"
#include "framework/widget/RecycleListView.h"
#include "game/assets/AsyncImage.h"
#include "game/reward/ItemUtility.h"
#include "game/reward/Rarity.h"

namespace game {
struct GeneralItemMstData;
}

namespace game::item {

// An entry of the bag. For an item, `Id` is the id of the player's record, and `Level` isn't used. For pieces
// of equipment of the same kind and level, `Id` is the kind's id.
struct BagEntry {
    int32_t Id = 0;
    int32_t Level = 0;
};

// An icon in the bag, with a badge when the player has more of the item than at his last visit.
class ItemIconView : public engine::Component, public ISetIsVisible {
public:
    BagEntry Entry;

    void SetIsVisible(bool isVisible) override;
    virtual void Refresh();
    engine::Button* BtnIcon() const { return _btnIcon.Get(); }

protected:
    void ShowBadge(const ItemBadgeData& badge);

    engine::Field<LocalizeText> _name{this, "_name"}, _description{this, "_description"};
    engine::Field<engine::Text> _num{this, "_num"};
    engine::Field<Rarity> _rarity{this, "_rarity"};
    AsyncImage _iconItem{this, "_iconItem"};

private:
    engine::Field<engine::Object> _root{this, "_root"}, _markNew{this, "_markNew"},
        _markNumber{this, "_markNumber"};
    engine::Field<engine::Button> _btnIcon{this, "_btnIcon"};
};

// An item with a button that uses it, or that leads to the screen where it is spent.
class GeneralItemIconView : public ItemIconView {
public:
    void Refresh() override;
    void Awake() override;

private:
    void ShowUse(const GeneralItemMstData& item);
    void OnUse();

    engine::Field<CustomButton> _btnUse{this, "_btnUse"};
    engine::Field<engine::Text> _extraInfo{this, "_extraInfo"}, _dayInfo{this, "_dayInfo"};
};

// Pieces of equipment of the same kind and level.
class EquipIconView : public ItemIconView {
public:
    void Refresh() override;

private:
    void ShowParam(int index, float rate);

    engine::Field<engine::Text> _level{this, "_level"};
    engine::Field<engine::Image> _iconAttribute{this, "_iconAttribute"}, _iconParam4{this, "_iconParam4"};
    // Attack, defence, health, and either critical hits or dodging.
    engine::Fields<engine::Text> _paramList{this, "_param"};
};

// A row of the bag.
class ItemIconListView : public engine::ListCell {
public:
    // The whole list of the screen; it must live as long as the row.
    void SetData(const std::vector<BagEntry>& entries) { entries_ = &entries; }
    const std::vector<engine::Ref<ItemIconView>>& IconList();
    void RefreshCellView() override;

private:
    std::vector<engine::Ref<ItemIconView>> icons_;
    const std::vector<BagEntry>* entries_ = nullptr;
};

}  // namespace game::item
