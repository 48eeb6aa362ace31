#pragma once

#include <functional>

#include "game/chara/CharaView.h"
#include "game/chara/growth/EnhanceCharacterDirection.h"
#include "game/chara/growth/EnhanceCharacterResult.h"

namespace game {

// The presentation after a level-up or an ascension: first what was used for it, then how much stronger the
// character is. The server's answer has changed the player's data before. The page that plays the
// presentation has to hide itself meanwhile:
//
//     if (auto* presentation = EnhanceCharacterPlayController::Create()) {
//         co_await presentation->Setup(parameter);
//         presentation->Play([this] { ShowPage(); }, false);
//     }
class EnhanceCharacterPlayController : public engine::Component {
public:
    static EnhanceCharacterPlayController* Create();

    engine::Routine Setup(EnhanceDirectorPlayParameter playParam);
    // With isTutorial, onPlayEnd isn't called, and the result stays until the tutorial goes on.
    void Play(std::function<void()> onPlayEnd, bool isTutorial);

    bool IsEnd = false;  // in the tutorial: the result is shown and asks for a tap

    void OnDestroy() override;

private:
    engine::Routine SetupChara();
    void PlayResult(std::function<void()> onPlayEnd, bool isTutorial);
    void End(const std::function<void()>& onPlayEnd);

    engine::Field<engine::Object> _characterRoot{this, "_characterRoot"}, _parts{this, "_parts"};
    EnhanceDirectorPlayParameter _playParam;
    engine::Ref<EnhanceCharacterDirection> _directionPlayer;
    engine::Ref<EnhanceCharacterResult> _resultPlayer;
    engine::Ref<CharaView> _charaView;
};

}  // namespace game
