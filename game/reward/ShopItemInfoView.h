#pragma once

#include <cstdint>

#include "data/masterdata/PackObj.h"
#include "engine/controls/Button.h"
#include "engine/graphics/Image.h"
#include "engine/graphics/Text.h"
#include "engine/objects/Fields.h"
#include "game/reward/Rarity.h"

namespace game {

// A card for one thing of a pack. Characters and avatar pictures are shown as portraits, all else with its
// number.
class ShopItemInfoView : public engine::Component {
public:
    enum ShowInfo { RARITY = 0, NONE = 1 };

    void Set(const Msg::PackObjData& data, ShowInfo info);
    void Set(const PackObj& data, ShowInfo info);
    // The shop's picture of a thing, by its PackObjType.
    static engine::SpriteRef IconOf(int32_t type, int32_t id);
    void Awake() override;

private:
    void ShowPortrait(ShowInfo info);
    void ShowItem(ShowInfo info);
    void OpenDetails() const;

    engine::Field<engine::Object> _Chara{this, "_Chara"}, _Item{this, "_Item"};
    engine::Field<engine::Image> _ImgChara{this, "_ImgChara"}, _ImgItem{this, "_ImgItem"};
    engine::Field<Rarity> _CharaRarity{this, "_CharaRarity"}, _ItemRarity{this, "_ItemRarity"};
    engine::Field<engine::Text> _ItemNum{this, "_ItemNum"};
    engine::Field<engine::Text> _GeneralItemEffect{this, "_GeneralItemEffect"};
    engine::Field<engine::Image> _ImgAttribute{this, "_ImgAttribute"};
    engine::Field<engine::Button> _btnChara{this, "_btnChara"}, _btnItem{this, "_btnItem"};
    PackObj itemData;
};

}  // namespace game
