#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/ScrollView.h"

namespace engine {

class RecyclingList;

// A cell of a list. Its template names the kind, so that a list can mix several: cellIdentifier="header".
class ListCell : public Component {
public:
    const std::string& CellIdentifier() const { return identifier_; }
    void SetCellIdentifier(std::string identifier) { identifier_ = std::move(identifier); }

    int DataIndex() const { return dataIndex_; }  // -1 while it isn't shown
    int CellIndex() const {
        return cellIndex_;
    }  // the same but in a looping list, where an entry can come twice

    // Shows its entry afresh. Called by RefreshActiveCellViews, and by whoever fills the cell.
    virtual void RefreshCellView() {}

private:
    friend class RecyclingList;
    std::string identifier_;
    int dataIndex_ = -1, cellIndex_ = -1;
};

// What a list shows.
class ListSource {
public:
    virtual ~ListSource() = default;
    virtual int GetNumberOfCells(RecyclingList& list) = 0;
    // Height in a vertical list, width in a horizontal one.
    virtual float GetCellViewSize(RecyclingList& list, int dataIndex) = 0;
    // Takes a cell with list.TakeCell(template) and fills it.
    virtual ListCell* GetCellView(RecyclingList& list, int dataIndex, int cellIndex) = 0;
};

// A list of any length that costs only the cells in view: those that leave it are filled anew for the entries
// that come. It scrolls along the axis that is switched on (vertical, if both are).
//
//     <RecyclingList name="_scroller" anchor="stretch" horizontal="false" spacing="8" padding="12 12">
//
// Further attributes: padding (before the first and after the last entry), loop, snap (comes to rest with an
// entry in its middle).
class RecyclingList : public ScrollView {
public:
    RecyclingList();
    ~RecyclingList() override;

    // Once for every new cell, before it is filled for the first time.
    Event<RecyclingList&, ListCell&> onCellCreated;
    Event<int> onSnapped;  // with the entry in the middle

    // The list reloads by itself on the next frame. The source must live as long as it is set.
    void SetSource(ListSource* source);
    template <class T>
    void SetSource(T* source) requires std::is_base_of_v<Component, T> {
        SetSource(source, source);
    }

    // Asks for everything anew, and puts the list at a place: 0 with the first entry at the beginning, 1 with
    // the last one at the end. Before the list has started or has a source, this is remembered.
    void ReloadData(float place = 0);
    // The same, at the place where it is.
    void ReloadInPlace();
    void RefreshActiveCellViews();
    void ClearAll();  // also destroys the cells that are kept for later

    // An unused cell of this kind, or a new one, active and last among the content's children.
    ListCell* TakeCell(ListCell& cellTemplate);

    float Place() const;         // as for ReloadData
    int StartDataIndex() const;  // of the first and the last entry in view; -1 when there is none
    int EndDataIndex() const;
    ListCell* CellAt(int dataIndex) const;  // none when it isn't in view
    const std::vector<ListCell*>& ActiveCells() const { return active_; }
    int Count() const { return count_; }

    // In units from the beginning: how far the list is scrolled, where an entry begins, what is in view.
    float ScrollPosition() const;
    void SetScrollPosition(float position);
    float PositionOf(int dataIndex) const;
    float VisibleSize() const;
    float ContentSize() const;

    // Brings an entry to a part of the view: 0 its beginning to the beginning, 0.5 its middle to the middle.
    // A looping list takes the shorter way.
    void JumpToDataIndex(int dataIndex, float part = 0, float seconds = 0, std::function<void()> onDone = {});

    void SetSpacing(float spacing);
    void SetPadding(Vec2 startAndEnd);
    void SetLoop(bool loop);
    void SetSnap(bool snap);

    void Start() override;
    void LateUpdate() override;
    void OnBeginDrag(const PointerEvent&) override;
    void OnEndDrag(const PointerEvent&) override;

protected:
    void OnMoved() override;

private:
    void SetSource(ListSource* source, Component* owner);
    bool started_ = false;
    int count_ = 0;
    std::vector<ListCell*> active_;
};

}  // namespace engine
