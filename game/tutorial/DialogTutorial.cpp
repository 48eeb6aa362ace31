/*
 * Plays one talk of the tutorial and handles its closing notice. Set stores the talk and starts
 * the routine Talk, which waits for the target to appear, places the finger, turns the pages on
 * taps and finally arms the button that calls the action. Taps reach the routine through
 * _tapAction and isPageTapped_. Meanwhile a timer started in Init keeps the finger, its button and
 * the mask on the target, which may move.
 */
#include "game/tutorial/DialogTutorial.h"

#include "engine/assets/Scenes.h"
#include "engine/base/Log.h"
#include "engine/graphics/Canvas.h"
#include "engine/motion/Figure.h"
#include "engine/render/Sprite.h"
#include "framework/dialog/DialogManager.h"
#include "framework/scene/TransitionManager.h"
#include "framework/shared/StringExtension.h"
#include "framework/widget/ButtonExtension.h"

namespace game {
namespace {

using engine::Object;
using engine::Tweens;
using engine::Vec2;

// Together with FindInterval this gives a target about 2.9 seconds to appear after the talk's
// delay.
constexpr int FindAttempts = 29;
constexpr float FindInterval = 0.1f, FollowTime = 0.2f, PulseTime = 0.5f;
constexpr Vec2 BesidePlace{10, 10};  // on a map, the finger points beside the place's middle
constexpr int32_t NoMask = -1, FullMask = 1, ResearchDialog = 22;

// Where the middle of an object lies on the screen, in pixels.
Vec2 MiddleOnScreen(const Object& object) {
    // An object under a canvas is converted by that canvas, any other by the main camera. Without
    // either, the world position is returned unchanged.
    const Vec2 middle = object.place.ToWorld() * object.place.LocalRect().Center();
    if (const auto* canvas = engine::Canvas::RootOf(object)) return canvas->WorldToScreen(middle);
    const auto* camera = engine::Camera::Main();
    return camera ? camera->WorldToScreen(middle) : middle;
}

}  // namespace

void DialogTutorial::Init() {
    DialogBehaviour::Init();
    BindTap(*_actionButton, UiSound::None, [this] {
        if (_action) _action();
    });
    BindTap(*_tapButton, UiSound::None, [this] {
        // Calls a copy, so that the function stays alive while it runs even if _tapAction is
        // replaced meanwhile.
        if (const Action action = _tapAction) action();
    });
    Every(FollowTime, [this] { UpdateFingerPos(); });
}

void DialogTutorial::Set(int32_t chara, float posY, std::string targetTransform, Vec2 fingerPos,
                         std::vector<TalkAction> talkAction, bool isFinger, bool isBlank, Action action,
                         float delay) {
    _targetTransform = std::move(targetTransform);
    _fingerPos = fingerPos;
    _talkAction = std::move(talkAction);
    _isFinger = isFinger;
    _isBlank = isBlank;
    _action = std::move(action);
    _delay = delay;
    _container->place.SetY(posY);
    _leftChara->SetActive(chara < 1 && !isBlank);
    _rightChara->SetActive(chara > 0 && !isBlank);
    // All three stay hidden until Talk shows them again, so a tap during the delay can't end the
    // talk early or run the _tapAction of the talk before.
    _tapButton->GetObject().SetActive(false);
    _finger->GetObject().SetActive(false);
    _actionButton->GetObject().SetActive(false);
    StartRoutine(Talk());
}

void DialogTutorial::Hide() {
    if (_rootRect) _rootRect->SetActive(false);
}

engine::Routine DialogTutorial::Talk() {
    co_await engine::Seconds(_delay);
    // Ends as soon as the object is found; an empty path doesn't wait at all. When the attempts
    // run out, the talk still goes on, with the finger at _fingerPos.
    for (int attempt = 0;
         attempt < FindAttempts && !_targetTransform.empty() && !engine::Scenes::Find(_targetTransform);
         ++attempt)
        co_await engine::Seconds(FindInterval);
    PlaceFinger();
    if (!_targetTransform.empty() && !_targetRect)
        engine::Log::Error("The tutorial points at \"{0}\", which isn't there", _targetTransform);
    Object& everywhere = _tapButton->GetObject();
    everywhere.SetActive(true);
    if (_isBlank) {
        _tapAction = _action;
        co_return;
    }
    for (size_t page = 0; page < _talkAction.size(); ++page) {
        ShowPage(_talkAction[page]);
        // The last page doesn't wait here, as its tap is the one that calls _action. With three
        // pages, two taps turn pages and the third ends the talk.
        if (page + 1 == _talkAction.size()) {
            everywhere.SetActive(false);
            break;
        }
        // Cleared before each wait; otherwise the tap that turned the previous page would turn
        // this one too.
        isPageTapped_ = false;
        _tapAction = [this] { isPageTapped_ = true; };
        co_await engine::Until([this] { return isPageTapped_; });
    }
    if (_isFinger) {
        _actionButton->GetObject().SetActive(true);
        _finger->GetObject().SetActive(true);
    } else {
        everywhere.SetActive(true);
        _tapAction = _action;
    }
}

void DialogTutorial::ShowPage(const TalkAction& page) {
    const std::string text = Localize(page.Content);
    _tutorial->SetText(text);
    _container->SetActive(!text.empty());
    _finger->SetSprite(engine::LoadSprite(page.FingerSprite ? _fingerSpr.Get() : _arrowSpr.Get()));
    _finger->GetObject().place.SetRotation(page.Rotation);
    _actionButton->GetObject().place.SetSize({page.TapX, page.TapY});
    // The mask takes the finger's local position, so PlaceFinger must have run before the first
    // page.
    SetTutorialMask(page.MaskType, {page.MaskX, page.MaskY}, _finger->GetObject().place.Position());
    if (page.DialogType != ResearchDialog || !OpenResearch) return;
    OpenResearch();
    // The research has just opened above this talk, so the talk is raised again to stay visible
    // and take the taps.
    DialogManager::Instance()->BringDialogTop(Id);
}

// --- The finger ------------------------------------------------------------------------------------------

void DialogTutorial::PlaceFinger() {
    _targetRect = _targetTransform.empty() ? nullptr : engine::Scenes::Find(_targetTransform);
    Object& finger = _finger->GetObject();
    finger.place.SetPosition(_fingerPos);
    _actionButton->GetObject().place.SetPosition(_fingerPos);
    UpdateFingerPos();
    // Scale and old tween are reset before the new pulse, so two pulses never compete and each
    // begins at 1. One beat takes a second, half growing and half shrinking, and repeats without
    // end.
    finger.place.SetScale(1);
    _tween.Kill();
    engine::Sequence pulse(finger);
    pulse.Append(Tweens::Scale(finger, 1.1f, PulseTime).SetEase(engine::Ease::Linear))
        .Append(Tweens::Scale(finger, 1, PulseTime).SetEase(engine::Ease::Linear));
    _tween = pulse.SetLoops(-1);
}

// The target may belong to another canvas or to the world, so its place goes through screen pixels
// into this dialog's canvas. Without a target the finger stays where PlaceFinger put it.
void DialogTutorial::UpdateFingerPos() {
    const auto* canvas = engine::Canvas::RootOf(GetObject());
    if (!_targetRect || !canvas) return;
    Object& finger = _finger->GetObject();
    finger.place.SetWorldPosition(canvas->ScreenToWorld(MiddleOnScreen(*_targetRect)));
    // The offset doesn't add up over the calls, because the position has just been set anew from
    // the target. The button and the mask are moved afterwards and so include it.
    if (IsOnMap()) finger.place.SetPosition(finger.place.Position() + BesidePlace);
    _actionButton->GetObject().place.SetWorldPosition(finger.place.WorldPosition());
    _tutorialMask->GetObject().place.SetWorldPosition(finger.place.WorldPosition());
}

// In the quest scene, a target counts as part of the map unless its path names one of these two
// canvases.
bool DialogTutorial::IsOnMap() const {
    return TransitionManager::Instance()->CurrentSceneName() == TransitionManager::QUEST_SCENE &&
           _targetTransform.find("Canvas_Front") == std::string::npos &&
           _targetTransform.find("Canvas-UI") == std::string::npos;
}

void DialogTutorial::SetTutorialMask(int32_t type, Vec2 scale, Vec2 position) {
    Object& mask = _tutorialMask->GetObject();
    mask.SetActive(type != NoMask);
    mask.place.SetPosition({});
    if (type == NoMask) return;
    _tutorialMask->SetSprite(engine::LoadSprite(type == FullMask ? _fillCenter.Get() : _fillCircle.Get()));
    if (type == FullMask) return;
    mask.place.SetScale(scale);
    mask.place.SetPosition(position);
}

void TutorialGuide::Awake() { Get<engine::Figure>()->LoadParts("Asset/Chara/Chara_12001/figure"); }

// --- The notice ------------------------------------------------------------------------------------------

void DialogTutorialCircle::Init() {
    DialogBehaviour::Init();
    BindTap(*_okButton, UiSound::None, [this] {
        // Handed over only on this tap and before the dialog closes, so that closing it from
        // elsewhere doesn't run OnOk.
        if (OnOk) OnCloseAction = OnOk;
        DialogManager::Instance()->CloseDialog(Id);
    });
}

}  // namespace game
