#pragma once

#include <vector>

#include "engine/controls/Button.h"
#include "engine/graphics/Image.h"
#include "engine/objects/Fields.h"
#include "framework/dialog/DialogBehaviour.h"

namespace game {

// Presents the heroes that were drawn: a single one, or up to ten, one after another. It can be closed once
// all have been shown.
class DialogGachaPopup : public DialogBehaviour {
public:
    void GachaOne(int32_t charaMstId);
    void GachaTen(const std::vector<int32_t>& charaMstIds);

    void Init() override;
    bool Close() override { return false; }  // only the button closes it

private:
    engine::Field<engine::Button> _okButton{this, "_okButton"};
    engine::Field<engine::Object> _oneContainer{this, "_oneContainer"}, _tenContainer{this, "_tenContainer"};
    engine::Fields<engine::Image> _tenCharaImg{this, "_tenCharaImg"};
};

}  // namespace game
