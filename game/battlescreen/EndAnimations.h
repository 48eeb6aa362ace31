#pragma once

#include <optional>

#include "engine/Component.h"
#include "game/battle/ClearData.h"

namespace game {

// The end of a battle: whoever shows its result is called, or a titan's place is left.
class ZibuVictoryAnimation : public engine::Component {
public:
    void Play(const PuzzleClearData* dropData);  // none when nothing is known of the gains
    void Play(const PvpClearData& dropData);
    void OnComplete();
    void OnVictory() {}  // for clips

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
    void OnDefeat();  // for clips

private:
    PvpClearData _pvpData;
};

}  // namespace game
