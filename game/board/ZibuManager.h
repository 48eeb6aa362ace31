#pragma once

#include <vector>

#include "engine/objects/Component.h"
#include "game/board/BoardBattle.h"
#include "game/board/ZibuPuzzleRule.h"

namespace game {

// The board of a battle: its pieces, and what happens to them. ZibuPuzzleController shows it, and the
// battle's controller calls its functions one after another. A turn:
//
//     board.RecordThePath(cell) …          the finger traces a path
//     board.MatchZibudashPath(false);      and leaves the board
//     while (board.IsPathAvailable()) {
//         board.MatchPieceToErase(…);      whose result is shown
//         board.PieceEraseEnd();
//         board.DropPieces();              whose result is shown, too
//         board.PieceDropEnd();
//         board.RecordComboPath();         the next special piece that was hit goes off
//     }
class ZibuManager : public engine::Component {
public:
    ZibuManager();

    // --- Pieces ---
    const PieceColumns& PieceInfos() const { return _pieceInfos; }
    // All pieces in no particular order: an index here isn't that of a cell.
    const std::array<PieceHex*, BoardCells>& PieceArray() const { return _pieceArray; }
    PieceHex* GetPieceAt(Int2 cell) const;  // none outside of the board
    PieceHex* GetPieceAt(int32_t x, int32_t y) const { return GetPieceAt(Int2{x, y}); }
    PieceHex* GetPieceAt(int32_t index) const;
    bool CanMove() const { return _canMovePuzzle; }  // the board has been filled
    // Fills the whole board anew. It may come out without a move.
    void InitPieceInfos();
    ZibuAttribute GetRandomAttr() const;  // by the drop rates

    // --- The path ---
    PathUpdate RecordThePath(Int2 cell);
    bool IsLinkable(const PieceHex& piece) const { return _ruleManager.IsLinkable(piece); }
    int32_t RecordingAttribute() const { return _ruleManager.MatchResult.CurrAttr; }  // -1: there is no path
    PieceSpecial CreatedSpecial(int32_t plainPieces) const {
        return _ruleManager.CreatedSpecial(plainPieces);
    }
    const CellFlags& GetPreview() { return _ruleManager.PreviewEraseArea(); }
    void MatchZibudashPath(bool isFever) { _ruleManager.ConsumePathToMatch(isFever); }
    void ClearZibudashPath() { _ruleManager.ClearCurrPath(); }
    const std::vector<PieceHex*>& GetConnectPath() const { return _ruleManager.MatchResult.Path; }
    bool IsPathAvailable() const { return _ruleManager.MatchResult.IsAvailable; }
    // Special pieces have returned from a cancelled path to their cells, so the board has to be drawn again.
    bool IsSpecialPieceReturned() const { return _ruleManager.MatchResult.IsReturnSpecial; }

    // --- Erasing ---
    // Sets off the special piece in that cell. False when nothing goes off; the touch then counts as a path.
    bool TapSpecialPiece(Int2 cell);
    // Sets off the next special piece that an erase has hit. Without one, the result isn't IsAvailable.
    const MatchedPiece& RecordComboPath();
    // Erases the match and returns what was removed; none when there is no match. Only a traced path may
    // create a special piece.
    const ErasedPieceInfo* MatchPieceToErase(bool isCreateSpecial);
    void PieceEraseEnd();

    // --- Dropping ---
    // Fills the erased cells. Returns the pieces that move, are new or have become special; the list is
    // overwritten by the next drop.
    const std::vector<DropPieceInfo>& DropPieces();
    void PieceDropEnd();
    // In each of the next `turns` drops, `count` special pieces may fall, each with a chance of `rate`. A
    // second call for the same kind replaces the first.
    void AddDropSkill(int32_t turns, int32_t count, PieceSpecial special, float rate);
    bool IsDropSpecial() const;

    // --- Moves ---
    // Returns for each cell the one to which its piece has moved. There may still be no move.
    const std::vector<int32_t>& ShufflePieces();
    bool IsZibudashCanMove() const { return _ruleManager.CheckCanMove(); }
    const AutoPlayResult& FindAutoResult() { return _ruleManager.FindAutoPlay(_pieceArray); }
    const CellFlags& GetFeverHint() { return _ruleManager.GetFeverHint(); }

    void Awake() override;
    void OnDestroy() override;

private:
    // A skill that lets special pieces fall.
    struct SkillDropSpecial {
        int32_t Turns, TotalDrop;
        PieceSpecial TargetType;
        float Rate;
    };

    int32_t Turn() const { return battle_ ? battle_->Turn() : 0; }

    // BoardErase.cpp
    void ExpandRootToPiece();
    void AddToErasedInfo(PieceHex& piece, int32_t distance, bool mayWait);
    void CollectErasedNeighbour();
    void CreateSpecialPieces();

    // BoardDrop.cpp
    void DropColumn(int32_t x);
    void GetPieceDrop(PieceHex& piece);
    void ProcessSpecialDropSkill();
    PieceSpecial GetDropSpecialBySkill();

    const BoardBattle* battle_ = nullptr;
    bool isTutorial_ = false;
    std::array<PieceHex, BoardCells> pieces_;
    PieceColumns _pieceInfos{};
    std::array<PieceHex*, BoardCells> _pieceArray{};
    ZibuPuzzleRule _ruleManager;
    bool _canMovePuzzle = false;

    ErasedPieceInfo _erasedPieceInfo;
    CellFlags _erasedPieceSet{};
    std::vector<DropPieceInfo> dropResult_;
    std::vector<int32_t> shuffleList_;

    std::vector<SkillDropSpecial> _dropSkill;
    std::array<int32_t, 6> _dropSpecialQueue{};  // still to fall in this drop, by PieceSpecial
};

}  // namespace game
