#pragma once

#include "engine/controls/Button.h"
#include "engine/controls/ScrollView.h"
#include "engine/graphics/Image.h"
#include "engine/graphics/Text.h"
#include "framework/dialog/DialogBehaviour.h"
#include "framework/widget/LocalizeText.h"
#include "game/shop/ShopManager.h"
#include "game/town/BuildingBalloon.h"

// One of the items that a VIP pass brings each day.
namespace game {

class VipObjectInfo : public engine::Component {
public:
    void SetShopItemData(const ShopItemData& item);

private:
    engine::Field<engine::Image> _imgItemIcon{this, "_imgItemIcon"};
    engine::Field<engine::Text> _textItemNum{this, "_textItemNum"}, _textItemInfo{this, "_textItemInfo"};
};

// Shows the items that the player's VIP pass brings each day, and a button that takes them.
class DialogVipBonusReceive : public DialogBehaviour {
public:
    void SetShopVipMst(const ShopVipMst& pass);
    void Init() override;

private:
    engine::Routine Claim();

    engine::Field<engine::Text> _textStatus{this, "_textStatus"};
    engine::Field<engine::Object> _contentList{this, "_contentList"};
    engine::Field<engine::Button> _btnClaim{this, "_btnClaim"};
};

// Lies over the small titan in the town, which hands out the daily items of the player's VIP pass. Shows a
// balloon when they can be taken, else the time until then, and a warning before the pass ends.
class MiniTitanInfo : public engine::Component {
public:
    void Refresh();
    void SetBalloon(bool isShown);
    void OnCollect();

    void Awake() override;
    void Start() override { Refresh(); }

private:
    void SetLeftTime();
    void CheckEndTime();

    engine::Field<engine::Object> _balloonTransform{this, "_balloonTransform"},
        _infoPanel{this, "_infoPanel"}, _leftTime{this, "_leftTime"};
    engine::Field<engine::Text> _timeText{this, "_timeText"};
    engine::Field<LocalizeText> _infoText{this, "_infoText"};
    engine::Ref<BuildingBalloon> buildingBalloon;
};

}  // namespace game
