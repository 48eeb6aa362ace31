/*
 * Fetches a chapter by name, hands it to the engine's Boot, and takes over the player's message
 * speed once that is done.
 */
#include "game/story/RendlEngineStarter.h"

#include "engine/base/Log.h"
#include "framework/shared/ParameterManager.h"
#include "game/assets/AssetManager.h"
#include "game/story/RendlUtility.h"

namespace game {

engine::Routine RendlEngineStarter::LoadScenarioCustom(std::string chapterName) {
    hasStarted_ = isLoading_ = true;
    std::shared_ptr<const Chapter> chapter;
    co_await AssetManager::Instance()->Load<Chapter>(RendlUtility::ChapterFolder + ("/" + chapterName),
                                                     [&chapter](const auto& found) { chapter = found; });
    // From here on the engine's own flag reports the loading, since Boot raises it as its first
    // step.
    isLoading_ = false;
    if (!chapter) {
        engine::Log::Error("No scenario data to play");
        co_return;
    }
    co_await _engine->Boot(chapter);
    _engine->Config.MessageSpeed = ParameterManager::Instance()->GameOptions.MessageSpeed;
}

}  // namespace game
