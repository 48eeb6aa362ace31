#pragma once

#include "engine/controls/Button.h"
#include "engine/graphics/Image.h"
#include "engine/graphics/Text.h"
#include "engine/objects/Fields.h"
#include "framework/widget/LocalizeText.h"
#include "game/gacha/GachaUtility.h"

namespace game {

class GachaListView;

// One offer of the gacha: its picture, until when it lasts, what a draw costs, and the buttons that draw.
class GachaBannerView : public engine::Component {
public:
    static GachaBannerView* Create(GachaListView* list, int32_t eventGachaId, engine::Object* parent);
    // A banner that only informs about the offer and its odds: nothing can be drawn from it.
    static GachaBannerView* CreateIntro(int32_t eventGachaId, engine::Object* parent) {
        return Create(nullptr, eventGachaId, parent);
    }

    int32_t GachaEventId = 0;
    void Refresh(bool isUpdateBanner);
    // Whether the player can use the free draw of the day now.
    static bool CanPlayFreeGacha(int32_t eventGachaId, const GachaMstData& gacha);

    void Awake() override;

private:
    const GachaMstData* Gacha() const { return GachaUtility::GetGachaMstData(GachaEventId); }
    void LoadPictures(const GachaMstData& gacha);
    void ShowBanner(engine::SpriteRef picture);
    void ShowFreeGacha();
    void UpdateFreeGachaTime();
    GachaCostType CostTypeOf(int32_t count) const;  // what pays for that many draws
    void RefreshCostButton();
    void RefreshSwitchButton();
    void OnSwitchResource();

    void OnGacha(int32_t count);
    void AskAndDraw(int32_t count);
    void OnRedraw();
    void OnGachaProb();

    engine::Field<engine::Image> _banner{this, "_banner"}, _bannerTitle{this, "_bannerTitle"},
        _imgResource{this, "_imgResource"};
    engine::Field<engine::Text> _textPeriod{this, "_textPeriod"}, _textGachaInfo{this, "_textGachaInfo"},
        _textFree{this, "_textFree"}, _textRedraw{this, "_textRedraw"};
    engine::Field<LocalizeText> _textName{this, "_textName"};
    engine::Field<engine::Button> _btnGachaOneTime{this, "_btnGachaOneTime"},
        _btnGacha10Time{this, "_btnGacha10Time"}, _btnFreeGacha{this, "_btnFreeGacha"},
        _btnRedrawGacha{this, "_btnRedrawGacha"}, _btnGachaProb{this, "_btnGachaProb"},
        _btnSwitchResource{this, "_btnSwitchResource"};
    engine::Field<engine::Object> _gemResource{this, "_gemResource"}, _periodPanel{this, "_periodPanel"},
        _redrawCost{this, "_redrawCost"}, _redrawInfo{this, "_redrawInfo"};

    engine::Ref<GachaListView> gachaListView;
    GachaCostType gachaCostType = GachaCostType::GEM;  // the player's choice, if the offer takes gems
    engine::Timer countdown_;
};

}  // namespace game
