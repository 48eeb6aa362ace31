#pragma once

#include <vector>

#include "engine/controls/Toggle.h"
#include "game/item/ItemIconView.h"

namespace game::item {

// A tab of the bag. Its toggles choose which kind of items is shown.
class ItemListView : public engine::Rows<ItemIconListView, RecycleListView> {
public:
    void OnStart() override;
    void OnRefresh() override;
    int GetNumberOfCells(engine::RecyclingList& list) override;
    void CellViewInstantiated(engine::RecyclingList& list, engine::ListCell& cell) override;

protected:
    // The kinds in the order of their toggles; the first is shown at the beginning.
    explicit ItemListView(std::vector<int32_t> types) : types_(std::move(types)), _itemType(types_.front()) {}
    virtual std::vector<BagEntry> Collect() const = 0;
    virtual void ShowInfo(const BagEntry& entry) const = 0;

    const std::vector<int32_t> types_;
    int32_t _itemType;
    bool slidesIn_ = false;  // the rows slide in at the next refresh

private:
    engine::Fields<engine::Toggle> _typeToggleList{this, "_typeToggleList"};
    engine::Field<engine::Object> _message{this, "_message"};  // shown when the list is empty
    std::vector<BagEntry> entries_;
};

class BattleItemView : public ItemListView {
public:
    enum BattleItemType : int32_t { Weapon = 1, Heal = 2 };
    BattleItemView() : ItemListView({Heal, Weapon}) { slidesIn_ = true; }

protected:
    std::vector<BagEntry> Collect() const override;
    void ShowInfo(const BagEntry& entry) const override;
};

class MaterialView : public ItemListView {
public:
    enum MaterialItemType : int32_t { ItemProduct = 1, CharaAwake = 2, EquipProduct = 3 };
    MaterialView() : ItemListView({ItemProduct, EquipProduct, CharaAwake}) {}

protected:
    std::vector<BagEntry> Collect() const override;
    void ShowInfo(const BagEntry& entry) const override;
};

class GeneralItemView : public ItemListView {
public:
    enum GeneralItemType : int32_t { Instant = 1, Booster = 2 };  // Instant: all items but boosters
    GeneralItemView() : ItemListView({Instant, Booster}) {}

protected:
    std::vector<BagEntry> Collect() const override;
    void ShowInfo(const BagEntry& entry) const override;
};

// Equipment, by its attribute.
class EquipView : public ItemListView {
public:
    EquipView() : ItemListView({1, 2, 3, 4, 5}) {}
    void OnToggleEvent(bool isOn);  // on: ascending order

protected:
    std::vector<BagEntry> Collect() const override;
    void ShowInfo(const BagEntry& entry) const override;

private:
    bool _isSortDesc = true;
};

}  // namespace game::item
