#pragma once

#include <functional>
#include <map>
#include <string>

#include "engine/controls/Button.h"
#include "engine/controls/ScrollView.h"
#include "engine/controls/Toggle.h"
#include "framework/dialog/ClosableDialog.h"

namespace game {

// Chooses the language of a guild, or of the guilds that the player looks for.
class DialogGuildLanguage : public ClosableDialog {
public:
    // `onChosen` is called when the dialog closes, with the old language unless the player has
    // confirmed another one.
    static void Open(int32_t current, bool isAddAllLanguage, std::function<void(int32_t)> onChosen);
    static std::string NameOf(int32_t language);

    void Init() override;

private:
    void Setup(bool isAddAllLanguage);
    void Add(int32_t language);

    engine::Field<engine::Button> _btnChange{this, "_btnChange"};
    engine::Field<engine::ScrollView> _scroller{this, "_scroller"};
    engine::Field<engine::Object> _listTemplateTr{this, "_listTemplateTr"};

    std::map<int32_t, engine::Ref<engine::Toggle>> _selectElementList;
    int32_t SelectLangId = 0, _currentLangId = 0;  // the result, and the marked row
};

}  // namespace game
