/*
 * Plays drawn heroes as one sequence of tweens and callbacks, built in full before it runs. Both
 * entry methods hide the button first and show it in the sequence's last callback, so it returns
 * even when no figure could be made.
 */
#include "game/gacha/DialogGachaPopup.h"

#include <algorithm>

#include "engine/motion/Tween.h"
#include "framework/dialog/DialogManager.h"
#include "framework/widget/ButtonExtension.h"
#include "game/assets/AssetManager.h"

namespace game {
namespace {

constexpr float Small = 1 / 8.f;  // the scale at which a figure is as large as the icon that replaces it

// Puts a hero's figure under the container and on the container's layer. The result is nullptr
// without an asset manager or a figure, and both callers check for it.
engine::Object* MakeFigure(int32_t charaMstId, engine::Object& container) {
    AssetManager* assets = AssetManager::Instance();
    engine::Object* figure = assets ? assets->LoadAndInstantiateNormal(charaMstId, &container) : nullptr;
    if (figure) figure->SetLayer(container.Layer(), true);
    return figure;
}

}  // namespace

void DialogGachaPopup::Init() {
    DialogBehaviour::Init();
    // Goes through the manager, as this class's own Close() closes nothing.
    BindTap(*_okButton, UiSound::None, [this] { DialogManager::Instance()->CloseDialog(Id); });
}

void DialogGachaPopup::GachaOne(int32_t charaMstId) {
    _okButton->GetObject().SetActive(false);  // until all heroes have been shown
    engine::Sequence steps(*this);
    if (engine::Object* figure = MakeFigure(charaMstId, *_oneContainer)) {
        figure->place.SetScale(0);
        steps.Append(engine::Tweens::Scale(*figure, 1, 0.5f).SetEase(engine::Ease::InOutBounce));
    }
    steps.AppendCallback([this] { _okButton->GetObject().SetActive(true); });
}

void DialogGachaPopup::GachaTen(const std::vector<int32_t>& charaMstIds) {
    _okButton->GetObject().SetActive(false);  // until all heroes have been shown
    engine::Sequence steps(*this);
    // The shorter side decides: 3 heroes fill the first 3 icons, and 12 heroes with 10 icons show
    // 10.
    const int count = std::min(static_cast<int>(charaMstIds.size()), _tenCharaImg.Count());
    for (int i = 0; i < count; ++i) {
        engine::Image* icon = _tenCharaImg[i];
        engine::Object* figure = MakeFigure(charaMstIds[i], *_tenContainer);
        if (!figure) continue;
        // The manager needs no check here: MakeFigure returns a figure only when there is one.
        icon->SetSprite(AssetManager::Instance()->LoadCharacterIcon(charaMstIds[i]));
        icon->SetColor(engine::Color::White().WithAlpha(0));
        icon->GetObject().SetActive(false);
        figure->SetActive(false);
        // One hero takes 0.75 + 0.3 + 0.1 = 1.15 seconds, so ten take 11.5. Join runs the move
        // together with the shrinking, and the figure reaches the icon's place just as it reaches
        // the icon's size.
        steps.AppendCallback([figure] { figure->SetActive(true); })
            .AppendInterval(0.75f)
            .Append(engine::Tweens::Scale(*figure, Small, 0.3f).SetEase(engine::Ease::Linear))
            .Join(engine::Tweens::MoveWorld(*figure, icon->GetObject().place.WorldPosition(), 0.3f)
                      .SetEase(engine::Ease::Linear))
            .AppendCallback([figure, icon] {
                // The icon's alpha is still 0 at this point; the fade that follows makes it
                // visible.
                icon->GetObject().SetActive(true);
                figure->SetActive(false);
            })
            .Append(engine::Tweens::Fade(*icon, 1, 0.1f));
    }
    steps.AppendCallback([this] { _okButton->GetObject().SetActive(true); });
}

}  // namespace game
