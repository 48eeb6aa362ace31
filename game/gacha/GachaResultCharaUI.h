#pragma once

#include "engine/controls/Button.h"
#include "engine/graphics/Image.h"
#include "engine/graphics/Text.h"
#include "engine/motion/Tween.h"
#include "engine/objects/Fields.h"
#include "game/assets/AsyncImage.h"
#include "game/gacha/GachaUtility.h"

namespace game {

// The card of a drawn character or piece of equipment, in a frame for its rarity. A tap on a character opens
// its details.
class GachaResultCharaUI : public engine::Component {
public:
    void Set(const GachaResult& result, bool isRedrawGacha);
    // Shows the results on the cards below an object, and hides the cards that are left over.
    static void SetAll(const engine::Object& cards, const GachaResults& results, bool isRedrawGacha);

    void Awake() override;

private:
    void SetChara(int32_t charaMstId);
    void SetEquip(int32_t equipMstId);
    // Shows the frame for that rarity, in the attribute's colour, and hides the others. Returns its picture.
    AsyncImage& ShowFrame(int32_t rarity, int32_t attribute);
    void ShowNew(int64_t owned);  // how many the player has
    void OnTap() const;

    engine::Field<engine::Button> CharaLv1{this, "CharaLv1"}, CharaLv4{this, "CharaLv4"},
        CharaLv5{this, "CharaLv5"};
    AsyncImage iconLv1{this, "CharaLv1/Mask/Character"}, iconLv4{this, "CharaLv4/Mask/Character"},
        iconLv5{this, "CharaLv5/Mask/Character"};
    engine::Field<engine::Image> Attribute{this, "Attribute"};
    engine::Field<engine::Text> newText{this, "newText"};
    GachaResult result_;
    bool isRedrawGacha_ = false;
    int32_t mstId = 0;
    engine::Tween pulse_;
};

}  // namespace game
