#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "engine/controls/Button.h"
#include "engine/controls/RecyclingList.h"
#include "engine/graphics/Image.h"
#include "engine/graphics/Text.h"
#include "framework/widget/LocalizeText.h"
#include "game/reward/Rarity.h"

namespace game {

// A hero or a piece of equipment that was made.
struct ResultData {
    int32_t Id = 0, MstId = 0;  // of a hero
    engine::SpriteRef Image;
    std::string NameId;  // empty when the master data lack it: then only the picture is shown
    int32_t Quantity = 0;
    int32_t Attribute = 0, Rarity = 0;
};

class ResultView : public engine::ListCell {
public:
    // Hidden, as the template of a list.
    static ResultView* Create(std::string_view path, engine::Object* parent);
    void Set(const ResultData& entry);
    int32_t Id() const { return id_; }

    void Awake() override;

private:
    // Cards for equipment have fewer parts.
    engine::Field<engine::Image> _panelBack{this, "_panelBack", engine::Optional},
        _panelFront{this, "_panelFront", engine::Optional};
    engine::Field<engine::Image> _icon{this, "_icon"}, _attribute{this, "_attribute"};
    engine::Field<LocalizeText> _name{this, "_name"};
    engine::Field<engine::Text> _quantity{this, "_quantity", engine::Optional};
    engine::Field<Rarity> _rarity{this, "_rarity"};
    engine::Field<engine::Button> _helpButton{this, "_helpButton", engine::Optional};
    int32_t id_ = 0;
};

}  // namespace game
