#pragma once

#include <string>

#include "engine/objects/Fields.h"
#include "game/story/RendlEngine.h"

namespace game {

// Loads a chapter by its name, and makes the engine ready for it.
class RendlEngineStarter : public engine::Component {
public:
    RendlEngine& Engine() const { return *_engine; }
    // True until a chapter has been requested and loaded.
    bool IsLoading() const { return !hasStarted_ || isLoading_ || _engine->IsLoading(); }

    // Reports a chapter that is missing or damaged; the engine then has nothing to play.
    engine::Routine LoadScenarioCustom(std::string chapterName);

private:
    engine::Field<RendlEngine> _engine{this, "_engine"};
    bool hasStarted_ = false, isLoading_ = false;
};

}  // namespace game
