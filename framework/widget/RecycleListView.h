#pragma once

#include <iterator>
#include <string>
#include <vector>

#include "engine/controls/RecyclingList.h"
#include "engine/objects/Fields.h"

namespace game {

// The base of the screens' long lists. Subclasses answer how many cells there are, how large each is, and
// fill one.
class RecycleListView : public engine::Component, public engine::ListSource {
public:
    // Shows everything afresh. Nothing happens while nobody is logged in.
    void Refresh();
    bool IsReady() const { return _isReady; }  // it has been refreshed since the login

    virtual void OnStart() {}
    virtual void OnRefresh();
    int GetNumberOfCells(engine::RecyclingList&) override { return 0; }
    float GetCellViewSize(engine::RecyclingList&, int /*dataIndex*/) override { return 0; }
    engine::ListCell* GetCellView(engine::RecyclingList&, int /*dataIndex*/, int /*cellIndex*/) override {
        return nullptr;
    }
    virtual void CellViewInstantiated(engine::RecyclingList&, engine::ListCell&) {}

    void Start() override;

protected:
    engine::Field<engine::RecyclingList> _scroller{this, "_scroller"};
    engine::Field<engine::ListCell> _baseCellView{this, "_baseCellView", engine::Optional};

private:
    bool _isReady = false;
};

// An icon of a cell that shows several entries side by side.
class ISetIsVisible {
public:
    virtual ~ISetIsVisible() = default;
    virtual void SetIsVisible(bool isVisible) = 0;
};

class RecycleScrollerExtension {
public:
    static constexpr float ListAnimInterval = 0.04f;  // seconds from one cell to the next that slides in

    // Reloads a list without showing it half built; its cells may slide in one after the other.
    static void RefreshList(engine::RecyclingList& list, bool isUseAnimation = false, float scrollRate = 0);
};

class RecycleScrollerCellViewExtension {
public:
    // Gives each icon of a cell its entry, and hides those that have none.
    template <class Entries, class Icons, class SetUp>
    static void RefreshMultiCell(const engine::ListCell& cell, const Entries& entries, Icons& icons,
                                 SetUp setup) {
        const int count = static_cast<int>(std::ranges::distance(icons)), first = cell.DataIndex() * count;
        for (int i = 0; i < count; ++i) {
            const bool isVisible = first + i < static_cast<int>(entries.size());
            icons[i]->SetIsVisible(isVisible);
            if (isVisible) setup(entries[first + i], icons[i]);
        }
    }
    // Hides the cell until its animation begins.
    static void PlayCellAnimation(engine::ListCell& cell, const std::string& name, float delay = 0);
};

}  // namespace game
