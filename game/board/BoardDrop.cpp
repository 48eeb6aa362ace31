/*
 * Refills the columns after an erase and lists each piece's way for the animation. DropPieces
 * first draws this drop's special pieces into a queue, then settles each column, where emptied
 * pieces take their new kind from the tutorial, the queue or chance. Pieces stay in the Drop state
 * until PieceDropEnd puts them at rest.
 */
#include "game/board/ZibuManager.h"

#include <algorithm>

#include "framework/shared/CommonFunc.h"
#include "game/board/ZibuCache.h"
#include "game/tutorial/TutorialManager.h"

// How the board fills up again: new pieces come in at one end of a column, and the others make room.
namespace game {

// The result refers to dropResult_, which the next call clears. The queue must be filled before
// the columns are settled, as GetPieceDrop takes from it.
const std::vector<DropPieceInfo>& ZibuManager::DropPieces() {
    ProcessSpecialDropSkill();
    dropResult_.clear();
    for (const SpecialPieceInfo& created : ZibuCache::CreatingSpecialList) {
        PieceHex& piece = *GetPieceAt(created.Coordinate);
        piece.Type = created.CurrentAttr;
        piece.SpecialType = created.SpecialType;
        // With the state Drop instead of EraseEnd, DropColumn keeps this piece rather than
        // refilling it, and lists it even if it stays in its cell.
        piece.State = PieceHex::PieceState::Drop;
        piece.ChangeToSpecial = true;
    }
    for (int32_t x = 0; x < BoardSize.X; ++x) DropColumn(x);
    return dropResult_;
}

void ZibuManager::DropColumn(int32_t x) {
    constexpr int32_t Height = BoardSize.Y;
    auto& column = _pieceInfos[x];
    const auto isAtRest = [](const PieceHex* piece) { return piece->State == PieceHex::PieceState::None; };
    if (std::ranges::all_of(column, isAtRest)) return;
    const bool fromTop = ParameterManager::Instance()->Parameters.DropFromTop;
    // The i-th cell from the end that is farthest from the new pieces.
    const auto row = [&](int32_t i) { return fromTop ? i : Height - 1 - i; };

    // Pieces that stay keep their order. Behind them, the erased ones become the new pieces, in the order in
    // which they are found.
    std::array<PieceHex*, Height> moved, erased;
    int32_t kept = 0, count = 0;
    // With DropFromTop, five rows and rows 1 and 3 erased, moved becomes 0, 2, 4, 1, 3. Row 0
    // stays at rest since no gap lies before it; 2 and 4 are set to Drop.
    for (int32_t i = 0; i < Height; ++i) {
        PieceHex* piece = column[row(i)];
        if (piece->State == PieceHex::PieceState::EraseEnd) {
            erased[count++] = piece;
            continue;
        }
        if (count > 0) piece->State = PieceHex::PieceState::Drop;
        moved[kept++] = piece;
    }
    for (int32_t i = 0; i < count; ++i) {
        GetPieceDrop(*erased[i]);
        moved[kept + i] = erased[i];
    }
    for (int32_t i = 0; i < Height; ++i) column[row(i)] = moved[i];

    for (int32_t y = 0; y < Height; ++y) {
        if (isAtRest(column[y])) continue;
        PieceHex& piece = *column[y];
        DropPieceInfo& drop = dropResult_.emplace_back();
        drop.CurrentCoordinate = piece.Coordinate;
        drop.TargetCoordinate = {x, y};
        // Coordinate still names the old cell here, so it has to be read before it is overwritten
        // below.
        drop.OldIndex = piece.Index();
        drop.Type = piece.Type;
        drop.SpecialType = piece.SpecialType;
        drop.ChangeToSpecial = std::exchange(piece.ChangeToSpecial, false);
        drop.IsNewDrop = std::exchange(piece.IsNewDrop, false);
        // EraseEnd now marks the new pieces, which start outside the board. In the example above,
        // count is 2 and rows 3 and 4 are entered from 5 and 6.
        if (piece.State == PieceHex::PieceState::EraseEnd)
            drop.CurrentCoordinate = {x, fromTop ? y + count : y - count};
        piece.Coordinate = {x, y};
        piece.State = PieceHex::PieceState::Drop;
    }
}

// A scripted tutorial piece returns before IsNewDrop is set, so it gets no appearing effect.
void ZibuManager::GetPieceDrop(PieceHex& piece) {
    if (isTutorial_)
        if (const auto scripted = TutorialManager::Instance()->GetDropPiece(Turn(), piece.Coordinate.X)) {
            piece.Type = scripted->Attribute;
            piece.SpecialType = scripted->Special;
            return;
        }
    piece.SpecialType = GetDropSpecialBySkill();
    piece.Type = piece.IsSpecial() ? ZibuAttribute::None : GetRandomAttr();
    piece.IsNewDrop = true;
}

// Until this has run, dropped pieces do not count as at rest, and another DropPieces would list
// them again.
void ZibuManager::PieceDropEnd() {
    for (PieceHex& piece : pieces_)
        if (piece.State == PieceHex::PieceState::Drop) piece.State = PieceHex::PieceState::None;
}

void ZibuManager::AddDropSkill(int32_t turns, int32_t count, PieceSpecial special, float rate) {
    const SkillDropSpecial skill{turns, count, special, rate};
    const auto known = std::ranges::find(_dropSkill, special, &SkillDropSpecial::TargetType);
    // There is one entry for each special type; a new skill replaces the old one along with its
    // remaining turns.
    if (known == _dropSkill.end())
        _dropSkill.push_back(skill);
    else
        *known = skill;
}

bool ZibuManager::IsDropSpecial() const {
    return std::ranges::any_of(_dropSkill, [](const SkillDropSpecial& skill) { return skill.Turns > 0; });
}

// Draws the special pieces for one drop. Those that find no room in it are lost.
void ZibuManager::ProcessSpecialDropSkill() {
    // Used-up skills are removed before the draw and turns are counted down after it, so a skill
    // with Turns 1 still works in this drop.
    std::erase_if(_dropSkill, [](const SkillDropSpecial& skill) { return skill.Turns < 1; });
    _dropSpecialQueue.fill(0);
    for (SkillDropSpecial& skill : _dropSkill) {
        for (int32_t i = 0; i < skill.TotalDrop; ++i)
            if (CommonFunc::RandomFloat(0, 1) <= skill.Rate)
                ++_dropSpecialQueue[static_cast<int32_t>(skill.TargetType)];
        --skill.Turns;
    }
}

PieceSpecial ZibuManager::GetDropSpecialBySkill() {
    // The order sets which special goes first: with one Bomb and two Blasts queued, the calls give
    // Bomb, Blast, Blast, then Single.
    for (const PieceSpecial special : {PieceSpecial::HyperBlast, PieceSpecial::HyperBomb, PieceSpecial::XBomb,
                                       PieceSpecial::Bomb, PieceSpecial::Blast}) {
        int32_t& left = _dropSpecialQueue[static_cast<int32_t>(special)];
        if (left < 1) continue;
        --left;
        return special;
    }
    return PieceSpecial::Single;
}

}  // namespace game
