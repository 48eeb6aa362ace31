#pragma once

#include <functional>
#include <string>
#include <string_view>

#include "data/protocol/schema/GameEnum.pb.h"
#include "engine/controls/Button.h"
#include "engine/graphics/Image.h"
#include "engine/objects/Fields.h"
#include "framework/widget/LocalizeText.h"
#include "game/assets/AsyncImage.h"

namespace game {

// A rank in the tree of a research branch.
class ResearchNode : public engine::Component {
public:
    using NodeAction = std::function<void(Msg::AcademyResearchType branch, int32_t rank)>;

    bool IsLock = false;  // the academy's level is too low; set before Set
    int32_t Rank = 0;

    static ResearchNode* Create(engine::Object* parent);
    // The icon is a picture's path, or the id of a battle item for the factory's branch. A locked node, and
    // one without icon, keeps its padlock.
    void Set(Msg::AcademyResearchType branch, int32_t rank, std::string_view nameId,
             const std::string& iconPath, NodeAction onTap);
    // Shows a researched rank as finished, and replaces the action for taps. Does nothing for other ranks.
    void SetFinish(bool isFinished, NodeAction onTap);
    void SetCurrent();  // marks the rank that can be researched next

private:
    void LoadIcon(const std::string& path, bool isItem);

    engine::Field<engine::Button> _button{this, "_button"};
    AsyncImage _icon{this, "_icon"};
    engine::Field<engine::Image> _effect{this, "_effect"};
    engine::Field<engine::Object> _hexagonFrame{this, "_hexagonFrame"}, _lock{this, "_lock"},
        _glow{this, "_glow"}, _yellowGlow{this, "_yellowGlow"}, _progressionText{this, "_progressionText"};
    engine::Field<LocalizeText> _nameText{this, "_nameText"};
    NodeAction action;
};

}  // namespace game
