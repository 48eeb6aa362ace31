#pragma once

#include "data/masterdata/ZibuSkill.h"
#include "engine/graphics/Image.h"
#include "engine/objects/Fields.h"

namespace game {

// A buff's picture, in its element's colour, with an arrow and an emblem where the buff has them.
class BuffIcon : public engine::Component {
public:
    void Show(const ZibuBuff& buff);
    void Show(const engine::SpriteRef& icon);  // the picture alone
    void Hide() { GetObject().SetActive(false); }

private:
    engine::Field<engine::Image> _arrow{this, "Arrow"}, _center{this, "Attr"};
};

}  // namespace game
