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

// One thing in the bag: an item by the player's record of it, or all pieces of equipment that are alike, by
// their kind and level.
struct BagEntry {
    int32_t Id = 0;
    int32_t Level = 0;
};

// A thing in the bag, with a mark when there is more of it than at the last visit.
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

// An item that can be used, or spent somewhere else.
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

// Pieces of equipment that are alike.
class EquipIconView : public ItemIconView {
public:
    void Refresh() override;

private:
    void ShowParam(int index, float rate);

    engine::Field<engine::Text> _level{this, "_level"};
    engine::Field<engine::Image> _iconAttribute{this, "_iconAttribute"}, _iconParam4{this, "_iconParam4"};
    engine::Fields<engine::Text> _paramList{this,
                                            "_param"};  // attack, defence, health, and what else there is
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
