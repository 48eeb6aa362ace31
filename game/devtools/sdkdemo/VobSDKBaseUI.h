#pragma once

#include <vector>

#include "engine/controls/Button.h"
#include "engine/objects/Fields.h"

namespace game {

// A page of the account services' demo. Only one page is visible at a time. The back button returns to the
// page that was visible before.
class VobSDKBaseUI : public engine::Component {
public:
    void ShowUI();   // with its back and close buttons
    void CloseUI();  // and clears the list of pages to return to
    void BackUI();
    void SetCanBack(bool canBack);
    void SetCanClose(bool canClose);

    void Awake() override;
    void OnEnable() override { onShow(); }
    void OnDisable() override { onHide(); }

protected:
    virtual void onBindUI() {}  // once
    virtual void onShow() {}
    virtual void onHide() {}

private:
    engine::Field<engine::Button> mClose{this, "mClose", engine::Optional},
        mBack{this, "mBack", engine::Optional};
    static inline engine::Ref<VobSDKBaseUI> s_Current;
    static inline std::vector<engine::Ref<VobSDKBaseUI>> s_UIs;  // the pages to return to, the latest last
};

}  // namespace game
