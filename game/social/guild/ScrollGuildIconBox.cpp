/*
 * Drives a ring of icons around one selected index, which the arrows, the snapping of the list and
 * SetCurrentId all write. Awake loads the icons and has to run before SetCurrentId can find an id.
 * Step and SetCurrentId only store the index and raise isToMove_; LateUpdate does the scrolling
 * once the list has cells, then shades the icons.
 */
#include "game/social/guild/ScrollGuildIconBox.h"

#include <algorithm>
#include <cmath>

#include "framework/widget/ButtonExtension.h"
#include "game/assets/AssetManager.h"

namespace game {

void GuildIconCell::SetIcon(const std::string& name) {
    load_.Stop();  // an earlier icon may still be loading
    auto* image = GetObject().Get<engine::Image>();
    // Cells are reused, so the previous icon is cleared rather than left on show until the new one
    // has loaded.
    image->SetSprite(nullptr);
    if (AssetManager* assets = AssetManager::Instance())
        load_ = assets->AsyncLoadGuildIcon(
            name, Guard([image](engine::SpriteRef icon) { image->SetSprite(icon); }));
}

void ScrollGuildIconBox::Awake() {
    icons_ = PlayerMstDataManager::Instance()->GetGuildAvatarList(Type);
    SetRows(*_baseCell, [this](GuildIconCell& cell, int index) { cell.SetIcon(icons_[index]->IconName); });
    _scroller->onSnapped.Add(*this, [this](int dataIndex) {
        // Step has already stored its index, so a snap that ends on the same one isn't reported a
        // second time.
        if (std::exchange(Index, dataIndex) != dataIndex) OnChanged();
    });
    BindDelayedTap(*_btnArrowL, UiSound::Play_ui_select_c, [this] { Step(-1); });
    BindDelayedTap(*_btnArrowR, UiSound::Play_ui_select_d, [this] { Step(1); });
    _scroller->SetSource(this);
}

int32_t ScrollGuildIconBox::SelectedId() const {
    return icons_.empty() ? 0 : icons_[static_cast<size_t>(Index)]->Id;
}

void ScrollGuildIconBox::SetCurrentId(int32_t id) {
    const auto found = std::ranges::find(icons_, id, &GuildAvatarMstData::Id);
    Index = found == icons_.end() ? 0 : static_cast<int>(found - icons_.begin());
    isToMove_ = true;
}

void ScrollGuildIconBox::Step(int by) {
    const int count = static_cast<int>(icons_.size());
    if (count == 0) return;
    // Adding count keeps the left side of % from being negative. With 5 icons, a step back from 0
    // gives (0 - 1 + 5) % 5 = 4, the last one, and a step on from 4 gives 10 % 5 = 0.
    Index = (Index + by + count) % count;
    isToMove_ = true;
    OnChanged();
}

// The list has its cells only some frames after it was first shown.
void ScrollGuildIconBox::LateUpdate() {
    if (_scroller->Count() == 0) return;
    if (std::exchange(isToMove_, false)) _scroller->JumpToDataIndex(Index, 0.5f);
    ShowDepth();
}

// Icons get smaller and fainter with their distance from the middle.
void ScrollGuildIconBox::ShowDepth() {
    // The distance from the scroll position to a centred cell: a visible size of 500 and a cell of
    // 100 give 200.
    const float half = (_scroller->VisibleSize() - _baseCell->GetObject().place.Size().x) / 2;
    for (const auto& cell : _scroller->ActiveCells()) {
        const float away = _scroller->PositionOf(cell->DataIndex()) - _scroller->ScrollPosition() - half;
        // This is 1 in the middle and 0 at a distance of half. In between, at 0.5, the alpha is
        // 0.75 and the scale 0.9.
        const float nearness = 1 - std::abs(away) / half;
        cell->GetObject().Get<engine::Image>()->SetAlpha(0.5f + 0.5f * nearness);
        cell->GetObject().place.SetScale(0.8f + 0.2f * nearness);
    }
}

}  // namespace game
