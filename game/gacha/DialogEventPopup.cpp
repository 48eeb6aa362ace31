/*
 * Fills the popup of one offer from its master data: a title, the remaining time, one hero picked
 * from the offer's list, and a background with four corner pictures. SetGacha drives it all and
 * hands the rest to the other methods. It stops before touching a widget when the offer has no
 * master record. Missing heroes and pictures cost only their own part of the popup, which is
 * hidden or skipped.
 */
#include "game/gacha/DialogEventPopup.h"

#include "data/masterdata/CharaMstDataManager.h"
#include "data/masterdata/GachaMstDataManager.h"
#include "data/protocol/schema/GameData.pb.h"
#include "engine/base/FromText.h"
#include "engine/base/Random.h"
#include "framework/scene/TransitionManager.h"
#include "framework/shared/DateTimeUtil.h"
#include "framework/shared/StringExtension.h"
#include "framework/widget/ButtonExtension.h"
#include "game/assets/AssetManager.h"
#include "game/chara/CharaUtility.h"

namespace game {

void DialogEventPopup::SetGacha(const Msg::EventGacha& event, Action onOk, Action onClose) {
    const GachaMstData* gacha = GachaMstDataManager::Instance()->GetGachaMst(event.master_id());
    if (!gacha) return;
    _title->SetTextId(gacha->PopTitle);
    // Runs the button's action first and closes the dialog after it. The call names
    // DialogBehaviour::Close because this class overrides Close() to return false and do nothing
    // else, so a plain Close() would leave the dialog open.
    const auto bind = [this](engine::Button& button, Action action) {
        BindTap(button, [this, action = std::move(action)] {
            if (action) action();
            DialogBehaviour::Close();
        });
    };
    // The wrapper handed to bind is never empty, so onOk needs its own check here.
    bind(*_btnOk, [onOk = std::move(onOk)] {
        TransitionManager::Instance()->ChangeScene(TransitionManager::GACHA_SCENE);
        if (onOk) onOk();
    });
    bind(*_btnClose, std::move(onClose));

    // An end_time of 0 means that the offer has no end: the time display is hidden and its text is
    // left alone.
    _timeSale->SetActive(event.end_time() > 0);
    if (event.end_time() > 0)
        _timeDate->SetText(GetRemainTimeString(DateTimeUtil::ConvertUnixTimeToDateTime(event.end_time())));
    // The size is passed as the upper bound, so the pick relies on Range leaving that bound out:
    // three heroes give the index 0, 1 or 2.
    if (const auto& charas = gacha->PopCharaId; !charas.empty())
        ShowChara(charas[engine::Random::Range(0, static_cast<int>(charas.size()))], gacha->PopupCharaPos,
                  gacha->PopupCharaFlip);
    LoadDecoration(gacha->PopDecoId, gacha->PopupDecoBackgroundColor);
}

std::string DialogEventPopup::GetRemainTimeString(const DateTime& end) {
    const auto minutes = static_cast<int64_t>((end - DateTimeUtil::GetNowDateTime()).TotalSeconds()) / 60;
    constexpr int64_t Day = 24 * 60;
    const auto text = [](const char* id, int64_t first, int64_t second) {
        return Localize(id, first, second);
    };
    // From four days on, the date of the end is shown, below that the whole days, and within the
    // last day hours and minutes. 5760 minutes are exactly four days and give the date; 5759 give
    // 3 days, as the division drops the rest; 1439 give 23 and 59.
    if (minutes >= 4 * Day) return text("Notice_gahca_text_02", end.Month(), end.Day());
    if (minutes >= Day) return text("Notice_gahca_text_03", minutes / Day, 0);
    return text("Notice_gahca_text_04", minutes / 60, minutes % 60);
}

void DialogEventPopup::ShowChara(int32_t charaMstId, engine::Vec3 position, bool isFlipped) {
    const CharaMstData* chara = CharaMstDataManager::Instance()->GetMstById(charaMstId);
    // Set before the check below, so that an unknown hero hides the rarity and the attribute.
    _rarity->GetObject().SetActive(chara);
    _attrIcon->GetObject().SetActive(chara);
    if (!chara) return;
    _charaName->SetTextId(chara->NameId);
    _attrIcon->SetSprite(CharaUtility::GetAttributeIcon(chara->Attribute, true));
    _rarity->SetRarity(chara->Rarity);
    AssetManager* assets = AssetManager::Instance();
    engine::Object* figure =
        assets ? assets->LoadAndInstantiateNormal(charaMstId, _osvekAnchor.Get()) : nullptr;
    if (!figure) return;
    figure->SetLayer(GetObject().Layer(), true);
    figure->place.SetPosition({position.x, position.y});
    // A negative x scale mirrors the figure and keeps its size: 0.8 becomes -0.8, while y stays as
    // it is.
    if (isFlipped) figure->place.SetScale({-figure->place.Scale().x, figure->place.Scale().y});
}

void DialogEventPopup::LoadDecoration(int32_t decorationId, std::string_view color) {
    AssetManager* assets = AssetManager::Instance();
    if (!assets) return;
    const engine::SpriteRef ground = assets->LoadDecoSprite(decorationId, -1);
    engine::Color plain;
    const bool hasColor = engine::FromText(color, plain);
    // A picture wins over the colour. The colour is used only when there is no picture and the
    // text could be parsed; with neither, the background is hidden.
    _decoBg->GetObject().SetActive(ground || hasColor);
    _decoBg->SetSprite(ground);
    if (!ground && hasColor) _decoBg->SetColor(plain);
    int place = 0;
    // The order of this list is the numbering of the corner pictures: 0 top right, 1 top left, 2
    // bottom left, 3 bottom right. The background above uses -1.
    for (engine::Image* corner :
         {_decoTopRight.Get(), _decoTopLeft.Get(), _decoBottomLeft.Get(), _decoBottomRight.Get()}) {
        const engine::SpriteRef sprite = assets->LoadDecoSprite(decorationId, place++);
        corner->GetObject().SetActive(sprite != nullptr);
        corner->SetSprite(sprite);
        corner->SetNativeSize();
    }
}

}  // namespace game
