#pragma once

#include <cstdint>
#include <vector>

namespace game {

enum class EnhanceMode : int32_t { LevelUp = 0, Ascension = 1 };
enum class LevelupResultType : int32_t { Success = 0, BigSuccess = 1, SuperSuccess = 2 };

// What the presentation of a level-up or an ascension shows: the character, what was used for it, and the
// values before.
struct EnhanceDirectorPlayParameter {
    static constexpr int32_t LevelupMaterialCardCount = 10, EvolutionMaterialCardCount = 5;

    int32_t _charaMstId = 0, _charaDataId = 0;
    EnhanceMode _mode = EnhanceMode::LevelUp;
    LevelupResultType _successType = LevelupResultType::Success;  // of a level-up
    std::vector<int32_t> _itemIdList;  // master ids of the fed characters, or of the materials
    bool _isEndDestroy = true;         // the presentation destroys itself at its end
    bool _isTapSkip = true;
    int32_t _prevAscensionUpCount = 0, _prevLevelParam = 0, _prevSkillLevelParam = 0;

    int32_t CardCount() const {
        return _mode == EnhanceMode::Ascension ? EvolutionMaterialCardCount : LevelupMaterialCardCount;
    }
};

}  // namespace game
