/*
 * Answers questions about the battle to start by looking up its waves and background through
 * GameHooks. A dungeon's quest takes precedence over the normal one named by AreaId and QuestId.
 * The waves are looked up anew for each query, so a changed field shows in the next answer.
 */
#include "framework/shared/PuzzleParameter.h"

#include <optional>

#include "framework/shared/GameHooks.h"

namespace game {
namespace {

// None when there is neither a dungeon's quest nor a normal one.
GameHooks::Waves Waves(const PuzzleParameter& parameter) {
    const GameHooks& hooks = GameHooks::Get();
    if (parameter.IsDungeon()) return hooks.DungeonWaves(*parameter.Dungeon);
    const NormalQuestMst* quest = parameter.Quest();
    return quest ? hooks.QuestWaves(*quest) : std::nullopt;
}

std::optional<GameHooks::Wave> FindWave(const PuzzleParameter& parameter, int32_t wave) {
    const auto waves = Waves(parameter);
    // Waves count from 0: with three of them, 2 is the last and 3 finds none, as does a negative
    // number.
    if (!waves || wave < 0 || wave >= static_cast<int32_t>(waves->size())) return {};
    return (*waves)[wave];
}

}  // namespace

void PuzzleParameter::Reset() {
    *this = {};
    // The assignment above sets both ids to 0, so the first quest has to be filled in after it.
    const auto first = GameHooks::Get().FirstQuest();
    AreaId = first.AreaId;
    QuestId = first.QuestId;
}

const NormalQuestMst* PuzzleParameter::Quest() const {
    return IsDungeon() ? nullptr : GameHooks::Get().GetNormalQuestMst(AreaId, QuestId);
}

int32_t PuzzleParameter::MaxWave() const {
    const auto waves = Waves(*this);
    return waves ? static_cast<int32_t>(waves->size()) : -1;
}

int32_t PuzzleParameter::WaveType(int32_t wave) const {
    const auto found = FindWave(*this, wave);
    return found ? found->WaveType : -1;
}

std::vector<int32_t> PuzzleParameter::MonsterIds(int32_t wave) const {
    const auto found = FindWave(*this, wave);
    return found ? found->MonsterIds : std::vector<int32_t>();
}

engine::SpriteRef PuzzleParameter::BG() const {
    const GameHooks& hooks = GameHooks::Get();
    if (IsDungeon()) return hooks.DungeonBackground();
    const NormalQuestMst* quest = Quest();
    return quest ? hooks.QuestBackground(*quest) : nullptr;
}

}  // namespace game
