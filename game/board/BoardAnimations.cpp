/*
 * Builds the tween sequences that show a board step on the sprites in _puzzleSprites, where a
 * slot's number is its cell's index. Each animation gets a finished result, such as a list of
 * drops, and most report their end through onComplete. Erasing keeps its list in a member for its
 * callbacks, dropping gives the sprites their new slots before it moves them, and flying uses
 * pooled copies so that the board's own sprites stay in place.
 */
#include "game/board/ZibuPuzzleController.h"

#include <algorithm>

#include "framework/widget/EffectSetting.h"
#include "game/board/ZibuCache.h"
#include "game/sound/SonqSoundManager.h"

using engine::Color;
using engine::Ease;
using engine::Object;
using engine::Sequence;
using engine::Tweens;
using engine::Vec2;

// The animations of pieces: erasing, dropping, flying and shuffling.
namespace game {

// --- Erasing ---

void ZibuPuzzleController::PieceEraseAnimation(const ErasedPieceInfo& info, OnErased onErased,
                                               Done onComplete) {
    // The callbacks below look pieces up in _erasedPieces when they fire, so the list must stay
    // unchanged until this sequence has ended. The flags start empty, as PlayEraseEffects sets
    // them piece by piece.
    _erasedNeighbour.fill(false);
    _erasedPieces = info.FromTheTop();
    if (auto* sound = SonqSoundManager::Instance(); sound && !_erasedPieces.empty())
        sound->PlayPieceSEWhenErase(_erasedPieces[0].ErasedBySpecial);

    Sequence all(*this);
    size_t tempo = 0;
    for (size_t i = 0; i < _erasedPieces.size(); ++i) {
        const ErasedPiece& piece = _erasedPieces[i];
        const int32_t index = CoordToIndex(piece.Coordinate);
        StopIdle(index);
        // Pieces hit by an XBomb vanish one after another: each takes the next entry of
        // ERASE_TEMPO plus 0.1, and the table starts over when it runs out. All others start at
        // once and do not advance tempo.
        const bool isLate = piece.ErasedBySpecial == PieceSpecial::XBomb;
        const float delay =
            isLate ? Constants::ERASE_TEMPO[tempo++ % Constants::ERASE_TEMPO.size()] + 0.1f : 0;
        Sequence steps(*this);
        steps.AppendInterval(delay);
        steps.AppendCallback([this, i] { PlayEraseEffects(_erasedPieces[i]); });
        steps.Append(Tweens::Fade(*_puzzleSprites[index]->MainSprite, 0, Scaled(ERASE_TIME)));
        if (onErased)
            steps.AppendCallback([onErased, cell = piece.Coordinate, index, attribute = piece.ErasedType] {
                onErased(cell, index, attribute);
            });
        all.Insert(0, steps);
    }
    if (onComplete) all.OnComplete(std::move(onComplete));
}

void ZibuPuzzleController::PlayEraseEffects(const ErasedPiece& piece) {
    const int32_t index = CoordToIndex(piece.Coordinate);
    const Vec2 position = _puzzleSprites[index]->GetObject().place.WorldPosition();
    if (!_effectController) return;
    if (!piece.IsFeverClear) _effectController->BeginMatchEffect(position, piece.ErasedType, PieceTimeFactor);
    // Of two neighbours, the first one draws the link between them.
    for (int32_t direction = 0; direction < Constants::HEX; ++direction) {
        // A cell is flagged after its own links are drawn. If A plays before its neighbour B, A
        // finds B unflagged and draws the link, then B finds A flagged and skips it. A negative
        // index means there is nothing to link to.
        const int32_t neighbour = ZibuCache::GetIndexByCoord(piece.ErasedNeighbour[direction]);
        if (neighbour >= 0 && !_erasedNeighbour[neighbour])
            _effectController->BeginLinkEffect(position, piece.ErasedType, direction, PieceTimeFactor);
    }
    _erasedNeighbour[index] = true;
    PlaySpecialPieceEffect(piece, position);
    if (piece.IsFeverClear)
        _effectController->BeginFeverClearEffect(position, piece.ErasedType, PieceTimeFactor);
}

// Uses _effectController without a test, since PlayEraseEffects returns early when there is none.
void ZibuPuzzleController::PlaySpecialPieceEffect(const ErasedPiece& piece, Vec2 position) {
    if (piece.ErasedType != ZibuAttribute::None) return;
    switch (piece.SpecialType) {
        case PieceSpecial::Single:
            break;
        case PieceSpecial::Bomb:
            return _effectController->BeginBombEffect(position, PieceTimeFactor);
        case PieceSpecial::XBomb:
            return _effectController->BeginXBombEffect(position, PieceTimeFactor);
        case PieceSpecial::HyperBomb:
            return _effectController->BeginHyperBombEffect(position, PieceTimeFactor);
        // Columns 0 and 1 are treated as 2, and those beyond 4 as 4; the row is fixed at 2.
        case PieceSpecial::HyperBlast: {
            // The effect stands in the middle of the columns that the piece erases.
            const Int2 middle{std::clamp(piece.Coordinate.X, 2, 4), 2};
            return _effectController->BeginHyperBlastEffect(GetPiecePosition(middle), PieceTimeFactor);
        }
        case PieceSpecial::Blast: {
            // Walks up to BLAST_LEN cells one way and gives the distance in units of
            // _unitEffectLength. At the board's edge, end stops changing and the remaining rounds
            // do nothing. With no neighbour at all the result is -1, which means no flare on that
            // side.
            const auto reach = [&](int32_t direction) {
                Int2 end = piece.Coordinate;
                for (int32_t i = 0; i < Constants::BLAST_LEN; ++i)
                    if (const Int2 next = ZibuCache::NeighbourCoordinate(end)[direction]; next != Int2::Empty)
                        end = next;
                if (end == piece.Coordinate) return -1.f;
                return (GetPiecePosition(end) - GetPiecePosition(piece.Coordinate)).Length() /
                       _unitEffectLength;
            };
            _effectController->BeginBlastEffect(position, ZibuAttribute::None, 0, reach(0), reach(3),
                                                PieceTimeFactor);
        }
    }
}

// --- Dropping ---

// A piece's sprite moves with it. The sprites of erased cells are used again for the new pieces.
void ZibuPuzzleController::SwitchDropPieceData(const std::vector<DropPieceInfo>& drops) {
    // The old slots are copied because a slot written for one drop can be the OldIndex of a later
    // one. When the piece in row 1 falls to row 0, slot 0 is overwritten, yet the new piece at the
    // top still needs the sprite that stood there.
    const auto before = _puzzleSprites;
    for (const DropPieceInfo& drop : drops) {
        PuzzleSprite& cell = *before[drop.OldIndex];
        _puzzleSprites[drop.Index()] = &cell;
        cell.Set(_sprites.GetPieceSprite(drop.Type, drop.SpecialType),
                 _sprites.GetIdleSprite(drop.SpecialType));
        cell.GetObject().place.SetPosition(GetPiecePosition(drop.CurrentCoordinate));
    }
}

void ZibuPuzzleController::PieceDropAnimation(const std::vector<DropPieceInfo>& drops, Done onComplete) {
    // This has to come first: from here on drop.Index() leads to the sprite that will arrive in
    // that cell, already standing at its starting place.
    SwitchDropPieceData(drops);
    RestoreAllPieces();

    Sequence all(*this);
    for (const DropPieceInfo& drop : drops) {
        Object& object = _puzzleSprites[drop.Index()]->GetObject();
        Sequence steps(*this);
        steps.Append(Tweens::Move(object, GetPiecePosition(drop.TargetCoordinate), Scaled(DROP_TIME)));
        if (drop.ChangeToSpecial) {
            // The piece comes as a flat line, and grows where it has arrived.
            object.place.SetScale({1.5f * _spriteScale, 0});
            steps.Append(Tweens::Scale(object, _spriteScale, Scaled(DROP_CHANGE_TIME)).SetEase(Ease::Linear));
        }
        // drop is captured by value, so the callback does not depend on the caller's list. The
        // frame changes only once the piece has arrived.
        steps.AppendCallback([this, drop, &object] {
            _puzzleGrids[drop.Index()]->SetSprite(_sprites.GetGridSprite(drop.Type));
            if (!drop.ChangeToSpecial && drop.IsNewDrop && drop.SpecialType != PieceSpecial::Single &&
                _effectController)
                _effectController->BeginEffect("Skill/Piece/FxBoardSkillAppear01",
                                               object.place.WorldPosition());
        });
        all.Insert(0, steps);
    }
    if (onComplete) all.OnComplete(std::move(onComplete));
}

// --- Flying ---

ZibuPuzzleController::Renderer ZibuPuzzleController::CreateFlyPiece(engine::SpriteRef sprite) {
    // Reuses a pooled sprite, or makes one when the pool is empty. The colour is reset because an
    // earlier flight may have left it faded. A pooled sprite keeps its last position, so the
    // caller has to place it.
    Renderer copy;
    if (_flyPuzzles.empty()) {
        copy = MakeSprite("FlyPiece", *_pieceContainer, {}, 0, nullptr);
        copy->SetSorting({engine::SortingLayer::PuzzleUI, Constants::PUZZLE_FLY_PIECE});
    } else {
        copy = _flyPuzzles.back();
        _flyPuzzles.pop_back();
    }
    copy->SetSprite(std::move(sprite));
    copy->SetColor(Color::White());
    copy->GetObject().SetActive(true);
    return copy;
}

Sequence ZibuPuzzleController::PieceFlyAnimation(const Flight& flight, Done onComplete) {
    const PuzzleSprite& cell = *_puzzleSprites[flight.Index];
    const Vec2 start = cell.GetObject().place.WorldPosition();
    const Renderer copy = CreateFlyPiece(cell.MainSprite->GetSprite());
    Object& object = copy->GetObject();
    object.place.SetWorldPosition(start);

    Sequence steps(*this);
    if (flight.IsHit) {
        // Splits the flight at FLY_BEFORE_HIT from the target, in time as in distance, so the
        // speed stays even. If the way were 10, FLY_BEFORE_HIT 2 and the duration 1, the moves
        // would take 0.8 and 0.2. A way no longer than FLY_BEFORE_HIT leaves the whole duration to
        // the second move, and the test for 0 avoids a division by zero.
        const float way = flight.Destination - start.y;
        const float hit = way > FLY_BEFORE_HIT ? way - FLY_BEFORE_HIT : 0;
        const float untilHit = way > 0 ? hit / way * flight.Duration : 0;
        steps.Append(Tweens::MoveWorld(object, {start.x, start.y + hit}, untilHit).SetEase(Ease::Linear));
        steps.Append(Tweens::MoveWorld(object, {start.x, flight.Destination}, flight.Duration - untilHit)
                         .SetEase(Ease::Linear));
    } else {
        constexpr float AtOnce = 0.001f;
        steps.AppendInterval(AtOnce);
        steps.AppendCallback([this, start, attribute = flight.Attribute] {
            if (_panelController) _panelController->PlayPieceVanishEffect(start, attribute);
        });
        steps.Append(Tweens::Fade(*copy, 0, AtOnce));
    }
    engine::Ref<EffectSetting> trail;
    if (flight.IsLastColumn && _effectController)
        trail = _effectController->BeginTrailEffect(flight.Attribute, start);
    if (trail)
        steps.OnUpdate([trail, &object] {
            if (trail) trail->GetObject().place.SetWorldPosition(object.place.WorldPosition());
        });
    // The copy goes back to the pool before onComplete runs, so a flight started from there can
    // already use it.
    steps.AppendCallback([this, copy, trail, onComplete = std::move(onComplete)] {
        if (trail) trail->Stop();
        copy->GetObject().SetActive(false);
        _flyPuzzles.push_back(copy);
        if (onComplete) onComplete();
    });
    return steps;
}

Sequence ZibuPuzzleController::PieceFlyFeverAnimation(int32_t column, Vec2 destination,
                                                      ZibuAttribute attribute, PieceSpecial special,
                                                      Done onComplete) {
    const Renderer copy = CreateFlyPiece(_sprites.GetPieceSprite(attribute, special));
    Object& object = copy->GetObject();
    object.place.SetWorldPosition(
        {GetPiecePosition({column, 0}).x, _geometry.Top() - _geometry.CellSize().y / 2});
    Sequence steps(*this);
    steps.Append(Tweens::MoveWorld(object, destination, FEVER_PIECE_FLY).SetEase(Ease::InSine));
    // Join runs the fade along with the move instead of after it.
    steps.Join(Tweens::Fade(*copy, 0.3f, FEVER_PIECE_FLY).SetEase(Ease::InSine));
    steps.AppendCallback([this, copy, onComplete = std::move(onComplete)] {
        copy->GetObject().SetActive(false);
        _flyPuzzles.push_back(copy);
        if (onComplete) onComplete();
    });
    return steps;
}

// --- Shuffling and shaking ---

void ZibuPuzzleController::ExchangeShuffledPieces(const std::vector<int32_t>& shuffled, Done onComplete) {
    Sequence all(*this);
    for (int32_t i = 0; i < BoardCells; ++i) {
        Object& object = _puzzleSprites[i]->GetObject();
        // shuffled[i] is the cell that the sprite of cell i moves to, so the list needs a valid
        // index for each cell of the board.
        const Vec2 target = GetPiecePosition(ZibuCache::GetCoordByIndex(shuffled[i]));
        all.Insert(0, Tweens::Move(object, target, SHUFFLE_TIME).SetEase(Ease::OutSine));
    }
    // The slots in _puzzleSprites are not exchanged: each sprite jumps back to its own cell, and
    // its picture is not changed here.
    all.AppendCallback([this] {
        for (int32_t i = 0; i < BoardCells; ++i)
            _puzzleSprites[i]->GetObject().place.SetPosition(GetPiecePosition(ZibuCache::GetCoordByIndex(i)));
    });
    if (onComplete) all.OnComplete(std::move(onComplete));
}

void ZibuPuzzleController::SpecialPieceEraseShakeAnimation(const ErasedPieceInfo& info) {
    // Erased cells are flagged first, so that only the remaining sprites shake. No one is told
    // when the shaking ends.
    CellFlags erased{};
    for (const ErasedPiece& piece : info.ErasedPieces) erased[CoordToIndex(piece.Coordinate)] = true;
    for (int32_t i = 0; i < BoardCells; ++i) {
        if (erased[i]) continue;
        Object& object = _puzzleSprites[i]->GetObject();
        Sequence twice(*this);
        for (int32_t time = 0; time < 2; ++time)
            twice.Append(Tweens::PunchPosition(object, {-1.2f, 0}, 0.1f, 3, 0.2f));
    }
}

}  // namespace game
