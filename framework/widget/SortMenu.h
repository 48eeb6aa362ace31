#pragma once

#include <string>
#include <vector>

#include "engine/controls/DropDown.h"
#include "engine/objects/Fields.h"
#include "framework/widget/CustomButton.h"
#include "framework/widget/LocalizeText.h"

namespace game {

// How a list is sorted: a button unfolds the keys, with a switch between ascending and descending order.
class SortMenu : public engine::Component {
public:
    engine::Event<> OnSortMenuChangedEvent;  // another key or order

    bool IsDescSort = true;
    int Index() const { return index_; }  // of the key

    void SetSortMenu(const std::vector<std::string>& textIds);
    // For a table of keys with their text ids, such as CharaDefine::EquipSortTypeList.
    template <class Table>
    void SetKeys(const Table& table) {
        std::vector<std::string> textIds;
        keys_.clear();
        for (const auto& [key, textId] : table) {
            keys_.push_back(static_cast<int>(key));
            textIds.emplace_back(textId);
        }
        SetSortMenu(textIds);
    }
    // The selected key of that table: menu.Key<EquipSortType>().
    template <class Type>
    Type Key() const {
        return static_cast<Type>(keys_.at(index_));
    }
    void ChangeIndex(int index);
    void ToggleSort();
    void SetIsInteractive(bool isOn);
    engine::DropDown* Dropdown() const { return _dropDown.Get(); }
    LocalizeText* GetSortOrderText() const;  // in the open list

    // For the buttons in the list.
    void OnButtonAscEvent();
    void OnButtonCloseEvent();

    void Awake() override;

private:
    void OnOpenBtnEvent();
    void OnDropDownEvent(int index);
    void ShowOrder();

    engine::Field<CustomButton> _btnOpen{this, "_btnOpen"};
    // If there is no object of that name, the menu's own object has the drop-down.
    engine::Field<engine::DropDown> _dropDown{this, "_dropDown", engine::Optional};
    std::vector<int> keys_{0};  // of the table; before there is one, Key() is 0
    int index_ = 0;
};

// Keeps the label of a drop-down's item, for screens that give it another look.
class CustomDropDownTemplate : public engine::Component {
public:
    engine::Text* Label() const { return _label.Get(); }

private:
    engine::Field<engine::Text> _label{this, "_label"};
};

}  // namespace game
