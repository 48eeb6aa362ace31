#pragma once

#include <functional>
#include <string>
#include <string_view>

#include "engine/controls/Button.h"
#include "engine/controls/ScrollView.h"
#include "engine/graphics/Text.h"
#include "engine/objects/Fields.h"
#include "engine/sound/Sound.h"
#include "framework/dialog/MessageBox.h"
#include "framework/util/DateTime.h"
#include "framework/util/GameEvent.h"

namespace game {

// Panels that must be answerable at any moment: during a scene change, before the first scene, while a
// request is stuck. Each stands once in the global scene and is shown and hidden, outside the dialogs.
// Opening one that is shown replaces its texts and actions. Their texts are plain, not text ids, unless
// noted.
class OverlayPanel : public engine::Component {
public:
    using Action = std::function<void()>;
    using Style = MessageStyle;

    void OnEnable() override;  // while it is shown, the controls work even during a scene change
    void OnDisable() override;

protected:
    void Hide() { GetObject().SetActive(false); }
    // A tap hides the panel, unless it `stays`, and then runs the action.
    void Bind(engine::Button& button, Action OverlayPanel::*action, engine::SoundId sound,
              bool stays = false);

    Action _okAction, _noAction, _yesAction, _closeAction;
};

// A short question or error.
class OverlayDialogConfirm : public OverlayPanel {
public:
    static OverlayDialogConfirm* Open(Style style, std::string_view message, Action okAction = {},
                                      Action yesAction = {}, Action noAction = {},
                                      std::string_view okText = {}, std::string_view noText = {},
                                      std::string_view yesText = {});
    // For code that can't go on without an answer: waits until one of the buttons was tapped. If another
    // question replaces this one, it is asked again afterwards. Ends at once when there is no panel yet. An
    // answer that comes after the asking routine has ended does nothing.
    static engine::Routine Ask(Style style, std::string message, Action okAction, Action yesAction,
                               Action noAction, std::string okText = {}, std::string noText = {},
                               std::string yesText = {});
    static engine::Routine Tell(std::string message, std::string okText = {});  // the same with OK alone
    void Set(Style style, std::string_view message, Action okAction, Action yesAction, Action noAction);

    engine::Field<engine::Text> OkText{this, "OkText"}, NoText{this, "NoText"}, YesText{this, "YesText"};

    void Awake() override;

private:
    engine::Field<engine::Text> _content{this, "_content"};
    engine::Field<engine::Button> _okButton{this, "_okButton"}, _noButton{this, "_noButton"},
        _yesButton{this, "_yesButton"};
    engine::Field<engine::Object> _root{this, "_root"};
};

// A titled message that may be long, with a close button besides the others.
class OverlayDialogWarning : public OverlayPanel {
public:
    static OverlayDialogWarning* Open(Style style, std::string_view title, std::string_view message,
                                      Action closeAction, Action okAction, Action yesAction, Action noAction,
                                      std::string_view okText = {}, std::string_view noText = {},
                                      std::string_view yesText = {});
    // Shows a message with OK alone until the player closes it. If another message replaces it, it is shown
    // again afterwards.
    static engine::Routine Tell(std::string title, std::string message);
    void Set(Style style, std::string_view title, std::string_view message, Action closeAction,
             Action okAction, Action yesAction, Action noAction);
    void SetText(std::string_view text);

    engine::Field<engine::Text> OkText{this, "OkText"}, NoText{this, "NoText"}, YesText{this, "YesText"};

    void Awake() override;

private:
    engine::Field<engine::Text> _title{this, "_title"};
    engine::Field<engine::ScrollView> _textScrollRect{this, "_textScrollRect"};
    engine::Field<engine::Object> _textGo{this, "_textGo"};
    engine::Field<engine::Button> _okButton{this, "_okButton"}, _noButton{this, "_noButton"},
        _yesButton{this, "_yesButton"}, _closeButton{this, "_closeButton"};
};

// The maintenance notice with its countdown. Yes tries again and leaves it open; closing quits the game.
class OverlayDialogMaitain : public OverlayPanel {
public:
    static constexpr int64_t OneHour = 3'600'000;  // milliseconds

    // For a maintenance that begins at `time`, in milliseconds since 1970, and takes one hour.
    static OverlayDialogMaitain* Open(std::string_view message, int64_t time, Action finAction,
                                      Action yesAction, Action noAction);
    // From `start` to `end`, both by the clock of the makers' office (UTC less five hours).
    static OverlayDialogMaitain* Open(std::string_view message, const DateTime& start, const DateTime& end,
                                      Action finAction, Action yesAction, Action noAction);
    // Changes the message and the period; the actions stay.
    static void Update(std::string_view message, const DateTime& start, const DateTime& end);

    void Awake() override;
    void OnEnable() override;
    void OnDisable() override;
    void Update() override;

private:
    static OverlayDialogMaitain* Show();
    void SetActions(Action finAction, Action yesAction, Action noAction);
    void UpdateUI(std::string_view message, const DateTime& start, const DateTime& end);
    void SetText(std::string_view text);

    engine::Field<engine::Text> _leftTime{this, "_leftTime"};
    engine::Field<engine::Button> _noButton{this, "_noButton"}, _yesButton{this, "_yesButton"},
        _closeButton{this, "_closeButton"}, _QAButton{this, "_QAButton"};
    engine::Field<engine::ScrollView> _textScrollRect{this, "_textScrollRect"};
    engine::Field<engine::Object> _textGo{this, "_textGo"};

    Action _finAction;
    int64_t _endTime = 0;  // by the office's clock
    std::string _beginDate;
    GameEvent::Id events_ = 0;
};

// The message for a blocked account. Its texts are text ids.
class OverlayAccountBlock : public MessageBox<engine::Component> {
public:
    // The overload that takes labels also shows the panel.
    using MessageBox::Set;
    void Set(Style style, std::string_view titleId, std::string_view contentId, std::string_view okText,
             std::string_view yesText, std::string_view noText, Action onOk, Action onYes, Action onNo);

    void Awake() override { BindButtons(); }
    void OnEnable() override;
    void OnDisable() override;
    void Update() override;

protected:
    void Finish(Action action) override;

private:
    engine::Field<engine::Object> _frameRect{this, "_frameRect"}, _bgRect{this, "_bgRect"};
};

}  // namespace game
