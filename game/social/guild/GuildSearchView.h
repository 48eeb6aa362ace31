#pragma once

#include <optional>
#include <string>

#include "engine/controls/InputField.h"
#include "engine/controls/Toggle.h"
#include "engine/graphics/Text.h"
#include "framework/widget/CustomButton.h"
#include "game/social/SelectMenu.h"

namespace game {

// The form that searches for guilds, either by a part of their name or by conditions.
class GuildSearchView : public engine::Component {
public:
    struct SearchData {
        std::string Name;
        // The conditions; empty in a search by name.
        std::optional<int32_t> GigantPointMin, LanguageId, TrophyMin;
        std::optional<bool> IsEnableJoinOnly;
    };

    engine::Event<bool> OnOpened;  // true when the conditions open, false when they close

    SearchData GetSearchData() const;

    void Awake() override;

private:
    void SetIsOpen(bool isOpen);
    void UpdateSwitchButton(bool isOn);
    void UpdateSelectedLanguage(int32_t language);

    engine::Field<CustomButton> _btnNameSearch{this, "_btnNameSearch"};
    engine::Field<engine::InputField> _inputName{this, "_inputName"};
    engine::Field<engine::Button> _btnOpenPanel{this, "_btnOpenPanel"},
        _btnClosePanel{this, "_btnClosePanel"}, _btnLanguage{this, "_btnLanguage"};
    engine::Field<engine::Object> _conditionPanelTr{this, "_conditionPanelTr"};
    engine::Field<engine::Text> _selectedLanguage{this, "_selectedLanguage"};
    engine::Field<SelectMenu> _minGigantPoint{this, "_minGigantPoint"}, _minTrophy{this, "_minTrophy"};
    engine::Field<engine::Toggle> _enableJoinSwitch{this, "_enableJoinSwitch"};

    int32_t _currentLangId = 0;
    bool _isOpenDetailPanel = false;
};

}  // namespace game
