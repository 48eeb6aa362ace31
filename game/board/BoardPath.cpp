/*
 * Draws the traced path: backgrounds, connectors, a moving spot and the preview of the special
 * piece it would create. DrawZibudashLineConnectHex applies each change to _linePointList, the
 * indices of the cells drawn so far, and falls back to DrawWholePath when list and path don't fit
 * together. Clearing the line and moving the spot both rely on that list, so it has to change
 * together with what is shown. Update moves the spot on with the time of each frame.
 */
#include "game/board/ZibuPuzzleController.h"

#include <algorithm>

#include "engine/base/Clock.h"
#include "game/board/ZibuCache.h"
#include "game/sound/PostSound.h"

using engine::Color;
using engine::Ease;
using engine::Object;
using engine::Tweens;

// What the player sees of the path under the finger.
namespace game {
namespace {

bool IsHyper(PieceSpecial special) {
    return special == PieceSpecial::HyperBomb || special == PieceSpecial::HyperBlast;
}

}  // namespace

void ZibuPuzzleController::DrawZibudashLineConnectHex(const PathUpdate& update, const CellFlags& eraseHint) {
    // Has to come before the step is drawn: on a step back it shows the removed cell's background
    // again, and HideConnectBg below then hides it.
    SyncSwitchPieces(update);
    ShowEraseHint(eraseHint);
    if (update.Change == 0) return;
    // With three cells drawn, Change 1 and a path of four, one step is enough. After the line was
    // cleared, 0 + 1 isn't 4, so everything is drawn. An empty list with a negative Change never
    // fits either, so the step back below always finds a last cell.
    if (_linePointList.size() + update.Change != update.Path->size()) return DrawWholePath(*update.Path);

    const PieceHex& end = *update.Path->back();
    if (!end.IsSpecial()) {
        Object& cell = _puzzleSprites[end.Index()]->GetObject();
        Tweens::PunchRotation(cell, 30, SHAKE_TIME, 10, 0.3f).OnComplete([&cell] {
            cell.place.SetRotation(0);
        });
    }
    if (update.Change < 0) {
        const int32_t last = _linePointList.back();
        _linePointList.pop_back();
        HideConnectBg(last);
        // A step back corrects the preview at once, while a step forward leaves that to the end of
        // ShineOn.
        UpdatePreviewOfSpecial(*update.Path, update.Removed);
        ConnectorBetween(end.Index(), last).GetObject().SetActive(false);
    } else {
        // The first cell of a path has no predecessor, and so gets a background but no connector,
        // sound or shine.
        const int32_t previous = _linePointList.empty() ? -1 : _linePointList.back();
        _linePointList.push_back(end.Index());
        SetConnectBg(end);
        if (previous >= 0) {
            ConnectorBetween(previous, end.Index()).GetObject().SetActive(true);
            PostSe("Play_block_piece_rnd");
            ShineOn(previous, ZibuCache::DirectionTo(previous, end.Index()), update.Path);
        }
    }
    PlaceMoveSpot();
}

// Draws the line anew after it was hidden while the path went on.
void ZibuPuzzleController::DrawWholePath(const std::vector<PieceHex*>& path) {
    // This starts to shrink all backgrounds that are showing; SetConnectBg then stops that for the
    // cells on the path and lets them grow again.
    ClearZibudashLine();
    for (const PieceHex* piece : path) {
        if (!_linePointList.empty())
            ConnectorBetween(_linePointList.back(), piece->Index()).GetObject().SetActive(true);
        _linePointList.push_back(piece->Index());
        SetConnectBg(*piece);
    }
    UpdatePreviewOfSpecial(path, nullptr);
    PlaceMoveSpot();
}

// A connector is looked up by the cell where the step begins. Callers must therefore pass the
// cells in path order, also when they hide it.
engine::SpriteRenderer& ZibuPuzzleController::ConnectorBetween(int32_t from, int32_t to) const {
    return *_puzzleConnectLine[from][ZibuCache::DirectionTo(from, to)];
}

// A special piece travels with the finger, so both cells of the last step may look different.
void ZibuPuzzleController::SyncSwitchPieces(const PathUpdate& update) {
    if (update.Change == 0) return;
    const auto& path = *update.Path;
    const PieceHex* end = path.back();
    // The other cell of the step is the one just left on the way back, or the last but one on the
    // way forward. A path of one cell has none.
    const PieceHex* other = update.Change < 0 ? update.Removed
                            : path.size() > 1 ? path[path.size() - 2]
                                              : nullptr;
    if (!other || (!end->IsSpecial() && !other->IsSpecial())) return;
    for (const PieceHex* piece : {end, other}) {
        const int32_t index = piece->Index();
        _puzzleSprites[index]->Set(_sprites.GetPieceSprite(piece->Type, piece->SpecialType),
                                   _sprites.GetIdleSprite(piece->SpecialType));
        _puzzleGrids[index]->SetSprite(_sprites.GetGridSprite(piece->Type));
        SetConnectBg(*piece);
    }
}

void ZibuPuzzleController::SetConnectBg(const PieceHex& piece) {
    engine::SpriteRenderer& background = *_puzzleConnectBg[piece.Index()];
    if (piece.IsNormal()) {
        background.SetSprite(_sprites.ConnectBg);
        background.SetColor(Constants::ATTR_COLORS.at(piece.Type));
    } else {
        background.SetSprite(IsHyper(piece.SpecialType) ? _sprites.ConnectHyperBg
                                                        : _sprites.ConnectSpecialBg);
        background.SetColor(Color::White());
    }
    Object& object = background.GetObject();
    Tweens::KillOf(object);  // HideConnectBg may still be running
    object.SetActive(true);
    object.place.SetScale(0);
    Tweens::Scale(object, _spriteScale, CON_BG_SCALE_TIME).SetEase(Ease::Linear);
}

void ZibuPuzzleController::HideConnectBg(int32_t index) {
    Object& object = _puzzleConnectBg[index]->GetObject();
    // Lets ClearZibudashLine call this for every cell, as hidden backgrounds need no animation.
    if (!object.IsActiveSelf()) return;
    Tweens::KillOf(object);
    Tweens::Scale(object, 0, CON_BG_SCALE_TIME).SetEase(Ease::Linear).OnComplete([&object] {
        object.SetActive(false);
    });
}

// Lights up a spot where the path leaves the cell. When the spot is gone, the board shows which special piece
// the path would create.
void ZibuPuzzleController::ShineOn(int32_t index, int32_t direction, const std::vector<PieceHex*>* path) {
    engine::SpriteRenderer& spot = _puzzleSprites[index]->Corner(direction);
    spot.GetObject().SetActive(true);
    spot.SetColor(Color::Clear());
    // The path is read only when the fade ends, so the vector must live until then. The preview
    // fits what it contains at that moment, not when the shine began.
    Tweens::Fade(spot, 1, SHINE_TIME).SetEase(Ease::OutSine).OnComplete([this, &spot, path] {
        spot.GetObject().SetActive(false);
        UpdatePreviewOfSpecial(*path, nullptr);
    });
}

void ZibuPuzzleController::UpdatePreviewOfSpecial(const std::vector<PieceHex*>& path,
                                                  const PieceHex* removed) {
    // Only plain pieces count towards the new special piece, and only they show the preview.
    // `removed` is no longer in the path, so the loop would miss it.
    const auto plain = static_cast<int32_t>(std::ranges::count_if(path, &PieceHex::IsNormal));
    const PieceSpecial created = _puzzleManager->CreatedSpecial(plain);
    for (const PieceHex* piece : path)
        _puzzleSprites[piece->Index()]->SetPreview(_sprites.GetHintSprite(piece->Type, created),
                                                   created != PieceSpecial::Single && piece->IsNormal());
    if (removed) _puzzleSprites[removed->Index()]->SetPreview(nullptr, false);
}

void ZibuPuzzleController::ClearZibudashLine() {
    if (_linePointList.empty()) return;
    for (size_t i = 1; i < _linePointList.size(); ++i)
        ConnectorBetween(_linePointList[i - 1], _linePointList[i]).GetObject().SetActive(false);
    // Emptied before PlaceMoveSpot, which hides the spot because fewer than two cells are left.
    _linePointList.clear();
    for (int32_t i = 0; i < BoardCells; ++i) HideConnectBg(i);
    PlaceMoveSpot();
}

// Moves the spot back to the beginning of its present step.
void ZibuPuzzleController::PlaceMoveSpot() {
    // Only the time starts again; _moveSpotFrom keeps the step, so the spot doesn't jump to the
    // start whenever the path grows.
    _moveSpotTime = 0;
    _moveSpot->GetObject().SetActive(_linePointList.size() > 1);
    MoveSpot();
}

// Moves the spot along the path, step by step, and then from the beginning again.
void ZibuPuzzleController::MoveSpot() {
    if (_linePointList.size() < 2) return;
    // Four cells make the steps 0 to 2, so 3 goes back to 0. This also catches an index left too
    // high by a path that became shorter.
    if (_moveSpotFrom + 1 >= _linePointList.size()) _moveSpotFrom = 0;
    const int32_t from = _linePointList[_moveSpotFrom], to = _linePointList[_moveSpotFrom + 1];
    const int32_t direction = ZibuCache::DirectionTo(from, to);
    engine::Place& place = _moveSpot->GetObject().place;
    place.SetRotation(ConnectorAngles[direction]);
    place.SetWorldPosition(Lerp(_puzzleSprites[from]->CornerPosition(direction),
                                _puzzleSprites[to]->CornerPosition(Constants::HEX_N[direction]),
                                _moveSpotTime / MOVE_SPOT));
}

void ZibuPuzzleController::Update() {
    if (_linePointList.size() < 2) return;
    // Time left over goes into the next step: a frame as long as two and a half steps adds 2 and
    // keeps half a step. The index may run past the end here, as MoveSpot corrects it before use.
    for (_moveSpotTime += engine::Clock::Delta(); _moveSpotTime >= MOVE_SPOT; _moveSpotTime -= MOVE_SPOT)
        ++_moveSpotFrom;
    MoveSpot();
}

}  // namespace game
