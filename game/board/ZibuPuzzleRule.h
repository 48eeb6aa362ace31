#pragma once

#include <vector>

#include "framework/shared/ParameterManager.h"
#include "game/board/ErasedPiece.h"

namespace game {

// The path that is being traced, and the match that the last path has become.
struct MatchedPiece {
    bool IsAvailable = false;      // there is a match to erase
    bool IsReturnSpecial = false;  // the path that was cancelled last has returned special pieces
    int32_t CurrAttr = -1;         // the path's ZibuAttribute; -1: no path; None: special pieces only
    std::vector<PieceHex*> Path;   // in the order of tracing
    std::vector<PieceHex*> Root;   // where the erase begins, each once
    SpecialHits MatchedBySpecial;  // cells in the areas of special pieces
    int32_t SpecialCount = 0;      // plain pieces of the path; they decide which special piece it creates
    Int2 SpecialCoordinate = Int2::Empty;  // the last cell of the last path that became a match
    CellFlags Matched{};                   // what the match erases
    CellFlags Preview{};                   // what the special pieces on the path would erase
    CellFlags FeverCleared{};              // matched in fever, but not on the path
    bool IsFever = false;

    // A special piece that was taken onto the path.
    struct MovingSpecialPiece {
        PieceSpecial CurrType, PrevType;  // as it travels, perhaps merged; as it lay on the board
        Int2 PrevCoord;                   // where it was taken up
    };
    std::vector<MovingSpecialPiece> MovingSpecialStack;  // the latest last

    MatchedPiece();
    // Resets everything but the path and the special pieces that travel with it.
    void Reset();

    // Each of the three small kinds can be merged once onto the special piece that travels.
    bool IsLinkableSpecial(PieceSpecial special) const;
    void SetLinkableSpecial(PieceSpecial special, bool isLinkable);
    void AddRoot(PieceHex& piece);

private:
    std::array<bool, 6> linkableSpecial_{};  // by PieceSpecial
};

// How a touched cell has changed the path.
struct PathUpdate {
    const std::vector<PieceHex*>* Path = nullptr;  // none when the cell isn't on the board or was ignored
    int32_t Change = 0;                            // 1: the cell was appended; -1: the last cell was removed
    PieceHex* Removed = nullptr;                   // the piece of the removed cell
};

// The next move of auto-play: a special piece to tap, or a path to trace. Neither when there is none.
struct AutoPlayResult {
    Int2 SpecialPiece = Int2::Empty;
    std::vector<Int2> MovablePiece;

    AutoPlayResult() { MovablePiece.reserve(BoardCells); }
    void Reset();
};

// Which paths may be traced, what special pieces erase, and which moves the board offers. It works on the
// pieces that it is given, and changes nothing but them and its own results.
class ZibuPuzzleRule {
public:
    // `pieces` must outlive this object.
    explicit ZibuPuzzleRule(const PieceColumns& pieces) : pieces_(pieces) {}

    MatchedPiece MatchResult;
    AutoPlayResult AutoResult;

    // --- The path. A special piece on the path travels with the finger. ---
    PathUpdate RecordPath(PieceHex& piece);
    bool IsLinkable(const PieceHex& piece) const;
    // The cells that the path's special pieces would erase.
    const CellFlags& PreviewEraseArea();
    // The finger was lifted: a path that is long enough becomes the match, any other is cancelled.
    void ConsumePathToMatch(bool isFever);
    // Cancels the path, and returns the special pieces on it to their cells.
    void ClearCurrPath();

    // --- What special pieces erase: RuleAreas.cpp ---
    // Adds the area of the special piece to the match. Does nothing for a plain piece, or a merged one.
    void RecordSpecialPiece(PieceHex& piece);
    // Adds a plain piece of the path and its neighbours to the match, as fever does.
    void RecordFeverPath(PieceHex& piece);
    // Makes the area of the tapped special piece the match.
    void TapSpecialPiece(PieceHex& piece);
    // The special piece that a path with so many plain pieces creates; Single: none.
    PieceSpecial CreatedSpecial(int32_t plainPieces) const;

    // --- Moves: RuleMoves.cpp ---
    bool CheckCanMove() const;
    // `scan` holds all pieces, in the order in which special ones are preferred.
    const AutoPlayResult& FindAutoPlay(const std::array<PieceHex*, BoardCells>& scan);
    // The cells of the first two groups that can be linked.
    const CellFlags& GetFeverHint();

private:
    // Read at each call, since the developers' tools change them while a battle runs.
    static const ParameterInGame& Parameters() { return ParameterManager::Instance()->Parameters; }
    PieceHex& At(Int2 cell) const { return *pieces_[cell.X][cell.Y]; }
    PieceHex& At(int32_t index) const { return *pieces_[index % BoardSize.X][index / BoardSize.X]; }

    PathUpdate StepBack(PieceHex& piece);
    void TakeSpecialPiece(PieceHex& piece, PieceHex* last);
    void ReturnStackSpecialPiece();
    void ForgetPath();
    void PreviewSpecialPiece(const PieceHex& piece);
    bool FindAutoPath(Int2 cell);

    const PieceColumns& pieces_;
    CellFlags _feverHint{};
    bool _autoOrderX = true;  // the next search for a move begins at the lower left, else at the upper right
};

}  // namespace game
