#pragma once

#include <functional>
#include <memory>
#include <string>

#include "data/masterdata/DungeonMstDataManager.h"
#include "engine/graphics/Canvas.h"
#include "engine/graphics/Image.h"
#include "engine/graphics/Text.h"
#include "engine/objects/Fields.h"
#include "framework/widget/CustomButton.h"

namespace game::EventDungeon {

// A dungeon on the map of the open dungeons. If it has several difficulties, a tap first lets the player
// choose one.
class DungeonNode : public engine::Component {
public:
    std::function<void(DungeonNode& node, DungeonDifficulty difficulty)> OnButtonClick;
    std::shared_ptr<const IDungeonInfo> info;
    const DungeonAreaMst* dungeon = nullptr;

    void Setup(std::shared_ptr<const IDungeonInfo> dungeonInfo, const DungeonAreaMst& area);
    void ShowDifficulty(bool isShown);
    // In the order in which they are unlocked.
    const std::vector<const DungeonQuestMst*>& Quests(DungeonDifficulty difficulty) const;

    static std::string RarityText(const DungeonAreaMst& area);
    static engine::Color RarityColor(const DungeonAreaMst& area);

    void Awake() override;
    void Update() override;

private:
    void ShowIcon();
    bool IsNew() const;  // never entered
    void MakeDifficulties();
    void OnSelect();
    void OnClickLock(DungeonDifficulty difficulty) const;

    engine::Field<engine::Button> btn{this, "btn"};
    engine::Field<engine::Image> icon{this, "icon"}, bgEffect{this, "bgEffect"};
    engine::Field<engine::Text> dungeonName{this, "dungeonName"}, Rarity{this, "Rarity"};
    engine::Field<engine::Text> TimeLeft{this, "TimeLeft"};
    engine::Fields<engine::Image> effects{this, "effects"};  // what has the dungeon's colour
    engine::Field<engine::Object> newIcon{this, "newIcon"}, RarityBase{this, "RarityBase"};
    engine::Field<engine::CanvasGroup> Difficultys{this, "Difficultys"};
    engine::Field<CustomButton> Difficulty{this, "Difficulty"};  // the template of their buttons
    engine::Tween fading_;
};

}  // namespace game::EventDungeon
