#include "game/battle/ZibuSkillController.h"

#include <algorithm>
#include <vector>

#include "framework/shared/CommonFunc.h"
#include "game/board/ZibuManager.h"

// Skills that change the board.
namespace game {
namespace {

// The cells with pieces of that element. When there are more than `most`, a random choice of them.
std::vector<int32_t> CellsOf(const ZibuManager& board, ZibuAttribute attribute, int32_t most) {
    std::vector<int32_t> cells;
    for (int32_t i = 0; i < BoardCells; ++i)
        if (board.GetPieceAt(i)->Type == attribute) cells.push_back(i);
    while (static_cast<int32_t>(cells.size()) > most)
        cells.erase(cells.begin() + CommonFunc::RandomInt(0, static_cast<int32_t>(cells.size())));
    return cells;
}

}  // namespace

// Pieces that get another element or become special are only marked in Result: SkillBoardChange changes them
// when the result is shown. Erased pieces are replaced at once.
void ZibuSkillController::UseSkillBoardChange(const ZibuSkillBoard& part) {
    const bool isSpecial = part.ChangeType == ZibuSkillBoard::ChangeSpecial;
    switch (part.ChangeType) {
        case ZibuSkillBoard::ChangeNormal:
        case ZibuSkillBoard::ChangeSpecial:
            Result->BoardSkillType = part.ChangeType;
            if (isSpecial && part.AfterSpecial == PieceSpecial::Single) return;
            for (const int32_t cell : CellsOf(*_zibuManager, part.BeforeAttribute, part.ChangeNum)) {
                Result->BoardChange[cell] = true;
                Result->BoardAttribute[cell] = isSpecial ? ZibuAttribute::None : part.AfterAttribute;
                Result->BoardSpecial[cell] = isSpecial ? part.AfterSpecial : PieceSpecial::Single;
            }
            break;
        case ZibuSkillBoard::EraseToDamage: {
            Result->BoardSkillType = part.ChangeType;
            CellFlags erased{};
            for (const int32_t cell : CellsOf(*_zibuManager, part.BeforeAttribute, part.ChangeNum))
                Result->BoardChange[cell] = erased[cell] = true;
            EraseCells(erased);
            break;
        }
        case ZibuSkillBoard::DropSpecial:
            Result->BoardSkillType = part.ChangeType;
            _zibuManager->AddDropSkill(part.DropInTurns, part.DropCount, part.AfterSpecial, part.DropRate);
            break;
        default:
            break;  // no other kind does anything
    }
}

// The pieces that stay rise to the upper end of their column, and new plain ones come in below them. Only
// what the cells hold changes.
void ZibuSkillController::EraseCells(const CellFlags& erased) const {
    for (int32_t x = 0; x < BoardSize.X; ++x) {
        int32_t free = BoardSize.Y - 1;
        for (int32_t y = BoardSize.Y - 1; y >= 0; --y) {
            if (erased[CoordToIndex({x, y})]) continue;
            const PieceHex& from = *_zibuManager->GetPieceAt(x, y);
            PieceHex& to = *_zibuManager->GetPieceAt(x, free--);
            to.Type = from.Type;
            to.SpecialType = from.SpecialType;
        }
        for (; free >= 0; --free) {
            PieceHex& piece = *_zibuManager->GetPieceAt(x, free);
            piece.Type = _zibuManager->GetRandomAttr();
            piece.SpecialType = PieceSpecial::Single;
        }
    }
}

}  // namespace game
