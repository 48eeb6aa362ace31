#pragma once

#include <array>
#include <functional>
#include <string>
#include <vector>

#include "engine/graphics/Camera.h"
#include "engine/graphics/SpriteRenderer.h"
#include "engine/motion/Tween.h"
#include "engine/objects/Fields.h"
#include "game/board/BoardBattle.h"
#include "game/board/BoardEffects.h"
#include "game/board/BoardGeometry.h"
#include "game/board/PuzzleSprite.h"
#include "game/board/ZibuManager.h"

namespace game {

// Shows the board, and finds the cell that a finger touches. The battle passes the results of ZibuManager to
// it. Every animation calls its callback once at its end, also when there is nothing to show.
//
// This component belongs on the same object as ZibuManager, with the layout battle/Board below. The cells
// exist from InitializeSetup on; only GetTouchPieceCoordinate and GetPiecePosition may be called before.
class ZibuPuzzleController : public engine::Component {
public:
    using Done = std::function<void()>;

    // Seconds, at the usual speed.
    static constexpr float ERASE_TIME = 0.1f, DROP_TIME = 0.3f, DROP_CHANGE_TIME = 0.1f, SHUFFLE_TIME = 0.5f,
                           SHAKE_TIME = 0.5f, SHINE_TIME = 0.2f, MOVE_SPOT = 0.3f, CON_BG_SCALE_TIME = 0.2f,
                           FEVER_PIECE_FLY = 0.1f;
    static constexpr float CUSTOM_SCALE = 0.45f;  // of the board's pictures
    static constexpr float FLY_BEFORE_HIT = 10;   // how far below its target a flying piece hits

    // A factor for the duration of erasing and dropping; below 0: the usual speed.
    float PieceTimeFactor = -1;

    // --- Where things lie ---
    engine::Vec2 GetPiecePosition(Int2 cell) const { return _geometry.PositionOf(cell); }
    Int2 GetTouchPieceCoordinate(engine::Vec2 screen) const;  // Int2::Empty beside the board

    // --- Coming in: BoardEntry.cpp ---
    // The cells pop up row by row. `onComplete` is called when the board is ready.
    void InitializeSetup(const PieceColumns& columns, Done onComplete);

    // --- The pieces as a whole ---
    void SyncAllPuzzlePieces(const PieceColumns& columns);  // as they are now
    void RestoreAllPieces();                                // back to full size and colour
    // A skill has changed one piece. `vfx` starts the skill's effect at the moment of the change.
    engine::Sequence PieceChangeAttribute(int32_t index, ZibuAttribute attribute, PieceSpecial special,
                                          Done vfx = {});

    // --- What shows on single cells ---
    // Marks a special piece that will go off.
    void ActiveSpecialPiece(int32_t index) { _puzzleSprites[index]->Active(true); }
    void StopAllActivedSpecialPiece();
    void StopIdle(int32_t index) { _puzzleSprites[index]->Idle(nullptr); }
    void MaskRecordingPiece(int32_t index, bool isMask) { _puzzleSprites[index]->Mask(isMask); }
    void ClearAllMaskedPiece();  // includes ClearAllPreview
    void ClearAllPreview();
    void ShowEraseHint(const CellFlags& erased);
    void HideAllHint();
    void ShowPieceBuff(bool isShow);
    void SetFeverHint(const CellFlags& hint);
    void HideFeverHint() { SetFeverHint({}); }
    void FlashPiecesForPossibleErase(int32_t index) { _puzzleSprites[index]->Flash(true); }
    void StopAllFlashPieces();

    // --- The path: BoardPath.cpp ---
    // After each touched cell. `eraseHint` marks what the path's special pieces would erase.
    void DrawZibudashLineConnectHex(const PathUpdate& update, const CellFlags& eraseHint);
    void ClearZibudashLine();

    // --- What the rules have decided: BoardAnimations.cpp ---
    using OnErased = std::function<void(Int2 cell, int32_t index, ZibuAttribute attribute)>;
    // `onErased` is called for each piece, from the top of the board down.
    void PieceEraseAnimation(const ErasedPieceInfo& info, OnErased onErased, Done onComplete);
    void PieceDropAnimation(const std::vector<DropPieceInfo>& drops, Done onComplete);
    // `shuffled` holds for each cell the one to which its piece moves. `onComplete` has to call
    // SyncAllPuzzlePieces.
    void ExchangeShuffledPieces(const std::vector<int32_t>& shuffled, Done onComplete);

    // A copy of an erased piece that flies up to an enemy.
    struct Flight {
        int32_t Index = 0;      // the cell where it starts
        float Destination = 0;  // height
        float Duration = 0;     // seconds
        ZibuAttribute Attribute = ZibuAttribute::None;
        bool IsHit = true;          // false: there is nobody to hit, and it vanishes
        bool IsLastColumn = false;  // it draws a trail
    };
    engine::Sequence PieceFlyAnimation(const Flight& flight, Done onComplete);
    // A copy of a piece flies from the top of a column to any point.
    engine::Sequence PieceFlyFeverAnimation(int32_t column, engine::Vec2 destination, ZibuAttribute attribute,
                                            PieceSpecial special, Done onComplete);
    // Shakes the pieces that the erase leaves standing.
    void SpecialPieceEraseShakeAnimation(const ErasedPieceInfo& info);

    void Awake() override;
    void Start() override;
    void Update() override;

private:
    using Renderer = engine::Ref<engine::SpriteRenderer>;

    Renderer MakeSprite(std::string name, engine::Object& parent, engine::Vec2 position, int32_t order,
                        engine::SpriteRef sprite) const;
    void SetPuzzlePieces(const PieceColumns& columns);
    engine::Sequence EnterCell(PuzzleSprite& cell, const PieceHex& piece);
    float Scaled(float seconds) const { return PieceTimeFactor < 0 ? seconds : seconds * PieceTimeFactor; }

    void DrawWholePath(const std::vector<PieceHex*>& path);
    void SyncSwitchPieces(const PathUpdate& update);
    void SetConnectBg(const PieceHex& piece);
    void HideConnectBg(int32_t index);
    void UpdatePreviewOfSpecial(const std::vector<PieceHex*>& path, const PieceHex* removed);
    void ShineOn(int32_t index, int32_t direction, const std::vector<PieceHex*>* path);
    engine::SpriteRenderer& ConnectorBetween(int32_t from, int32_t to) const;
    void PlaceMoveSpot();
    void MoveSpot();

    void SwitchDropPieceData(const std::vector<DropPieceInfo>& drops);
    void PlayEraseEffects(const ErasedPiece& piece);
    void PlaySpecialPieceEffect(const ErasedPiece& piece, engine::Vec2 position);
    Renderer CreateFlyPiece(engine::SpriteRef sprite);

    engine::Field<engine::Camera> _mainCamera{this, "_mainCamera"};
    // The height of the board's upper edge, in an arena and elsewhere.
    engine::Field<engine::Object> _symbolNormal{this, "_symbolNormal"}, _symbolPvp{this, "_symbolPvp"};
    engine::Field<engine::Object> _panelGrid{this, "_panelGrid"};  // what lies behind the board
    engine::Field<engine::Object> _pieceContainer{this, "_pieceContainer"};
    engine::Field<engine::Object> _lineContainer{this, "_lineContainer"};
    engine::Setting<std::string> _puzzlePiecePrefab{this, "_puzzlePiecePrefab", "battle/PuzzlePiece"};
    engine::Setting<std::string> _pieceAtlas{this, "_pieceAtlas", "AtlasUI/puzzle"};

    const ZibuManager* _puzzleManager = nullptr;
    BoardBattle* _panelController = nullptr;
    BoardEffects* _effectController = nullptr;

    PieceSprites _sprites;
    BoardGeometry _geometry;
    float _spriteScale = 1;
    float _unitEffectLength = 1;  // how far a blast's effect reaches at its own size

    // The angle of what leads from a cell to its neighbour, by direction.
    static constexpr std::array<float, Constants::HEX> ConnectorAngles{90, 30, -30, 90, 30, -30};

    template <class T>
    using PerCell = std::array<T, BoardCells>;
    PerCell<engine::Ref<PuzzleSprite>> _puzzleSprites;
    PerCell<Renderer> _puzzleGrids, _puzzleConnectBg;
    PerCell<std::array<Renderer, Constants::HEX>> _puzzleConnectLine;  // neighbours share their line

    std::vector<int32_t> _linePointList;  // the drawn path
    Renderer _moveSpot;                   // runs along the drawn path, step by step
    size_t _moveSpotFrom = 0;
    float _moveSpotTime = 0;

    std::vector<ErasedPiece> _erasedPieces;  // of the erase that is shown
    CellFlags _erasedNeighbour{};            // by cell: the links to its neighbours are drawn
    std::vector<Renderer> _flyPuzzles;       // copies that wait for their next flight
};

}  // namespace game
