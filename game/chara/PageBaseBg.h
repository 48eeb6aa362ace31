#pragma once

#include <string_view>

#include "engine/controls/Button.h"
#include "engine/objects/Fields.h"
#include "framework/scene/PageController.h"
#include "framework/scene/PageUIView.h"
#include "framework/widget/LocalizeText.h"

namespace game {

// The background of the pages about characters: a frame with a back button and a title that slides in.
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

// Base of the pages about characters. They call ShowFrame when they start.
class CharaPage : public PageUIView {
protected:
    PageBgView* Background() const;  // none without a page controller
    PageBaseBg* Frame() const;       // the background, if it is a PageBaseBg
    void ShowFrame(std::string_view titleId) const;
};

}  // namespace game
