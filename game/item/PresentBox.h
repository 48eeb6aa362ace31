/*
 * Declares the scene of the present box, its list and the rows. The scene sets up the list when it
 * starts; from then on the list handles its own buttons and taps, and the scene handles leaving. A
 * row gets a content and an action from the list and hands the content back through the action
 * when it is tapped.
 */
#pragma once

#include <functional>
#include <vector>

#include "engine/controls/Button.h"
#include "engine/graphics/Image.h"
#include "engine/graphics/Text.h"
#include "framework/scene/SceneController.h"
#include "framework/widget/CustomButton.h"
#include "framework/widget/LocalizeText.h"
#include "framework/widget/RecycleListView.h"
#include "game/item/PresentBoxContent.h"

namespace game::item {

// A row with a mail.
class PresentItemView : public engine::ListCell {
public:
    using SelectAction = std::function<void(const PresentBoxContent& content)>;

    // Called again when the row is reused for another mail. Content and action are kept in the row
    // for a later tap.
    void SetupPresentItemView(const PresentBoxContent& content, SelectAction selectAction);
    void Awake() override;

private:
    engine::Field<engine::Object> _present{this, "_present"};
    engine::Field<CustomButton> _btnSelect{this, "_btnSelect"};
    engine::Field<engine::Image> _icon{this, "_icon"};
    engine::Field<engine::Text> _itemName{this, "_itemName"}, _itemDescription{this, "_itemDescription"};
    engine::Field<engine::Text> _numText{this, "_numText"}, _expiredTimeText{this, "_expiredTimeText"};
    // A copy, so it stays valid when a refresh clears the list's own contents.
    PresentBoxContent presentBoxContent;
    SelectAction _selectAction;
};

// The icon of an item, and a number (PresentBox/PresentIcon).
class PresentIcon : public engine::Component {
public:
    // The number is shown in the common format for resources, not as plain digits.
    void Set(engine::SpriteRef sprite, int32_t count);

private:
    engine::Field<engine::Image> _icon{this, "_icon"};
    engine::Field<engine::Text> _numText{this, "_numText"};
};

// The list of mails with presents: those that the player can take, or those that he took in the last 60 days.
class PresentBoxTopView : public engine::Rows<PresentItemView, RecycleListView> {
public:
    // Must run before the list is used, as it binds the rows and loads the first list.
    void Setup();

    void OnRefresh() override;
    int GetNumberOfCells(engine::RecyclingList&) override {
        return static_cast<int>(_presentBoxContentList.size());
    }

private:
    // Keeps title, buttons and mails in step, so _isHistoryList shouldn't be set elsewhere.
    void ChangeList(bool isHistory);
    void OnSelectEvent(const PresentBoxContent& content);
    void ShowDetail(const PresentBoxContent& content);
    // `checkOverflow` is true for a tap on a row and false for a call from the details. False
    // skips both the overflow check and the count of free places for characters.
    void RecieveMail(const PresentBoxContent& content, bool checkOverflow);
    engine::Routine OnRecieveMail(PresentBoxContent content);
    engine::Routine OnReceiveAllMail();

    engine::Field<LocalizeText> _title{this, "_title"}, _message{this, "_message"};
    engine::Field<CustomButton> _buttonAllReceive{this, "_buttonAllReceive"};
    engine::Field<engine::Button> _buttonHistory{this, "_buttonHistory"}, _buttonBack{this, "_buttonBack"},
        _buttonHome{this, "_buttonHome"};
    // Ends with a blank entry unless it is empty, so its size, which is also the number of cells,
    // is one more than the number of mails.
    std::vector<PresentBoxContent> _presentBoxContentList;
    // wasShown_ turns true at the first refresh and stays so.
    bool _isHistoryList = false, wasShown_ = false;
};

class ScenePresentBox : public SceneController {
public:
    void OnStart() override;
    void OnGameEvent(GameEventType type, int64_t param, const GameEventObject& object) override;

private:
    engine::Field<PresentBoxTopView> _topView{this, "_topView"};
    engine::Field<engine::Button> _btnHome{this, "_buttonHome"};
};

}  // namespace game::item
