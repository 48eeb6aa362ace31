/*
 * Draws the board with one PuzzleSprite for each cell, and finds the cell under a point of the
 * screen. Awake fetches the components on the same object and fits the camera; Start then derives
 * the scale, the geometry and the panel's place. The methods below them change only how cells
 * look, not the pieces of ZibuManager, and find a cell's sprite by its index.
 */
#include "game/board/ZibuPuzzleController.h"

#include "framework/shared/ParameterManager.h"
#include "framework/util/GameEvent.h"
#include "game/board/BattleView.h"
#include "game/board/ZibuCache.h"
#include "game/tutorial/TutorialManager.h"

using engine::Color;
using engine::Vec2;

namespace game {

void ZibuPuzzleController::Awake() {
    _puzzleManager = Get<ZibuManager>();
    _panelController = Get<BoardBattle>();
    _effectController = Get<BoardEffects>();
    _linePointList.reserve(BoardCells);

    // Start measures with this camera, so it has to be fitted by then.
    BattleView::Fit(*_mainCamera);
    GameEvent::OnEvent(*this, [this](GameEventType type, int64_t, const GameEventObject&) {
        if (type == GameEventType::ScreenResolutionChanged) BattleView::Fit(*_mainCamera);
    });
}

void ZibuPuzzleController::Start() {
    _sprites.Load(_pieceAtlas.Get());

    const PuzzleParameter& battle = ParameterManager::Instance()->EnterPuzzleParameter;
    const bool isNormal = battle.IsNormal() || battle.IsTitan() ||
                          (battle.IsTutorial() && TutorialManager::Instance()->IsShowUI());
    const float normalTop = _symbolNormal->place.WorldPosition().y;
    const float top = isNormal ? normalTop : _symbolPvp->place.WorldPosition().y;
    // The panel moves by the difference between the two heights. With a normal top of 3 and
    // another of 2 it goes down by 1; in a normal battle it stays.
    if (_panelGrid) _panelGrid->place.SetY(_panelGrid->place.Position().y + top - normalTop);

    const float scale = BoardGeometry::SpriteScale(*_mainCamera);
    _spriteScale = scale * CUSTOM_SCALE;
    _geometry = BoardGeometry(scale / Constants::PIXEL_PER_UNIT, top);
    // Measured between two fixed cells, so _geometry has to be set before.
    _unitEffectLength = (GetPiecePosition({0, 1}) - GetPiecePosition({6, 4})).Length();
}

Int2 ZibuPuzzleController::GetTouchPieceCoordinate(Vec2 screen) const {
    return _geometry.CellAt(_mainCamera->ScreenToWorld(screen));
}

void ZibuPuzzleController::SyncAllPuzzlePieces(const PieceColumns& columns) {
    for (const auto& column : columns)
        for (const PieceHex* piece : column) {
            // The piece's own index picks the sprite, so the order of `columns` doesn't matter.
            PuzzleSprite& cell = *_puzzleSprites[piece->Index()];
            cell.Set(_sprites.GetPieceSprite(piece->Type, piece->SpecialType),
                     _sprites.GetIdleSprite(piece->SpecialType));
            cell.Active(false);
            cell.Flash(false);
            cell.MainSprite->SetColor(piece->State == PieceHex::PieceState::Fixed ? Color::Black()
                                                                                  : Color::White());
            _puzzleGrids[piece->Index()]->SetSprite(_sprites.GetGridSprite(piece->Type));
        }
}

void ZibuPuzzleController::RestoreAllPieces() {
    for (const auto& cell : _puzzleSprites) {
        cell->GetObject().place.SetScale(_spriteScale);
        // This whitens Fixed pieces too; SyncAllPuzzlePieces paints them black again.
        cell->MainSprite->SetColor(Color::White());
    }
}

// The piece shrinks for 0.1 seconds, changes at size 0, stays away for 1 second and grows for 0.1,
// which makes 1.2 in all. The grid picture behind it isn't touched here; SyncAllPuzzlePieces sets
// it.
engine::Sequence ZibuPuzzleController::PieceChangeAttribute(int32_t index, ZibuAttribute attribute,
                                                            PieceSpecial special, Done vfx) {
    PuzzleSprite& cell = *_puzzleSprites[index];
    engine::Object& object = cell.GetObject();
    // The cell grows back to the scale it has at the time of the call, so no other scaling should
    // be under way.
    const Vec2 scale = object.place.Scale();
    engine::Sequence steps(cell);
    steps.Append(engine::Tweens::Scale(object, 0, 0.1f));
    steps.AppendCallback([&cell, sprite = _sprites.GetPieceSprite(attribute, special), vfx = std::move(vfx)] {
        cell.MainSprite->SetSprite(sprite);
        if (vfx) vfx();
    });
    steps.AppendInterval(1);
    steps.Append(engine::Tweens::Scale(object, scale, 0.1f));
    return steps;
}

void ZibuPuzzleController::StopAllActivedSpecialPiece() {
    for (const auto& cell : _puzzleSprites) cell->Active(false);
}
void ZibuPuzzleController::ClearAllMaskedPiece() {
    for (const auto& cell : _puzzleSprites) cell->Mask(false);
    ClearAllPreview();
}
void ZibuPuzzleController::ClearAllPreview() {
    for (const auto& cell : _puzzleSprites) cell->SetPreview(nullptr, false);
}
void ZibuPuzzleController::ShowEraseHint(const CellFlags& erased) {
    // Every cell is set, so marks of the previous call vanish, and flags that are all false hide
    // everything, as in HideAllHint.
    for (int32_t i = 0; i < BoardCells; ++i) _puzzleSprites[i]->Hint(erased[i]);
}
void ZibuPuzzleController::HideAllHint() { ShowEraseHint({}); }
void ZibuPuzzleController::ShowPieceBuff(bool isShow) {
    for (const auto& cell : _puzzleSprites) cell->ShowBuff(isShow);
}
void ZibuPuzzleController::SetFeverHint(const CellFlags& hint) {
    for (int32_t i = 0; i < BoardCells; ++i) _puzzleSprites[i]->FeverHint(hint[i]);
}
void ZibuPuzzleController::StopAllFlashPieces() {
    for (const auto& cell : _puzzleSprites) cell->Flash(false);
}

}  // namespace game
