#pragma once

#include <cstdint>
#include <vector>

#include "engine/controls/RecyclingList.h"
#include "framework/widget/ButtonExtension.h"
#include "framework/widget/RecycleListView.h"
#include "game/chara/deck/EditMode.h"

namespace game::chara {

// A list below the decks from which the player picks what goes into the selected place. The list changes no
// deck: it sends a command with what was picked, and the page applies it and refreshes the list.
class EditView : public engine::Component {
public:
    explicit EditView(EditMode mode) : Mode(mode) {}
    const EditMode Mode;
    virtual void Refresh() {}
};

// The list itself: rows of icons side by side, each for an id. A row is a ListCell with as many icons as its
// layout gives it.
template <class Icon>
class EditList : public EditView, public engine::Rows<engine::ListCell> {
public:
    using EditView::EditView;

    int GetNumberOfCells(engine::RecyclingList&) override {
        return RowsFor(ids_.size(), IconsOf(*_baseCellView).size());
    }

    void Awake() override {
        _baseCellView->GetObject().SetActive(false);
        _scroller->onCellCreated.Add(*this, [this](engine::RecyclingList&, engine::ListCell& row) {
            for (Icon* icon : IconsOf(row)) BindIcon(*icon);
        });
        SetRows(*_baseCellView, [this](engine::ListCell& row, int) {
            std::vector<Icon*> icons = IconsOf(row);
            RecycleScrollerCellViewExtension::RefreshMultiCell(
                row, ids_, icons, [this](int32_t id, Icon* icon) { ShowIcon(*icon, id); });
        });
        _scroller->SetSource(this);
    }

protected:
    virtual void BindIcon(Icon& icon) = 0;  // once for each icon
    virtual void ShowIcon(Icon& icon, int32_t id) = 0;
    // Keeps the place to which the player has scrolled.
    void ShowList(std::vector<int32_t> ids) {
        ids_ = std::move(ids);
        _scroller->ReloadInPlace();
    }
    const std::vector<int32_t>& Ids() const { return ids_; }

private:
    static std::vector<Icon*> IconsOf(const engine::ListCell& row) {
        return row.GetObject().template GetAllBelow<Icon>();
    }

    engine::Field<engine::RecyclingList> _scroller{this, "_scroller"};
    engine::Field<engine::ListCell> _baseCellView{this, "_baseCellView"};
    std::vector<int32_t> ids_;
};

// The ids of all records: first those that the deck holds already, then the others, both in the list's order.
template <class List, class Test>
std::vector<int32_t> IdsWithFirst(const List& list, Test isInDeck) {
    std::vector<int32_t> ids;
    for (const bool first : {true, false})
        for (const auto& record : list)
            if (isInDeck(record->Id) == first) ids.push_back(record->Id);
    return ids;
}

}  // namespace game::chara
