#pragma once

#include "engine/Button.h"
#include "engine/Fields.h"
#include "engine/Text.h"
#include "framework/GameEvent.h"

namespace game {

// What the player owns, along the upper edge of the town, where whatever is collected flies to; and the ways to
// heroes, quests, dungeons and options.
class TownResources : public engine::Component {
public:
    void Awake() override;
    void Start() override;
    void OnDestroy() override;

private:
    void Refresh();

    engine::Field<engine::Button> _btnOption{this, "_btnOption"}, _btnChara{this, "_btnChara"},
        _btnQuest{this, "_btnQuest"}, _btnDungeon{this, "_btnDungeon"};
    engine::Field<engine::Object> _riceIcon{this, "_riceIcon"}, _ironIcon{this, "_ironIcon"},
        _elixirIcon{this, "_elixirIcon"}, _recruitIcon{this, "_recruitIcon"};
    engine::Field<engine::Text> _name{this, "_name"}, _level{this, "_level"}, _gems{this, "_gems"},
        _rice{this, "_rice"}, _iron{this, "_iron"}, _recruits{this, "_recruits"}, _elixir{this, "_elixir"};
};

}  // namespace game
