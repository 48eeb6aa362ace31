#pragma once

#include "engine/graphics/Image.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Routine.h"
#include "framework/widget/LocalizeText.h"
#include "game/assets/AsyncImage.h"
#include "game/chara/CharaAscenssion.h"
#include "game/gacha/GachaCharaCutin.h"
#include "game/gacha/GachaUtility.h"
#include "game/reward/Rarity.h"

namespace game {

class CharaView;

// A single result of a draw, in large (gacha/Result): a character's figure or a piece of equipment, with its
// name.
class DrawnView : public engine::Component {
public:
    void Show(const GachaMstData* gacha, const GachaResult& result);
    // The picture of the title for heroes of that rarity; nullptr when it is missing.
    static engine::SpriteRef Title(int32_t rarity);

private:
    void updateUI(const CharaMstData& chara);
    void updateUI(const EquipMstData& equip);
    void ShowTitle(engine::SpriteRef title);
    void ShowName(const std::string& nameId, int32_t rarity, int32_t attribute);
    engine::Routine MakeFigure(int32_t charaMstId, int32_t attribute);
    // Puts a figure into the middle, and enlarges one that is smaller than the others.
    static void Fit(CharaView& chara);

    // Whether figures are centred and enlarged. Otherwise each keeps its own place and size.
    engine::Setting<bool> _fitsFigure{this, "_fitsFigure", false};
    engine::Field<engine::Image> imgTitle{this, "imgTitle"}, charaNameBg{this, "charaNameBg"},
        charaAttribute{this, "charaAttribute"};
    AsyncImage imgEquip{this, "imgEquip"};
    engine::Field<engine::Object> charaNode{this, "charaNode"}, charaShadow{this, "charaShadow"};
    engine::Field<Rarity> charaRarity{this, "charaRarity"};
    engine::Field<LocalizeText> charaName{this, "charaName"};
    engine::Field<CharaAscenssion> charaAscenssion{this, "charaAscenssion"};
    engine::Fields<GachaCharaCutin> CharaCutin{this, "CharaCutin"};  // close-ups, where the layout has any
};

}  // namespace game
