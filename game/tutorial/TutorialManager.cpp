/*
 * Answers the battle's questions about the tutorial from the script given to SetSetting: which
 * pieces to place, which links are allowed, which talk is due. Without a script the queries fall
 * back to neutral answers, and many also do so while IsFinished is set. The script itself is never
 * changed; the only progress kept here is dropped_, which GetDropPiece advances. Public methods
 * that take a turn subtract 1 before they look it up, while those with a turnIndex use it as it
 * is.
 */
#include "game/tutorial/TutorialManager.h"

#include <algorithm>

#include "framework/shared/Constants.h"

namespace game {
namespace {

// Numbers cells row by row, so (2, 1) becomes 2 + PUZZLE_WIDTH. The empty cell gives -1, which is
// no cell's index.
int32_t IndexOf(Int2 cell) { return cell == Int2::Empty ? -1 : cell.X + cell.Y * Constants::PUZZLE_WIDTH; }

}  // namespace

void TutorialManager::SetSetting(TutorialPuzzleSetting setting) {
    // Sized before the setting is moved away, with one entry per turn, so that Turn's range check
    // also covers dropped_. All counters start again at 0.
    dropped_.assign(setting.Turns.size(), {});
    setting_ = std::make_shared<TutorialPuzzleSetting>(std::move(setting));
}

bool TutorialManager::IsUseApi() const {
    return IsFinished || (setting_ && (setting_->QuestId == 101 || setting_->QuestId == 102));
}

bool TutorialManager::IsFreeQuest() const { return IsUseApi() || (setting_ && setting_->QuestId == 9803); }

bool TutorialManager::IsAreaZeroLastBoss(int32_t turn) const {
    return !IsFinished && setting_ && setting_->AreaId == 98 && setting_->QuestId == 9803 &&
           turn >= AREA_ZERO_BOSS_TURN;
}

bool TutorialManager::IsShowUI() const { return IsFinished || !setting_ || setting_->ShowItem; }

bool TutorialManager::IsAllowSkill() const { return IsFinished || !setting_ || setting_->AllowSkill; }

const std::vector<int32_t>* TutorialManager::GetCurrentCharas() const {
    if (IsFinished || !setting_) return nullptr;
    // A list that holds only ids of 0 or below counts as no party.
    const bool any = std::ranges::any_of(setting_->Charas, [](int32_t id) { return id > 0; });
    return any ? &setting_->Charas : nullptr;
}

int32_t TutorialManager::GetTutorialEnemyAp(int32_t index) const {
    if (IsFinished || !setting_ || index < 0 || index >= static_cast<int32_t>(setting_->EnemyAp.size()))
        return -1;
    return setting_->EnemyAp[index];
}

TutorialPieceDrop TutorialManager::GetTutorialPiece(int32_t x, int32_t y) const {
    // Layout begins with the top row, while y = 0 is the bottom one. At y = PUZZLE_HEIGHT - 1 the
    // index is just x; at y = 0 it lies in the last row. Beyond the layout a default piece is
    // returned.
    const int32_t fromTop = (Constants::PUZZLE_HEIGHT - 1 - y) * Constants::PUZZLE_WIDTH + x;
    if (!setting_ || fromTop < 0 || fromTop >= static_cast<int32_t>(setting_->Layout.size())) return {};
    return ConverIntToDropPiece(setting_->Layout[fromTop]);
}

std::optional<TutorialPieceDrop> TutorialManager::GetDropPiece(int32_t turn, int32_t column) {
    const auto* script = Turn(turn - 1);
    if (!script) return std::nullopt;
    const auto drops = std::ranges::find(script->DropSet, column, &TutorialPuzzleSetting::DropData::Column);
    if (drops == script->DropSet.end()) return std::nullopt;
    // Counts per turn and column. With a Drop of {3, 5}, the first call gives 3, the second 5 and
    // the third nothing. at() throws if the script names a column outside 0 to 6.
    size_t& next = dropped_[turn - 1].at(column);
    if (next >= drops->Drop.size()) return std::nullopt;
    return ConverIntToDropPiece(drops->Drop[next++]);
}

bool TutorialManager::IsMatchLink(int32_t turn, Int2 tapped) const {
    // A tap is compared as a path of one cell, so it matches only when the target is exactly that
    // cell.
    return IsMatchLink(turn, std::vector<int32_t>{IndexOf(tapped)});
}

bool TutorialManager::IsMatchLink(int32_t turn, const std::vector<int32_t>& path) const {
    const auto* target = GetTurnLinkTarget(turn - 1);
    // The order counts: for the target {1, 2, 3}, the path {3, 2, 1} doesn't match. A turn without
    // a target allows any path.
    return !target || *target == path;
}

bool TutorialManager::IsInLink(int32_t turn, Int2 cell) const {
    const auto* target = GetTurnLinkTarget(turn - 1);
    return !target || std::ranges::find(*target, IndexOf(cell)) != target->end();
}

// The turn's own commands come first. EndWave belongs to no turn and is tried even when turnIndex
// is out of range.
const TutorialPuzzleSetting::Command* TutorialManager::GetTurnCommand(int32_t turnIndex,
                                                                      std::string_view timing) const {
    if (const auto* turn = Turn(turnIndex))
        for (const auto& command : turn->CommandSet)
            if (command.Timing == timing) return &command;
    return setting_ && setting_->EndWave.Timing == timing ? &setting_->EndWave : nullptr;
}

const std::vector<int32_t>* TutorialManager::GetTurnLinkTarget(int32_t turnIndex) const {
    const auto* turn = Turn(turnIndex);
    return turn && !turn->LinkTarget.empty() ? &turn->LinkTarget : nullptr;
}

// The pointer leads into setting_, as do those that the getters return, so it must not be kept
// across SetSetting or ClearSetting.
const TutorialPuzzleSetting::TurnAction* TutorialManager::Turn(int32_t turnIndex) const {
    if (!setting_ || turnIndex < 0 || turnIndex >= static_cast<int32_t>(setting_->Turns.size()))
        return nullptr;
    return &setting_->Turns[turnIndex];
}

TutorialPieceDrop TutorialManager::ConverIntToDropPiece(int32_t code) {
    // Positive codes are cast to the attribute without a range check. Of the rest, 0, -1 and all
    // below -5 become a Blast.
    if (code > 0) return {static_cast<ZibuAttribute>(code), PieceSpecial::Single};
    switch (code) {
        case -2:
            return {ZibuAttribute::None, PieceSpecial::Bomb};
        case -3:
            return {ZibuAttribute::None, PieceSpecial::XBomb};
        case -4:
            return {ZibuAttribute::None, PieceSpecial::HyperBomb};
        case -5:
            return {ZibuAttribute::None, PieceSpecial::HyperBlast};
        default:
            return {ZibuAttribute::None, PieceSpecial::Blast};
    }
}

}  // namespace game
