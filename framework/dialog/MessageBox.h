#pragma once

#include <functional>
#include <string_view>

#include "engine/controls/Button.h"
#include "engine/graphics/Text.h"
#include "engine/objects/Fields.h"
#include "framework/dialog/DialogBehaviour.h"
#include "framework/widget/LocalizeText.h"

namespace game {

enum class MessageStyle : int32_t { Ok = 0, YesNo = 1, CS = 2 };  // CS: OK and the customer service's page

// The usual label of a button: the id when it has a text, else a plain word.
std::string_view DefaultLabel(std::string_view textId, std::string_view plain);

// A title that may be missing, a message, and buttons by style: what the standard dialog and the panel for
// blocked accounts have in common. All texts are text ids; an id that has no text is shown as it is.
template <class Base>
class MessageBox : public Base {
public:
    using Style = MessageStyle;
    using Action = std::function<void()>;

    // An empty title hides its object. The actions of other styles stay as they were.
    void Set(Style style, std::string_view titleId, std::string_view contentId, Action onOk, Action onYes,
             Action onNo);
    // With labels in place of the usual ones; empty ones change nothing.
    void Set(Style style, std::string_view titleId, std::string_view contentId, std::string_view okText,
             std::string_view yesText, std::string_view noText, Action onOk, Action onYes, Action onNo);

    void OkText(std::string_view textId);
    void YesText(std::string_view textId);
    void NoText(std::string_view textId);
    engine::Text* Content() const;
    void UpdateContent(std::string_view contentId);
    void SwitchYesNo();  // the two buttons change places

protected:
    void BindButtons();
    virtual void Finish(Action action) = 0;  // a button was tapped: close, and run its action

    Style _style = Style::Ok;
    Action _okAction, _yesAction, _noAction;

private:
    void Label(LocalizeText& label, std::string_view textId, std::string_view otherwise);

    engine::Field<engine::Object> _titleGo{this, "_titleGo"};
    engine::Field<LocalizeText> _title{this, "_title"}, _content{this, "_content"};
    engine::Field<engine::Button> _okButton{this, "_okButton"}, _yesButton{this, "_yesButton"},
        _noButton{this, "_noButton"}, _csButton{this, "_csButton"};
    engine::Field<LocalizeText> _okText{this, "_okText"}, _yesText{this, "_yesText"},
        _noText{this, "_noText"};
};

// The standard message box.
class DialogYesNoOk : public MessageBox<DialogBehaviour> {
public:
    // Runs at the back key in place of the No action, for questions in which No costs the player something.
    Action OnBackKey;

    void Init() override;
    bool Close() override;  // the back key: OK where there is only that, else No

protected:
    void Finish(Action action) override;
};

// Tells the player something, or asks him, in the standard message box. All texts are text ids; an id that
// has no text is shown as it is. Without a dialog manager nothing happens.
void ShowMessage(std::string_view contentId, std::function<void()> onOk = {});
void ShowMessage(std::string_view titleId, std::string_view contentId, std::function<void()> onOk = {});
DialogYesNoOk* AskYesNo(std::string_view titleId, std::string_view contentId, std::function<void()> onYes,
                        std::function<void()> onNo = {});

// With other words than yes and no:
//
//     AskYesNo("GameFlow_text_15", "GameFlow_text_16", {.yes = "GameFlow_text_18"}, [this] { Flee(); });
struct AnswerLabels {
    std::string_view yes = {}, no = {};
};
DialogYesNoOk* AskYesNo(std::string_view titleId, std::string_view contentId, AnswerLabels labels,
                        std::function<void()> onYes, std::function<void()> onNo = {});

}  // namespace game
