#pragma once

#include "engine/graphics/Image.h"
#include "engine/graphics/Text.h"
#include "engine/objects/Fields.h"
#include "game/chara/CharaAscenssion.h"
#include "game/reward/Rarity.h"

namespace Msg {
class PvpCharaData;
}

namespace game {

struct CharaDataShadow;

// The card of a hero in the arena. Each team has five of them in a row, alternately at the upper and the
// lower edge of their slots.
class PvpCharaCard : public engine::Component {
public:
    void SetupCharaSelfDeck(const CharaDataShadow* chara, int slot);  // nullptr: an empty card
    void SetupPeerChara(const Msg::PvpCharaData& chara, int slot);

private:
    void Show(int32_t charaMstId, int32_t level, int32_t gradeUpCount, int slot);

    engine::Field<engine::Image> _rect{this, "Rect"}, _icon{this, "IconMask/Icon"};
    engine::Field<engine::Image> _attributeFrame{this, "AttributeFrame"}, _attribute{this, "Attribute"};
    engine::Field<Rarity> _rarity{this, "Rarity"};
    engine::Field<engine::Text> _level{this, "Level"};
    engine::Field<CharaAscenssion> _grade{this, "Grade"};
    engine::Setting<std::string> _blankIcon{this, "_blankIcon"};
};

}  // namespace game
