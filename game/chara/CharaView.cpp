/*
 * Loads a character's figure in the background and then runs its motions, its tap effect and its
 * voice. Create returns a request at once; when the asset arrives, a callback builds the figure
 * inactive, prepares it and stores it in the request, from which Take activates it and hands it
 * over. CharaMstId has to be set before Awake, which loads the sound banks by it. The idle motion
 * and the tap motion run on separate tracks, so a tap can play over the idle motion without ending
 * it.
 */
#include "game/chara/CharaView.h"

#include "engine/base/Clock.h"
#include "engine/base/Random.h"
#include "framework/dialog/CommonDialogs.h"
#include "framework/dialog/DialogManager.h"
#include "framework/shared/StringExtension.h"
#include "framework/util/GameObjectUtil.h"
#include "framework/widget/EffectSetting.h"
#include "game/assets/AssetManager.h"
#include "game/sound/SonqSoundManager.h"

namespace game {

namespace {

// These spellings are only a first guess; GetByName finds the one that the figure uses.
constexpr const char* NameOf(CharaView::MotionType type) {
    return type == CharaView::MotionType::Idle ? "idle" : "tap";
}

}  // namespace

// --- Loading ---------------------------------------------------------------------------------------------

CharaView* CharaRequest::Take() {
    // Emptying the reference passes on the ownership: the destructor finds nothing left to
    // destroy, and a second Take returns null.
    CharaView* chara = std::exchange(chara_, nullptr).Get();
    if (chara) chara->GetObject().SetActive(true);
    return chara;
}

CharaRequest::~CharaRequest() {
    if (chara_) chara_->GetObject().Destroy();
}

std::shared_ptr<CharaRequest> CharaView::Create(int32_t charaMstId, int layer, bool isDispLoadingIcon) {
    auto request = std::make_shared<CharaRequest>();
    // -1 means that no loading dialog was opened, so the callback has none to close.
    int32_t loadingId = -1;
    if (DialogManager* dialogs = DialogManager::Instance(); dialogs && isDispLoadingIcon) {
        const auto* loading = dialogs->OpenDialog<DialogLoading>(
            DialogType::Loading, [](auto& dialog) { dialog.SetIsVisibleBg(false); });
        if (loading) loadingId = loading->Id;
    }
    // Holds the request only weakly; a strong pointer would keep it alive, and a figure that
    // nobody wants any more would still be built. The dialog is closed before the request is
    // checked, as otherwise an abandoned request would leave it open.
    const auto end = [charaMstId, layer, loadingId,
                      waiting = std::weak_ptr(request)](const AssetManager::TemplateRef& figure) {
        if (DialogManager* dialogs = DialogManager::Instance(); dialogs && loadingId >= 0)
            dialogs->CloseDialog(loadingId);
        const auto request = waiting.lock();
        if (!request) return;  // the request was destroyed: no figure is wanted any more
        request->IsDone = true;
        engine::Object* object = figure ? figure->InstantiateInactive() : nullptr;
        CharaView* chara = object ? object->Get<CharaView>() : nullptr;
        if (!chara) {
            // An object without a CharaView can't be handed over through the request, so it is
            // destroyed here.
            if (object) object->Destroy();
            return;
        }
        const engine::Place& place = object->place;
        // Recorded before a page moves the figure, so that applying LocateOriginal brings it back
        // to its layout. The depth of 1 is the one that SetZ sets below.
        chara->LocateOriginal = {{place.LocalPosition(), 1}, {place.Scale(), 1}};
        chara->CharaMstId = charaMstId;
        chara->SetIsVisibleEffect(false);
        object->SetName("CharaView");
        object->place.SetZ(1);
        object->SetLayer(layer, true);
        request->chara_ = chara;
    };
    if (AssetManager* assets = AssetManager::Instance()) {
        assets->AsyncLoadCharaBustUp(charaMstId, end);
    } else {
        // Without an asset manager the callback runs at once with no figure, so the dialog closes
        // and IsDone is set just as after a failed load.
        end(nullptr);
    }
    return request;
}

void LocateSetting::ApplyTo(CharaView& chara) const {
    engine::Place& place = chara.GetObject().place;
    place.SetLocalPosition(Pos);
    place.SetZ(Pos.z);
    place.SetScale(Scale);
}

// --- The figure's life -----------------------------------------------------------------------------------

void CharaView::Awake() {
    _lastTapTime = engine::Clock::RealSeconds();
    // Collects the names of the banks in loadedSoundBank, from which OnDestroy unloads them again.
    if (auto* sounds = SonqSoundManager::Instance()) sounds->LoadBank(CharaMstId, loadedSoundBank);
}

void CharaView::Start() {
    OsvekAnim().completed.Add(*this, [this](engine::Figure::Playing& playing) {
        if (playing.Name() == NameOf(MotionType::Tap)) SetIsVisibleTapEffect(true);
    });
    PlayMotion(MotionType::Idle, true);
}

void CharaView::OnDestroy() {
    if (auto* sounds = SonqSoundManager::Instance())
        for (const std::string& bank : loadedSoundBank) sounds->UnLoadBank(bank);
}

std::string CharaView::GetByName(std::string_view motion, const engine::Figure& figure) {
    // The given spelling goes first and wins if the figure has both.
    for (std::string name : {std::string(motion), StringExtension::ToTitleCase(motion)})
        if (figure.Has(name)) return name;
    return {};
}

void CharaView::PlayMotion(MotionType type, bool isLoop) {
    engine::Figure& figure = OsvekAnim();
    const std::string name = GetByName(NameOf(type), figure);
    // A motion that is already current on its track isn't restarted, so a tap during the tap
    // motion lets it run on. One that the figure lacks is ignored.
    const int track = type == MotionType::Idle ? 0 : 1;
    if (const auto playing = figure.Current(track); name.empty() || (playing && playing->Name() == name))
        return;
    if (type == MotionType::Idle) {
        figure.Play(name, isLoop);
        return;
    }
    // Plays over the idle motion, and fades back into it during the last half second.
    constexpr float FadeTime = 0.5f;
    // Removes what is left of an earlier tap, such as its pause, before the new motion is queued.
    // A tap motion of 2 seconds then starts to fade after 1.5.
    figure.Clear(track);
    figure.Queue(name, false, 0.01f, track);
    figure.QueuePause(FadeTime, -FadeTime, track);
}

void CharaView::PlayVoice() {
    constexpr double FastTap = 0.3;  // seconds
    const double now = engine::Clock::RealSeconds();
    // Counts the taps that follow the one before within 0.3 seconds; a longer gap starts again at
    // 0. In a quick series the first five taps have the counts 0 to 4 and get a random welcome,
    // and from the sixth on DAM is played.
    _tapCount = now - _lastTapTime > FastTap ? 0 : _tapCount + 1;
    _lastTapTime = now;
    auto* sounds = SonqSoundManager::Instance();
    if (!sounds) return;
    using Voice = SonqSoundManager::CharaVoiceType;
    constexpr Voice Welcomes[] = {Voice::APP, Voice::DEC, Voice::VIC};
    // Ends the voice that is still speaking, so that fast taps don't pile up several.
    sounds->Stop(SoundType::VOICE);
    sounds->PlayCharaVoice(
        CharaMstId, _tapCount < MaxTapCount ? Welcomes[engine::Random::Range(0, 3)] : Voice::DAM, false);
}

void CharaView::SetIsVisibleEffect(bool isVisible) {
    // Direct children other than the figure itself count as effects, so anything else added beside
    // it is hidden and shown with them.
    for (int i = 0; i < GetObject().ChildCount(); ++i)
        if (engine::Object& child = GetObject().Child(i); &child != _charaTr.Get())
            child.SetActive(isVisible);
}

void CharaView::SetIsVisibleTapEffect(bool isVisible) {
    // A figure without this child simply has no tap effect.
    auto* effect = GameObjectExtension::FindChild<EffectSetting>(GetObject(), "Tap_vfx");
    if (!effect) return;
    effect->GetObject().SetActive(isVisible);
    if (isVisible) effect->Play(effect->GetObject().place.WorldPosition());
}

}  // namespace game
