#pragma once

#include <initializer_list>
#include <string>
#include <string_view>
#include <vector>

#include "engine/objects/Object.h"
#include "framework/shared/ParameterManager.h"
#include "game/board/ZibuManager.h"
#include "tests/support/Driver.h"

// Boards as text, for tests: a row for each of the board's, the top one first, a letter for each piece.
//
//     r b g y p   plain ones, by colour
//     B X I       Bomb, XBomb and Blast
//     H N         HyperBomb and HyperBlast
//     .           a special piece that a path has merged away
using Rows = std::vector<std::string>;

inline constexpr std::string_view PlainLetters = " rbgyp", SpecialLetters = " BXIHN";

inline char LetterOf(game::ZibuAttribute type, game::PieceSpecial special) {
    if (type == game::ZibuAttribute::Empty) return '.';
    return special == game::PieceSpecial::Single ? PlainLetters[static_cast<size_t>(type)]
                                                 : SpecialLetters[static_cast<size_t>(special)];
}

inline void Fill(game::ZibuManager& board, const Rows& rows) {
    for (game::PieceHex* piece : board.PieceArray()) {
        const char letter = rows[rows.size() - 1 - piece->Coordinate.Y][piece->Coordinate.X];
        const size_t special = SpecialLetters.find(letter);
        const bool isSpecial = special != std::string_view::npos;
        piece->SpecialType = static_cast<game::PieceSpecial>(isSpecial ? special : 0);
        piece->Type = static_cast<game::ZibuAttribute>(isSpecial ? 0 : PlainLetters.find(letter));
    }
}

inline Rows Read(const game::ZibuManager& board) {
    Rows rows(game::BoardSize.Y, std::string(game::BoardSize.X, '?'));
    for (const auto& column : board.PieceInfos())
        for (const game::PieceHex* piece : column)
            rows[rows.size() - 1 - piece->Coordinate.Y][piece->Coordinate.X] =
                LetterOf(piece->Type, piece->SpecialType);
    return rows;
}

// The marked cells as text: "x" and ".".
template <class Cells>
Rows Marked(const Cells& cells) {
    Rows rows(game::BoardSize.Y, std::string(game::BoardSize.X, '.'));
    for (const game::Int2 cell : cells) rows[rows.size() - 1 - cell.Y][cell.X] = 'x';
    return rows;
}
inline Rows Marked(const game::CellFlags& cells) {
    std::vector<game::Int2> marked;
    for (int i = 0; i < game::BoardCells; ++i)
        if (cells[i]) marked.push_back({i % game::BoardSize.X, i / game::BoardSize.X});
    return Marked(marked);
}

// A board with the game's rules, and nothing around it.
class BoardTest : public testing::Test {
protected:
    Driver driver;
    game::ParameterInGame& rules = engine::Object::Make("Rules").Add<game::ParameterManager>().Parameters;
    game::ZibuManager& board = engine::Object::Make("Board").Add<game::ZibuManager>();
};
