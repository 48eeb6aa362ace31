#pragma once

#include <functional>
#include <vector>

#include "engine/objects/Object.h"
#include "game/board/ZibuPuzzleController.h"

namespace game {

// Shows the board if the battle's scene has a ZibuPuzzleController. Without one, each animation is over at
// once, and its callbacks are called in the same order.
class BoardView {
public:
    using Done = std::function<void()>;

    void Use(ZibuPuzzleController* view) { view_ = view; }
    ZibuPuzzleController* View() const { return view_; }
    explicit operator bool() const { return view_ != nullptr; }

    void Open(const PieceColumns& columns, Done done) {
        view_ ? view_->InitializeSetup(columns, std::move(done)) : done();
    }
    void Sync(const PieceColumns& columns) {
        if (view_) view_->SyncAllPuzzlePieces(columns);
    }
    engine::Vec2 PlaceOf(Int2 cell) const { return view_ ? view_->GetPiecePosition(cell) : engine::Vec2{}; }
    Int2 CellAt(engine::Vec2 screen) const {
        return view_ ? view_->GetTouchPieceCoordinate(screen) : Int2::Empty;
    }

    // `onErased` is called for each piece, `done` after the last one.
    void Erase(const ErasedPieceInfo& info, const ZibuPuzzleController::OnErased& onErased, Done done) {
        if (view_) return view_->PieceEraseAnimation(info, onErased, std::move(done));
        for (const ErasedPiece& piece : info.FromTheTop())
            onErased(piece.Coordinate, CoordToIndex(piece.Coordinate), piece.ErasedType);
        done();
    }
    void Drop(const std::vector<DropPieceInfo>& drops, Done done) {
        view_ ? view_->PieceDropAnimation(drops, std::move(done)) : done();
    }
    void Shuffle(const std::vector<int32_t>& shuffled, Done done) {
        view_ ? view_->ExchangeShuffledPieces(shuffled, std::move(done)) : done();
    }

private:
    ZibuPuzzleController* view_ = nullptr;
};

}  // namespace game
