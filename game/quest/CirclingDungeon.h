#pragma once

#include <functional>
#include <span>

#include "data/masterdata/DungeonMstDataManager.h"
#include "engine/controls/Button.h"
#include "engine/graphics/Text.h"
#include "engine/objects/Fields.h"
#include "game/quest/QuestIcons.h"

// Circling dungeons can be played again and again. Each victory brings points, and those bring rewards.
namespace game::CirclingDungeon {

// A row of characters that earn more points in a dungeon.
class CirclingDungeonCharacters : public engine::Component {
public:
    static constexpr int InRow = 4;

    void Setup(std::span<const SpecialCharacter> shown);

private:
    void SetupCharacterIcon(engine::Object& slot, const SpecialCharacter& character);

    engine::Fields<engine::Object> characters{this, "characters"};
};

// A reward, and the points that it takes.
class CirclingDungeonReward : public engine::Component {
public:
    std::function<void(const EventDungeonReward& reward)> OnClick;

    void Setup(const EventDungeonReward& shown);
    void Awake() override;

private:
    engine::Field<RewardIconView> reward{this, "reward"};
    engine::Field<engine::Text> title{this, "title"}, desc{this, "desc"};
    engine::Field<engine::Button> button{this, "button"};
    engine::Field<engine::Object> complete{this, "complete"};
    const EventDungeonReward* mst = nullptr;
};

}  // namespace game::CirclingDungeon
