#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "engine/controls/ScrollView.h"

namespace engine {

class RecyclingList;

// A cell of a list. Its template names the kind, so that a list can mix several: cellIdentifier="header".
class ListCell : public Component {
public:
    const std::string& CellIdentifier() const { return identifier_; }
    void SetCellIdentifier(std::string identifier) { identifier_ = std::move(identifier); }

    int DataIndex() const { return dataIndex_; }  // -1 while it isn't shown

    // Shows its entry afresh. Called by RefreshActiveCellViews, and by the source when it fills the cell.
    virtual void RefreshCellView() {}

private:
    friend class RecyclingList;
    std::string identifier_;
    int dataIndex_ = -1;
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

protected:
    // How many rows it takes, where each shows several entries side by side.
    static int RowsFor(size_t entries, size_t perRow) {
        return perRow > 0 ? static_cast<int>((entries + perRow - 1) / perRow) : 0;
    }
};

// A list of any length that costs only the cells in view: those that leave it are filled anew for the entries
// that come. It scrolls along the axis that is switched on (vertical, if both are). Across that axis a cell
// stands as its template does.
//
//     <RecyclingList name="_scroller" anchor="stretch" horizontal="false" spacing="8" padding="12 12">
//
// Further attributes: padding (before the first and after the last entry), loop (the first entry follows the
// last one), snap (comes to rest with an entry in its middle).
class RecyclingList : public ScrollView {
public:
    // Once for every new cell, before it is filled for the first time.
    Event<RecyclingList&, ListCell&> onCellCreated;
    Event<int> onSnapped;  // with the entry in the middle

    // The list reloads by itself later in the frame. A source that is no component must live until another
    // one is set.
    void SetSource(ListSource* source);

    // Gets everything from the source anew, and puts the list at a place: 0 with the first entry at the
    // beginning, 1 with the last one at the end. Before the list has started or has a source, this is
    // remembered.
    void ReloadData(float place = 0);
    void ReloadInPlace();  // the same, scrolled as far as it is
    void RefreshActiveCellViews();
    void ClearAll();  // also destroys the cells that are kept for later

    // For the source: an unused cell of this kind or a new one, active and below the content. Its
    // DataIndex is set already.
    ListCell* TakeCell(ListCell& cellTemplate);

    float PlaceInList() const;   // as for ReloadData
    int StartDataIndex() const;  // of the first and the last entry in view; -1 when there is none
    int EndDataIndex() const;
    ListCell* CellAt(int dataIndex) const;  // none when it isn't in view
    // In their order; perhaps with one just outside of the view at either end.
    const std::vector<Ref<ListCell>>& ActiveCells() const { return active_; }
    int Count() const { return static_cast<int>(starts_.size()) - 1; }

    // In units from the beginning: how far the list is scrolled, where an entry begins (in a looping list,
    // where it does nearest to the view), what is in view.
    float ScrollPosition() const { return Along(Offset(), Axis()); }
    void SetScrollPosition(float position);
    float PositionOf(int dataIndex) const;
    float VisibleSize() const { return Along(ViewSize(), Axis()); }
    float ContentSize() const { return size_; }

    // Brings an entry to a part of the view: 0 its beginning to the beginning, 0.5 its middle to the middle.
    // A looping list takes the shorter way.
    void JumpToDataIndex(int dataIndex, float part = 0, float seconds = 0, std::function<void()> onDone = {});

    void SetSpacing(float spacing) { spacing_ = spacing; }
    void SetPadding(Vec2 startAndEnd) { padding_ = startAndEnd; }
    void SetLoop(bool loop) { loop_ = loop; }
    void SetSnap(bool snap) { snap_ = snap; }

    void Awake() override;
    void Start() override { started_ = true; }
    void LateUpdate() override;
    void OnBeginDrag(const PointerEvent&) override;
    void OnEndDrag(const PointerEvent&) override;
    bool OnWheel(float steps) override;

protected:
    void OnMoved() override { ShowCells(); }

private:
    struct Glide {
        float from, to, time, seconds;
        std::function<void()> onDone;
    };

    int Axis() const { return IsVertical() ? 1 : 0; }
    ListSource* Source() const { return sourceIsOwned_ && !sourceOwner_ ? nullptr : source_; }
    void Reload(std::optional<float> place);
    void ShowCells();
    void Fill(int cellIndex, bool atEnd);
    void Recycle(const Ref<ListCell>& cell);
    void Number(ListCell& cell) const;  // sets its DataIndex
    void Snap();

    // In a looping list cells are counted on without end: after the last entry's comes the first one's again.
    int CellIndexAt(float position) const;
    float StartOf(int cellIndex) const;
    int DataIndexOf(int cellIndex) const;
    float Period() const { return starts_.back() - starts_.front(); }

    ListSource* source_ = nullptr;
    Ref<Component> sourceOwner_;
    bool sourceIsOwned_ = false;
    std::vector<float> starts_{0};  // of each entry, and where one more would begin
    float size_ = 0, spacing_ = 0;
    Vec2 padding_;
    bool loop_ = false, snap_ = false;

    std::vector<Ref<ListCell>> active_, spare_;
    std::optional<int> filling_;        // the cell index that a source is asked for
    int firstActive_ = 0;               // the cell index of active_'s first
    int firstInView_ = 0, inView_ = 0;  // the first cell index in view, and how many are
    float shownSize_ = -1;
    std::optional<Glide> glide_;
    std::optional<float> pending_;
    bool started_ = false, showing_ = false, toSnap_ = false;
};

// A source whose cells are all alike: copies of one template, and as long as that is. A subclass tells how
// many there are, and gives the template and what fills a copy before the list needs them:
//
//     class Friends : public Component, public Rows<FriendRow> {
//         void Awake() override {
//             SetRows(*_row, [this](FriendRow& row, int index) { row.Show(friends_[index]); });
//             _list->SetSource(this);
//         }
//
// `Source` may be a class that is a ListSource already: its functions are overridden.
template <class Cell, class Source = ListSource>
class Rows : public Source {
public:
    float GetCellViewSize(RecyclingList& list, int /*dataIndex*/) override {
        const Vec2 size = template_->GetObject().place.Size();
        return list.IsVertical() ? size.y : size.x;
    }
    ListCell* GetCellView(RecyclingList& list, int dataIndex, int /*cellIndex*/) override {
        Cell* cell = static_cast<Cell*>(list.TakeCell(*template_));
        if (cell) fill_(*cell, dataIndex);
        return cell;
    }

protected:
    void SetRows(ListCell& cellTemplate, std::function<void(Cell& cell, int dataIndex)> fill) {
        template_ = cellTemplate;
        fill_ = std::move(fill);
    }

private:
    Ref<ListCell> template_;
    std::function<void(Cell&, int)> fill_;
};

}  // namespace engine
