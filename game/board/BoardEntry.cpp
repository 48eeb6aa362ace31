/*
 * Creates a sprite for each piece, plays all their entrances side by side, and then builds the
 * frames, links and move spot around them. These surroundings do not exist until the entrance is
 * over, so code that needs them has to wait for InitializeSetup's onComplete.
 */
#include "game/board/ZibuPuzzleController.h"

#include "engine/assets/Layout.h"
#include "engine/base/Format.h"
#include "game/board/ZibuCache.h"

using engine::Color;
using engine::Ease;
using engine::Object;
using engine::Sequence;
using engine::SpriteRef;
using engine::SpriteRenderer;
using engine::Tweens;
using engine::Vec2;

// How the board comes in at the start of a battle.
namespace game {

void ZibuPuzzleController::InitializeSetup(const PieceColumns& columns, Done onComplete) {
    const auto layout = engine::Layout::Load(_puzzlePiecePrefab.Get());
    Sequence entry(*this);
    for (const auto& column : columns)
        for (const PieceHex* piece : column) {
            PuzzleSprite& cell = *layout->Instantiate(_pieceContainer.Get())->Get<PuzzleSprite>();
            // The slot follows from the piece's own index, which the other animations use to find
            // this sprite again.
            _puzzleSprites[piece->Index()] = &cell;
            entry.Insert(0, EnterCell(cell, *piece));
        }
    // columns is captured by reference and read only when the entrance has ended, so it must live
    // at least that long.
    entry.AppendInterval(0.5f).AppendCallback([this, &columns, onComplete = std::move(onComplete)] {
        SetPuzzlePieces(columns);
        if (onComplete) onComplete();
    });
}

// A piece pops up, flips over in its colour, and then shows its own picture.
Sequence ZibuPuzzleController::EnterCell(PuzzleSprite& cell, const PieceHex& piece) {
    Object& object = cell.GetObject();
    SpriteRenderer& picture = *cell.MainSprite;
    object.place.SetPosition(GetPiecePosition(piece.Coordinate));
    object.place.SetScale(0);
    cell.SetUp(_sprites);
    const SpriteRef own = _sprites.GetPieceSprite(piece.Type, piece.SpecialType);
    picture.SetSprite(own);
    picture.SetColor(piece.State == PieceHex::PieceState::Fixed ? Color::Black() : Color::White());

    // An attribute without an entry in ATTR_COLORS flips over in white.
    const auto known = Constants::ATTR_COLORS.find(piece.Type);
    const Color color = known == Constants::ATTR_COLORS.end() ? Color::White() : known->second;
    const float full = _spriteScale, big = full * 1.2f;
    const auto show = [&object, &picture](SpriteRef sprite, Color tint, Vec2 scale) {
        picture.SetSprite(std::move(sprite));
        picture.SetColor(tint);
        object.place.SetScale(scale);
    };

    Sequence steps(cell);
    // Each row starts 0.1 after the one before, so the entrance runs as a wave from row 0. The
    // steps after the wait take 0.46, so a piece in row 3 is done at 0.76.
    steps.AppendInterval(0.1f * piece.Coordinate.Y);
    steps.Append(Tweens::Scale(object, big, 0.1f).SetEase(Ease::OutSine));
    steps.Append(Tweens::Scale(object, full, 0.03f).SetEase(Ease::InSine));
    // The four rounds show the pictures 0, 1, 2 and 0 again, each for 0.05.
    for (int32_t i = 0; i < 4; ++i) {
        const Vec2 scale{i == 3 ? -full : full, full};  // the last picture is mirrored
        // Captures by value, as the callbacks run long after the locals of this call are gone.
        // Only the sprite objects behind show are held by reference.
        steps.AppendCallback([=, this] { show(_sprites.Enter[i % 3], color, scale); });
        steps.AppendInterval(0.05f);
    }
    steps.AppendCallback([=] { show(own, Color::White(), {full, full}); });
    steps.Append(Tweens::Scale(object, big, 0.03f));
    steps.Append(Tweens::Scale(object, full, 0.1f));
    return steps;
}

// Makes the sprites around the pieces: their frames, and all that a path shows.
void ZibuPuzzleController::SetPuzzlePieces(const PieceColumns& columns) {
    for (int32_t i = 0; i < BoardCells; ++i) {
        const Int2 cell = ZibuCache::GetCoordByIndex(i);
        const Vec2 position = GetPiecePosition(cell);
        _puzzleGrids[i] =
            MakeSprite(engine::Format("PieceFrame{0:00}", i), *_pieceContainer, position,
                       Constants::PUZZLE_FRAME_ORDER, _sprites.GetGridSprite(columns[cell.X][cell.Y]->Type));
        _puzzleConnectBg[i] = MakeSprite(engine::Format("ConnectBg{0}", i), *_lineContainer, position,
                                         Constants::PUZZLE_FRAME_ORDER + 1, _sprites.ConnectBg);
        // The backgrounds, lines and move spot are made once and hidden, so that showing a path
        // only has to switch them on.
        _puzzleConnectBg[i]->GetObject().SetActive(false);
    }
    for (int32_t i = 0; i < BoardCells; ++i) {
        const Int2 cell = ZibuCache::GetCoordByIndex(i);
        // Half of the six directions are enough, since each link is met from one of its two cells.
        for (const int32_t direction : {0, 1, 2}) {
            const int32_t neighbour = ZibuCache::NeighbourIndex(cell)[direction];
            if (neighbour < 0) continue;
            const Vec2 middle =
                (GetPiecePosition(cell) + GetPiecePosition(ZibuCache::GetCoordByIndex(neighbour))) / 2;
            const Renderer line =
                MakeSprite(engine::Format("ConnectLine({0:00}, {1})", i, direction), *_lineContainer, middle,
                           Constants::PUZZLE_FRAME_ORDER + 2, _sprites.ConnectLine);
            line->GetObject().place.SetRotation(ConnectorAngles[direction]);
            line->GetObject().SetActive(false);
            // Both cells share one line: the neighbour stores it under HEX_N[direction], so it can
            // be found from either end. Where there is no neighbour, nothing is stored, so a slot
            // must be tested before use.
            _puzzleConnectLine[i][direction] = line;
            _puzzleConnectLine[neighbour][Constants::HEX_N[direction]] = line;
        }
    }
    _moveSpot =
        MakeSprite("Move Spot", *_lineContainer, {}, Constants::PUZZLE_FRAME_ORDER + 4, _sprites.MoveSpot);
    _moveSpot->GetObject().SetActive(false);
    // Comes last, when all frames and lines have been made.
    SyncAllPuzzlePieces(columns);
}

// The position is relative to the parent. The sorting layer is that of resting pieces;
// CreateFlyPiece replaces it for its copies.
ZibuPuzzleController::Renderer ZibuPuzzleController::MakeSprite(std::string name, Object& parent,
                                                                Vec2 position, int32_t order,
                                                                SpriteRef sprite) const {
    Object& object = Object::Make(std::move(name), &parent);
    object.place.SetPosition(position);
    object.place.SetScale(_spriteScale);
    auto& renderer = object.Add<SpriteRenderer>();
    renderer.SetSorting({engine::SortingLayer::PuzzlePiece, order});
    renderer.SetSprite(std::move(sprite));
    return &renderer;
}

}  // namespace game
