#pragma once

#include <string>

#include "engine/graphics/Text.h"
#include "game/devtools/sdkdemo/VobSDKBaseUI.h"

namespace game {

// The demo's main page, with a button for each of the services.
class VobSDKMainUI : public VobSDKBaseUI {
public:
    engine::Object& AddMenuItem(const std::string& menuName, std::function<void()> action);

protected:
    void onBindUI() override;
    void onShow() override { UpdateAccount(); }

private:
    void UpdateAccount();
    void ChangeConfiguration();
    static void TestPush();
    static void TestTranslation();
    static void TestComplaint();
    static void TestRating(bool isInWeb);
    void UploadReport();
    void DownloadReport() const;

    engine::Field<engine::Text> mVobID{this, "mVobID"}, mLoginType{this, "mLoginType"};
    engine::Field<engine::Object> mItemTemplate{this, "mItemTemplate"};
    engine::Ref<engine::Object> moorlink_;
    std::string mDownloadUrl;  // of the last report that was sent; empty: none
};

}  // namespace game
