#pragma once

#include <vector>

#include "engine/controls/RecyclingList.h"
#include "engine/objects/Fields.h"
#include "framework/util/GameEvent.h"

namespace game {

// Some offers side by side: a row of a shop's list. Its icons are _icon0, _icon1, …, and show an entry with
// Set.
template <class Icon, class Entry>
class ShopRow : public engine::ListCell {
public:
    int IconCount() const { return _iconList.Count(); }
    // Shows the entries that belong to that row. The icons past the end are hidden.
    void Refresh(const std::vector<Entry>& entries, int row) {
        for (int i = 0; i < IconCount(); ++i) {
            const size_t index = static_cast<size_t>(row * IconCount() + i);
            _iconList[i]->SetIsVisible(index < entries.size());
            if (index < entries.size()) _iconList[i]->Set(entries[index]);
        }
    }

private:
    engine::Fields<Icon> _iconList{this, "_icon"};
};

// Helpers for the shop's lists, most of which have several kinds of cells.
struct ShopCells {
    // Refreshes the view whenever the offers change, for example when a purchase has been delivered.
    template <class View>
    static void RefreshWithOffers(View& view) {
        GameEvent::OnEvent(view, [&view](GameEventType type, int64_t, const GameEventObject&) {
            if (type == GameEventType::EventShopChanged && view.GetObject().IsActive()) view.Refresh();
        });
    }
    static float Height(const engine::Component& cell) { return cell.GetObject().place.Size().y; }
    // Takes a cell from the list's pool, and calls `fill` with it.
    template <class Cell, class Fill>
    static Cell* Take(engine::RecyclingList& list, const engine::Ref<Cell>& cellTemplate, Fill fill) {
        auto* cell = static_cast<Cell*>(list.TakeCell(*cellTemplate));
        if (cell) fill(*cell);
        return cell;
    }
};

}  // namespace game
