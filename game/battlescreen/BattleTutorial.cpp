/*
 * Leads the player through the pages of a tutorial command, with a text, a mask, a pointing finger
 * and one button that catches the taps. ShowTutorial stores the command and shows its first page;
 * each tap runs OnPageTapped, which carries out the page's action and shows the next page or
 * finishes. At the end the dialog is hidden and the stored callback is called. If the command has
 * IsClose set, the tutorial stays pending until Update sees a new touch.
 */
#include "game/battlescreen/BattleTutorial.h"

#include <algorithm>
#include <utility>

#include "engine/graphics/Canvas.h"
#include "engine/objects/Need.h"
#include "engine/render/Sprite.h"
#include "engine/system/Input.h"
#include "framework/shared/StringExtension.h"
#include "framework/widget/ButtonExtension.h"
#include "game/battle/BattleControls.h"
#include "game/battlescreen/BattleButtons.h"
#include "game/battlescreen/FeverGauge.h"
#include "game/battlescreen/ItemTargets.h"
#include "game/battlescreen/ZibuUiController.h"

using engine::Tweens;
using engine::Vec2;

namespace game {
namespace {

constexpr Vec2 WholeScreen{4000, 4000};  // larger than any screen

}  // namespace

void BattleTutorial::Start() {
    BindTap(*_tutorialButton, UiSound::None, [this] { OnTutorialTap(); });
}

// A step that waits for the player's path ends when a finger goes down, so that this touch already begins the
// path.
void BattleTutorial::Update() {
    if (!waitsForTouch_) return;
    const auto& touches = engine::Input::Touches();
    if (std::ranges::none_of(touches,
                             [](const auto& touch) { return touch.phase == engine::TouchPhase::Began; }))
        return;
    waitsForTouch_ = _tutorialPending = false;
    _tutorialButton->GetObject().SetActive(false);
}

void BattleTutorial::SetTutorialChara(int32_t charaFlag) {
    // The two conditions exclude each other, so exactly one character is visible: the left one for
    // 0 or less, the right one from 1 up.
    Need(*_tutorialDialog, "LeftChara").SetActive(charaFlag < 1);
    Need(*_tutorialDialog, "RightChara").SetActive(charaFlag > 0);
}

void BattleTutorial::ShowTutorial(const TutorialPuzzleSetting::Command& command, Action done) {
    // A command without pages is finished at once, which also guarantees that page 0 exists below.
    if (command.Message.empty()) return done();
    command_ = command;
    done_ = std::move(done);
    waitsForTouch_ = false;
    _tutorialPending = true;
    _tutorialDialog->SetActive(true);
    _tutorialDialog->place.SetY(command_.Position);
    ShowPage(0);
}

// The page must be less than the number of messages; the callers check this.
void BattleTutorial::ShowPage(size_t page) {
    const TalkAction& talk = command_.Message[page];
    _tutorialText->SetText(Localize(talk.Content));
    if (talk.Act == TalkAction::Skip) {
        // A Skip page only has to be read, so it gets no finger and keeps the tap area. After an
        // earlier page that area is the whole screen.
        SetTutorialMask(talk.MaskType, {}, {});
    } else {
        TutorialFingerTapMove();
        PointAt(talk);
    }
    // Set anew for each page, because OnTutorialTap uses up the action when it runs.
    _tutorialTapAction = [this, page] { OnPageTapped(page); };
    _tutorialButton->GetObject().SetActive(true);
}

// Points at what has to be tapped, and fills the gauge if that is fever or a skill.
void BattleTutorial::PointAt(const TalkAction& page) {
    auto& buttons = *Get<BattleButtons>();
    auto* controls = Get<BattleControls>();
    // Keeps finger, tap area and mask at the same spot, so that only a tap on the highlighted
    // place counts.
    const auto put = [&](Vec2 place, Vec2 size) {
        _tutorialFinger->place.SetWorldPosition(place);
        PutTapArea(place, size);
        SetTutorialMask(page.MaskType, {page.MaskX, page.MaskY}, place);
    };
    switch (page.Act) {
        case TalkAction::Rule:
            put(buttons.RulePlace() + Vec2{3, -3}, {120, 100});
            // The tutorial's button takes the tap instead and calls OnRuleButton itself in
            // OnPageTapped.
            buttons.EnableRule(false);
            break;
        case TalkAction::Item:
            put(Get<ItemTargets>()->Slot(0).place.WorldPosition(), {120, 100});
            break;
        case TalkAction::Fever:
            put(Get<FeverGauge>()->Symbol().place.WorldPosition(), {130, 100});
            // The gauge is filled here, when the page appears, so that fever is ready by the time
            // the player taps.
            if (controls) controls->ForceTutorialFeverMax();
            break;
        case TalkAction::Skill:
            put(Get<BattleStage>()->Card(0).Position(), {130, 150});
            if (controls) controls->ForceTutorialSkillMax();
            break;
        default:
            PutTapArea(Get<BattleStage>()->Middle(), WholeScreen);
    }
}

void BattleTutorial::PutTapArea(Vec2 place, Vec2 size) {
    _tutorialButton->GetObject().place.SetWorldPosition(place);
    _tutorialButton->GetObject().place.SetSize(size);
}

void BattleTutorial::OnTutorialTap() {
    // The action is taken out before it runs, because it may store the one for the next page.
    // Clearing it afterwards would lose that one; a tap with no action stored does nothing.
    if (const auto action = std::exchange(_tutorialTapAction, nullptr)) action();
}

void BattleTutorial::OnPageTapped(size_t page) {
    const int32_t act = command_.Message[page].Act;
    if (act == TalkAction::Rule) {
        Get<BattleButtons>()->OnRuleButton();
        _tutorialFinger->SetActive(false);
    } else if (act >= TalkAction::Item && act <= TalkAction::Skill) {
        if (auto* controls = Get<BattleControls>()) {
            // These flags tell BattleControls which step the player has confirmed; without
            // BattleControls the pages still advance.
            if (act == TalkAction::Item) controls->IsTutorialItem = true;
            if (act == TalkAction::Fever) controls->IsTutorialFever = true;
            if (act == TalkAction::Skill) controls->IsTutorialSkill = true;
        }
        _tutorialFinger->SetActive(false);
        _tutorialButton->GetObject().SetActive(false);
    }
    // Resets the area before the next page, since a page that points at nothing relies on the
    // whole screen being tappable.
    PutTapArea(Get<BattleStage>()->Middle(), WholeScreen);
    if (page + 1 < command_.Message.size()) return ShowPage(page + 1);

    // Has to come before the next line, because it clears _tutorialPending, which IsClose may set
    // again.
    HideTutorial();
    waitsForTouch_ = _tutorialPending = command_.IsClose;
    _tutorialButton->GetObject().SetActive(command_.IsClose);
    // Called last and taken out first, since it may start the next tutorial, which stores its own
    // callback and resets the waiting state.
    if (const auto done = std::exchange(done_, nullptr)) done();
}

void BattleTutorial::HideTutorial() {
    _tutorialDialog->SetActive(false);
    _tutorialFinger->SetActive(false);
    _tutorialFingerMove.Kill();
    _tutorialMask->GetObject().SetActive(false);
    _tutorialPending = false;
}

// Type -1 hides the mask and 1 covers the screen from its middle; any other type shows the circle,
// the only one to use scale and pos.
void BattleTutorial::SetTutorialMask(int32_t maskType, Vec2 scale, Vec2 pos) {
    constexpr int32_t None = -1, Full = 1;
    engine::Object& mask = _tutorialMask->GetObject();
    mask.SetActive(maskType != None);
    mask.place.SetWorldPosition(Get<BattleStage>()->Middle());
    if (maskType == None) return;
    _tutorialMask->SetSprite(
        engine::LoadSprite(maskType == Full ? "Battle/mask_full" : "Battle/mask_circle"));
    if (maskType == Full) return;
    mask.place.SetScale(scale);
    mask.place.SetWorldPosition(pos);
}

void BattleTutorial::ShowFingerMove(const std::vector<Vec2>& points) {
    if (points.empty()) return;
    engine::Object& finger = *_tutorialFinger;
    finger.place.SetWorldPosition(points.front());
    // A single point gives no path to follow, so the finger taps on the spot instead.
    if (points.size() < 2) return TutorialFingerTapMove();
    finger.SetActive(true);
    finger.place.SetScale(1);
    _tutorialFingerMove.Kill();
    engine::Sequence way(finger);
    // Each round starts by jumping back to the first point. Three points make two moves of 0.5
    // seconds, so a round lasts one second.
    way.AppendCallback([&finger, first = points.front()] { finger.place.SetWorldPosition(first); });
    for (size_t i = 1; i < points.size(); ++i)
        way.Append(Tweens::MoveWorld(finger, points[i], 0.5f).SetEase(engine::Ease::Linear));
    way.SetLoops(-1);
    _tutorialFingerMove = way;
}

void BattleTutorial::TutorialFingerTapMove() {
    engine::Object& finger = *_tutorialFinger;
    finger.SetActive(true);
    finger.place.SetScale(1);
    // The finger has one movement at a time: the old endless one must be stopped, or both would go
    // on changing the same object.
    _tutorialFingerMove.Kill();
    engine::Sequence tap(finger);
    tap.Append(Tweens::Scale(finger, 1.1f, 0.5f)).Append(Tweens::Scale(finger, 1, 0.5f));
    tap.SetLoops(-1);
    _tutorialFingerMove = tap;
}

}  // namespace game
