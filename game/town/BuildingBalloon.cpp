/*
 * Creates two kinds of objects over the town from layout templates: balloons that can be tapped,
 * and messages that vanish by themselves. A balloon gets its icon right after its creation and
 * reports a tap through OnCollect, but stays until FadeOutBalloon is called. A message runs its
 * whole animation from Start and then destroys itself.
 */
#include "game/town/BuildingBalloon.h"

#include "engine/render/Sprite.h"
#include "framework/util/GameObjectUtil.h"
#include "framework/widget/ButtonExtension.h"
#include "game/assets/AssetManager.h"
#include "game/town/BuildingKind.h"

using engine::Tweens;

namespace game {
namespace {

engine::SpriteRef Common(const char* name) {
    return engine::LoadSprite("AtlasUI/common/" + std::string(name));
}

}  // namespace

BuildingBalloon* BuildingBalloon::Create(std::string_view templatePath, engine::Object* parent,
                                         Msg::BuildingType type, int32_t taskId) {
    auto* balloon = GameObjectUtil::CreatePrefab<BuildingBalloon>(templatePath, parent);
    // Without an object there is nothing to fill, and the caller receives null.
    if (balloon) balloon->Set(type, taskId);
    return balloon;
}

BuildingBalloon* BuildingBalloon::Create(std::string_view templatePath, engine::Object* parent) {
    auto* balloon = GameObjectUtil::CreatePrefab<BuildingBalloon>(templatePath, parent);
    if (balloon) balloon->Set();
    return balloon;
}

void BuildingBalloon::Awake() {
    // The type is read at the moment of the tap. A balloon that only got the gem icon reports
    // UnknownBuildingType.
    BindTap(*_button, UiSound::None, [this] { OnCollect(type_, GetBalloonPos()); });
}

void BuildingBalloon::SetIcon(engine::SpriteRef icon, float size) {
    _materialImage->SetSprite(std::move(icon));
    _materialImage->GetObject().place.SetSize({size, size});
}

void BuildingBalloon::Set(Msg::BuildingType type, int32_t taskId) {
    type_ = type;
    // A kind without an icon name leaves the current picture as it is.
    if (const BuildingKind::Icon& icon = BuildingKind::Of(type).balloon; icon.name)
        SetIcon(Common(icon.name), icon.size);
    AssetManager* assets = AssetManager::Instance();
    // For a factory, the item's icon replaces the general one set above. Without an AssetManager
    // the general one stays.
    if (type == Msg::Factory && assets) SetIcon(assets->LoadItemIcon(taskId, Msg::BattleItem), 44);
}

void BuildingBalloon::Set() {
    SetIcon(Common("icon_gem_new_s"), 26);
    _iconBack->SetActive(true);
}

void BuildingBalloon::SetFull(bool full) {
    _fullImage->SetActive(full);
    _balloonImage->SetActive(!full);
}

void BuildingBalloon::FadeOutBalloon() {
    // The exchange returns the old value, so a second call ends here and does not start another
    // fade.
    if (std::exchange(isFading_, true)) return;
    // The balloon still exists while it fades, and must not report further taps.
    _button->SetInteractable(false);
    Tweens::Fade(GetObject().GetOrAdd<engine::CanvasGroup>(), 0, 0.3f).OnComplete([this] {
        GetObject().Destroy();
    });
}

// --- BuildingMessagePanel --------------------------------------------------------------------------------

void BuildingMessagePanel::Create(std::string_view templatePath, std::string_view textId,
                                  engine::Object* parent) {
    if (auto* panel = GameObjectUtil::CreatePrefab<BuildingMessagePanel>(templatePath, parent))
        panel->Set(textId);
}

void BuildingMessagePanel::Start() {
    auto& group = GetObject().GetOrAdd<engine::CanvasGroup>();
    group.SetAlpha(0);
    // The rise runs beside the sequence below and lasts just as long: 0.3 + 0.6 + 0.3 = 1.2
    // seconds. If only one of them is changed, the panel disappears during the rise or stands
    // still at its end.
    Tweens::MoveY(*_messageRect, 40, 1.2f).SetEase(engine::Ease::InOutQuad);
    engine::Sequence show(*this);
    show.Append(Tweens::Fade(group, 1, 0.3f))
        .AppendInterval(0.6f)
        .Append(Tweens::Fade(group, 0, 0.3f))
        .AppendCallback([this] { GetObject().Destroy(); });
}

}  // namespace game
