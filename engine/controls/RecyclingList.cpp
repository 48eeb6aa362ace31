/*
 * Shows a list of any length with a few cells: it knows where each entry starts along the scroll
 * axis and gives cells to the entries around the view. Reload asks the source for count and sizes,
 * rebuilds starts_ and sets the position. ShowCells turns that position into a range of cell
 * indices, recycles cells outside it and has Fill ask the source for missing ones. LateUpdate
 * carries out waiting reloads, glides and snaps. Reloads requested while ShowCells works must
 * wait, as they would change active_ under it.
 */
#include "engine/controls/RecyclingList.h"

#include <algorithm>
#include <cmath>
#include <typeinfo>

#include "engine/assets/Layout.h"
#include "engine/base/Clock.h"

namespace engine {
namespace {

constexpr float SnapSpeed = 300;  // units a second; a slower list snaps to a cell
constexpr float SnapSeconds = 0.2f;

// The operator % keeps the sign of the dividend: -1 % 5 is -1, and adding 5 before the second %
// gives 4.
int Modulo(int value, int count) { return ((value % count) + count) % count; }

// Sets a flag until the end of the scope, also when a source throws.
struct While {
    explicit While(bool& flag) : flag(flag) { flag = true; }
    ~While() { flag = false; }
    bool& flag;
};

}  // namespace

// --- What it shows ---------------------------------------------------------------------------------------

void RecyclingList::SetSource(ListSource* source) {
    source_ = source;
    Component* owner = dynamic_cast<Component*>(source);
    sourceOwner_ = owner;
    // Tells a source that was never a component from one whose component is gone; for the latter,
    // Source() gives null.
    sourceIsOwned_ = owner != nullptr;
    if (!pending_) pending_ = 0.f;
}

void RecyclingList::ReloadData(float place) {
    if (started_ && !showing_ && Source() && GetObject().IsActive()) {
        Reload(place);
    } else {
        pending_ = place;
    }
}

void RecyclingList::ReloadInPlace() {
    if (started_ && !showing_ && Source() && GetObject().IsActive()) {
        Reload({});
    } else if (!pending_) {
        pending_ = PlaceInList();
    }
}

void RecyclingList::Reload(std::optional<float> place) {
    pending_.reset();
    glide_.reset();
    toSnap_ = false;
    const float before = ScrollPosition();
    for (const auto& cell : active_) Recycle(cell);
    active_.clear();
    inView_ = 0;

    ListSource& source = *Source();
    const int count = std::max(0, source.GetNumberOfCells(*this));
    // With padding 12 and 12, spacing 8 and sizes 100 and 50, starts_ becomes 12, 120, 178. The
    // extra last value yields the last entry's size and the period of a loop (166). Without a
    // loop, the content is 178 - 8 + 12 = 182 long.
    starts_.assign(1, padding_.x);
    starts_.reserve(count + 1);
    for (int i = 0; i < count; ++i)
        starts_.push_back(starts_.back() + source.GetCellViewSize(*this, i) + spacing_);
    size_ = loop_ ? Period() : starts_.back() - (count > 0 ? spacing_ : 0) + padding_.y;
    if (loop_) SetEdges(Edges::Free);
    if (Axis() == 1) {
        Content()->place.SetHeight(size_);
    } else {
        Content()->place.SetWidth(size_);
    }

    const float room = loop_ ? Period() : std::max(0.f, size_ - VisibleSize());
    const float wanted = place ? *place * room : before;
    SetScrollPosition(loop_ ? wanted : std::clamp(wanted, 0.f, room));
    ShowCells();
}

void RecyclingList::RefreshActiveCellViews() {
    const auto cells = active_;  // a cell may reload the list
    // A reload during this loop gives recycled cells the index -1, which leaves them out unless
    // they were taken again.
    for (const auto& cell : cells)
        if (cell && cell->DataIndex() >= 0) cell->RefreshCellView();
}

void RecyclingList::ClearAll() {
    for (auto* cells : {&active_, &spare_}) {
        for (const auto& cell : *cells)
            if (cell) cell->GetObject().Destroy();
        cells->clear();
    }
    starts_.assign(1, 0);
    size_ = 0;
    inView_ = 0;
}

// --- Cells -----------------------------------------------------------------------------------------------

ListCell* RecyclingList::TakeCell(ListCell& cellTemplate) {
    // The cell must also have the template's class: the source relies on that, and templates may lack
    // identifiers.
    const auto spare = std::find_if(spare_.rbegin(), spare_.rend(), [&](const auto& cell) {
        return cell && cell->CellIdentifier() == cellTemplate.CellIdentifier() &&
               typeid(*cell) == typeid(cellTemplate);
    });
    if (spare != spare_.rend()) {
        ListCell* cell = spare->Get();
        spare_.erase(std::next(spare).base());
        Number(*cell);
        cell->GetObject().SetActive(true);
        return cell;
    }
    Object* object = Layout::Clone(cellTemplate.GetObject(), Content());
    ListCell* cell = object ? object->Get<ListCell>() : nullptr;
    if (!cell) return nullptr;
    cell->SetCellIdentifier(cellTemplate.CellIdentifier());
    // The index is set before the event and the activation, so that code run by either can read it
    // already.
    Number(*cell);
    onCellCreated(*this, *cell);
    object->SetActive(true);
    return cell;
}

void RecyclingList::Number(ListCell& cell) const { cell.dataIndex_ = filling_ ? DataIndexOf(*filling_) : -1; }

// The cell isn't switched off here: Fill may take it for another entry at once, and ShowCells
// switches off those still in spare_ at its end.
void RecyclingList::Recycle(const Ref<ListCell>& cell) {
    if (!cell) return;
    cell->dataIndex_ = -1;
    spare_.push_back(cell);
}

void RecyclingList::Fill(int cellIndex, bool atEnd) {
    filling_ = cellIndex;
    ListCell* cell = Source()->GetCellView(*this, DataIndexOf(cellIndex), cellIndex);
    if (cell) {
        Number(*cell);  // also a cell that the source didn't get from TakeCell
        const float start = StartOf(cellIndex), size = StartOf(cellIndex + 1) - start - spacing_;
        Place& place = cell->GetObject().place;
        Vec2 min = place.AnchorMin(), max = place.AnchorMax();
        if (Axis() == 1) {
            min.y = max.y = 1;
            place.SetAnchors(min, max);
            place.SetHeight(size);
            // The pivot lies size * (1 - pivot.y) below the cell's top edge, and y grows upwards:
            // start 120, size 50 and pivot 0.5 give -145.
            place.SetY(-start - size * (1 - place.Pivot().y));
        } else {
            min.x = max.x = 0;
            place.SetAnchors(min, max);
            place.SetWidth(size);
            place.SetX(start + size * place.Pivot().x);
        }
    }
    filling_.reset();
    // A null from the source is stored too: place i in active_ must stand for the cell index
    // firstActive_ + i, or the cells after it would be counted wrongly.
    active_.insert(atEnd ? active_.end() : active_.begin(), cell);
    if (!atEnd) --firstActive_;
}

void RecyclingList::ShowCells() {
    if (showing_ || !Source()) return;
    if (Count() == 0 || (loop_ && Period() <= 0)) {
        inView_ = 0;
    } else {
        const float from = ScrollPosition(), to = from + VisibleSize();
        firstInView_ = CellIndexAt(from);
        // An entry that starts exactly at the far edge isn't in view. With starts 0, 100, 200 and
        // a view from 0 to 200, last goes from 2 to 1, and two entries are in view.
        int last = CellIndexAt(to);
        while (last > firstInView_ && StartOf(last) >= to) --last;
        inView_ = last - firstInView_ + 1;
    }

    // At either end, one cell that has just left the view stays active: while the list moves, it is soon
    // needed for another entry.
    const While showing(showing_);
    const int end = firstInView_ + inView_;
    const auto endActive = [&] { return firstActive_ + static_cast<int>(active_.size()); };
    // Cells are kept outside the view only while no entry in view lacks one. With cells 2 to 6
    // active and 3 to 6 in view, cell 2 stays. When 4 to 7 come into view, 7 is missing, so 2 and
    // 3 are recycled before Fill asks for 7 and can be used for it.
    const bool isWhole = !active_.empty() && firstActive_ <= firstInView_ && endActive() >= end;
    const int kept = isWhole && inView_ > 0 ? 1 : 0;
    while (!active_.empty() && firstActive_ < firstInView_ - kept) {
        Recycle(active_.front());
        active_.erase(active_.begin());
        ++firstActive_;
    }
    while (!active_.empty() && endActive() > end + kept) {
        Recycle(active_.back());
        active_.pop_back();
    }
    if (active_.empty()) firstActive_ = firstInView_;
    while (firstActive_ > firstInView_) Fill(firstActive_ - 1, false);
    while (endActive() < end) Fill(endActive(), true);
    for (const auto& cell : spare_)
        if (cell) cell->GetObject().SetActive(false);
    shownSize_ = VisibleSize();
}

// Finds the last entry that starts at or before the position, so the gap after an entry belongs to
// it. A loop first takes off whole turns: with starts 12, 120, 178 and position -20, round is -1,
// the position becomes 146, the index 1 and the result -1 * 2 + 1 = -1. There must be at least one
// entry, or the clamp's upper limit would be -1.
int RecyclingList::CellIndexAt(float position) const {
    int round = 0;
    if (loop_) {
        round = static_cast<int>(std::floor((position - starts_.front()) / Period()));
        position -= static_cast<float>(round) * Period();
    }
    const auto next = std::upper_bound(starts_.begin(), starts_.end(), position);
    const int index = std::clamp(static_cast<int>(next - starts_.begin()) - 1, 0, Count() - 1);
    return round * Count() + index;
}

float RecyclingList::StartOf(int cellIndex) const {
    if (!loop_) return starts_[cellIndex];
    const int index = Modulo(cellIndex, Count());
    // The division leaves no remainder, as index was taken off: of 2 entries, cell -1 has index 1,
    // so one whole period is subtracted.
    return starts_[index] + static_cast<float>((cellIndex - index) / Count()) * Period();
}

int RecyclingList::DataIndexOf(int cellIndex) const { return loop_ ? Modulo(cellIndex, Count()) : cellIndex; }

ListCell* RecyclingList::CellAt(int dataIndex) const {
    for (const auto& cell : active_)
        if (cell && cell->DataIndex() == dataIndex) return cell.Get();
    return nullptr;
}

int RecyclingList::StartDataIndex() const { return inView_ > 0 ? DataIndexOf(firstInView_) : -1; }
int RecyclingList::EndDataIndex() const { return inView_ > 0 ? DataIndexOf(firstInView_ + inView_ - 1) : -1; }

// --- Position --------------------------------------------------------------------------------------------

float RecyclingList::PlaceInList() const {
    const float room = loop_ ? Period() : std::max(0.f, size_ - VisibleSize());
    if (room <= 0) return 0;
    const float place = ScrollPosition() / room;
    return loop_ ? place - std::floor(place) : place;
}

void RecyclingList::SetScrollPosition(float position) {
    const Vec2 offset = Offset();
    Put(Axis() == 1 ? Vec2{offset.x, position} : Vec2{position, offset.y});
}

float RecyclingList::PositionOf(int dataIndex) const {
    if (Count() == 0) return 0;
    dataIndex = std::clamp(dataIndex, 0, Count() - 1);
    const float start = starts_[dataIndex];
    if (!loop_ || Period() <= 0) return start;
    const float size = starts_[dataIndex + 1] - spacing_ - start;
    const float middle = ScrollPosition() + (VisibleSize() - size) / 2;
    return start + std::round((middle - start) / Period()) * Period();
}

void RecyclingList::JumpToDataIndex(int dataIndex, float part, float seconds, std::function<void()> onDone) {
    if (Count() == 0) return;
    dataIndex = std::clamp(dataIndex, 0, Count() - 1);
    const float size = starts_[dataIndex + 1] - spacing_ - starts_[dataIndex];
    // With a view of 400, an entry of 100 and part 0.5, the entry begins 150 after the view's
    // beginning.
    const float ahead = (VisibleSize() - size) * part, now = ScrollPosition();
    float target = starts_[dataIndex] - ahead;
    if (loop_) {
        target += std::round((now - target) / Period()) * Period();
    } else {
        target = std::clamp(target, 0.f, std::max(0.f, size_ - VisibleSize()));
    }
    glide_.reset();
    toSnap_ = false;
    if (seconds > 0) {
        Stop();
        glide_ = {now, target, 0, seconds, std::move(onDone)};
        return;
    }
    SetScrollPosition(target);
    if (onDone) onDone();
}

void RecyclingList::Snap() {
    toSnap_ = false;
    if (Count() == 0) return;
    const int index = DataIndexOf(CellIndexAt(ScrollPosition() + VisibleSize() / 2));
    JumpToDataIndex(index, 0.5f, SnapSeconds, [this, index] { onSnapped(index); });
}

// --- The frame -------------------------------------------------------------------------------------------

void RecyclingList::Awake() {
    if (!Content()) SetContent(&Object::Make("Content", &Viewport()));
    Place& place = Content()->place;
    if (Axis() == 1) {
        place.SetAnchors({0, 1}, {1, 1});
        // With the pivot at the top, a new height extends the content downwards and its beginning
        // stays put.
        place.SetPivot({0.5f, 1});
    } else {
        place.SetAnchors({0, 0}, {0, 1});
        place.SetPivot({0, 0.5f});
    }
    place.SetSizeDelta({});
    place.SetPosition({});
    ScrollView::Awake();
}

void RecyclingList::LateUpdate() {
    if (pending_ && Source()) Reload(*pending_);
    if (glide_) {
        glide_->time += Clock::UnscaledDelta();
        // The value runs from 1 to 0, and its cube slows the glide towards the end: after half the
        // time, 1 - 0.125 = 0.875 of the way is done.
        const float left = 1 - std::min(1.f, glide_->time / glide_->seconds);
        SetScrollPosition(Lerp(glide_->from, glide_->to, 1 - left * left * left));
        if (left <= 0) {
            // Moved out before the reset, as the callback may start the next glide, which a later
            // reset would drop.
            const auto onDone = std::move(glide_->onDone);
            glide_.reset();
            if (onDone) onDone();
        }
    }
    ScrollView::LateUpdate();
    if (VisibleSize() != shownSize_) ShowCells();
    const bool isSlow = std::abs(Along(Velocity(), Axis())) < SnapSpeed;
    // Snap clears toSnap_, so one drag or turn of the wheel leads to one snap at most.
    if (snap_ && toSnap_ && !IsDragging() && !glide_ && isSlow) Snap();
}

void RecyclingList::OnBeginDrag(const PointerEvent& event) {
    glide_.reset();
    ScrollView::OnBeginDrag(event);
}

void RecyclingList::OnEndDrag(const PointerEvent& event) {
    ScrollView::OnEndDrag(event);
    toSnap_ = true;
}

bool RecyclingList::OnWheel(float steps) {
    glide_.reset();
    toSnap_ = ScrollView::OnWheel(steps);
    return toSnap_;
}

}  // namespace engine
