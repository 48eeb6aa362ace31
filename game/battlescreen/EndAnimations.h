#pragma once

#include <optional>

#include "engine/objects/Component.h"
#include "game/battle/ClearData.h"

namespace game {

// Show the end of a battle. OnComplete opens the result (BattleResults), or the town after a titan.
class ZibuVictoryAnimation : public engine::Component {
public:
    void Play(const PuzzleClearData* dropData);  // none when nothing is known of the gains
    void Play(const PvpClearData& dropData);
    void OnComplete();
    void OnVictory() {}  // called by animation clips

private:
    void PlayVoice() const;

    std::optional<PuzzleClearData> _dropData;
    PvpClearData _pvpData;
};

class ZibuDefeatAnimation : public engine::Component {
public:
    void Play() { OnComplete(); }
    void Play(const PvpClearData& dropData);
    void OnComplete();
    void OnDefeat();  // called by animation clips

private:
    PvpClearData _pvpData;
};

}  // namespace game
