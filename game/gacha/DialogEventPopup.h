#pragma once

#include <string>

#include "engine/controls/Button.h"
#include "engine/graphics/Image.h"
#include "engine/graphics/Text.h"
#include "engine/objects/Fields.h"
#include "framework/dialog/DialogBehaviour.h"
#include "framework/util/DateTime.h"
#include "framework/widget/LocalizeText.h"
#include "game/reward/Rarity.h"

namespace Msg {
class EventGacha;
}

namespace game {

// Shows an offer of the gacha to a player who comes home, with one of the heroes that he can draw. Only the
// dialog's buttons close it.
class DialogEventPopup : public DialogBehaviour {
public:
    // Only one of the two is called: onOk when the player goes to the offer, onClose when he closes it.
    void SetGacha(const Msg::EventGacha& gacha, Action onOk, Action onClose);
    static std::string GetRemainTimeString(const DateTime& end);

    bool Close() override { return false; }
    void FadeIn(Action onComplete) override { onComplete(); }
    void FadeOut(Action onComplete) override { onComplete(); }

private:
    void ShowChara(int32_t charaMstId, engine::Vec3 position, bool isFlipped);
    void LoadDecoration(int32_t decorationId, std::string_view color);

    engine::Field<LocalizeText> _title{this, "_title"}, _charaName{this, "_charaName"};
    engine::Field<engine::Button> _btnOk{this, "_btnOk"}, _btnClose{this, "_btnClose"};
    engine::Field<engine::Object> _timeSale{this, "_timeSale"}, _osvekAnchor{this, "_osvekAnchor"};
    engine::Field<engine::Text> _timeDate{this, "_timeDate"};
    engine::Field<Rarity> _rarity{this, "_rarity"};
    engine::Field<engine::Image> _attrIcon{this, "_attrIcon"}, _decoBg{this, "_decoBg"},
        _decoTopRight{this, "_decoTopRight"}, _decoTopLeft{this, "_decoTopLeft"},
        _decoBottomLeft{this, "_decoBottomLeft"}, _decoBottomRight{this, "_decoBottomRight"};
};

}  // namespace game
