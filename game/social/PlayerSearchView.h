#pragma once

#include "engine/controls/InputField.h"
#include "engine/graphics/Text.h"
#include "framework/widget/CustomButton.h"

namespace game {

// Finds a player by his id, and shows the player's own id, which he can give to friends.
class PlayerSearchView : public engine::Component {
public:
    engine::Event<bool> OnOpened;  // false: closed

    void Open() { Turn(true); }

    void Awake() override;

private:
    void Turn(bool isOpen);
    void SetIsOpen(bool isOpen);
    void Search();
    engine::Routine SearchPlayerProcess(int64_t vobId);

    engine::Field<engine::Button> _btnOpen{this, "_btnOpen"}, _btnClose{this, "_btnClose"},
        _btnCopy{this, "_btnCopy"};
    engine::Field<CustomButton> _btnSearch{this, "_btnSearch"};
    engine::Field<engine::InputField> _inputPlayerId{this, "_inputPlayerId"};
    engine::Field<engine::Object> _searchTr{this, "_searchTr"};
    engine::Field<engine::Text> _myId{this, "_myId"};
};

}  // namespace game
