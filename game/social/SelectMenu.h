#pragma once

#include <string>
#include <vector>

#include "engine/controls/Button.h"
#include "engine/controls/DropDown.h"
#include "engine/objects/Fields.h"
#include "framework/widget/SortMenu.h"

namespace game {

// A drop-down list of texts, with arrows that choose the previous and the next text.
class SelectMenu : public engine::Component {
public:
    void SetSelectMenu(const std::vector<std::string>& menuList);  // text ids; the first is chosen
    void ChangeIndex(int index);                                   // clamped to the menu
    int Index() const { return index_; }
    void SetCustomTemplate(const CustomDropDownTemplate& look);

    void Awake() override;

private:
    engine::Field<engine::Button> _btnLeft{this, "_btnLeft"}, _btnRight{this, "_btnRight"};
    engine::Field<engine::Object> _iconLeftBtnDisable{this, "_iconLeftBtnDisable"},
        _iconRightBtnDisable{this, "_iconRightBtnDisable"};
    // Without it, the DropDown is a component of this object.
    engine::Field<engine::DropDown> _dropDown{this, "_dropDown", engine::Optional};
    int _countMax = 0, index_ = 0;
};

}  // namespace game
