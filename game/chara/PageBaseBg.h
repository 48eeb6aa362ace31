#pragma once

#include <string_view>

#include "engine/Button.h"
#include "engine/Fields.h"
#include "framework/LocalizeText.h"
#include "framework/PageController.h"

namespace game {

// What the pages of characters have in common: a title that slides in, and the way back. A page finds it with
// PageController::GetBgView(GetParentNode()) and sets it up when it starts.
class PageBaseBg : public PageBgView {
public:
    void SetIsVisibleTitle(bool isVisible, std::string_view textId, bool isUseAnim);
    void SetIsVisibleBackBtn(bool isVisible) { _btnBack->GetObject().SetActive(isVisible); }

    engine::Routine OnOpenProcess() override;
    engine::Routine OnCloseProcess() override;
    void Awake() override;

private:
    engine::Routine Fade(float from, float to);

    engine::Field<engine::Button> _btnBack{this, "_btnBack"};
    engine::Field<engine::Object> _titleTr{this, "_titleTr"};
    engine::Field<LocalizeText> _title{this, "_title"};
    engine::Vec2 _titleDefPos;
};

}  // namespace game
