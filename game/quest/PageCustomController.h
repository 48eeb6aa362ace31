#pragma once

#include "engine/objects/Fields.h"
#include "framework/scene/PageController.h"

namespace game {

// The pages of the scenes that lead into battle: those about the quest, and above them those about
// characters.
class PageCustomController : public PageController {
public:
    static PageCustomController* Of();  // the present scene's
    engine::Object* NodeForQuest() const { return _nodeForQuest.Get(); }
    engine::Object* NodeForChara() const { return _nodeForChara.Get(); }

    void Awake() override;

private:
    engine::Field<engine::Object> _nodeForQuest{this, "_nodeForQuest"}, _nodeForChara{this, "_nodeForChara"};
};

}  // namespace game
