/*
 * Fills the demo's main page with buttons cloned from one template, each of which tries one
 * service of the SDK. Most services answer later through callbacks, which show the outcome as a
 * toast or a message box. onBindUI has to run before the first onShow, because it stores the
 * moorlink_ entry that UpdateAccount changes each time the page appears. The two battle report
 * actions are linked by mDownloadUrl, which a successful upload sets and the download reads.
 */
#include "game/devtools/sdkdemo/VobSDKMainUI.h"

#include <algorithm>

#include "engine/assets/Layout.h"
#include "engine/base/Clock.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/system/Files.h"
#include "framework/shared/Deployment.h"
#include "framework/widget/ButtonExtension.h"
#include "game/devtools/sdkdemo/VobSDKPages.h"
#include "game/devtools/sdkdemo/VobSDKUI.h"
#include "game/devtools/sdkdemo/VobStorageService.h"
#include "sdk/MoorlinkSDK.h"
#include "sdk/VobInGameReporting.h"
#include "sdk/VobSDK.h"
#include "sdk/VobSDKUtils.h"
#include "sdk/VobTranslator.h"
#include "sdk/account/VobAccountManagementGuideline.h"

namespace game {

using engine::Format;

namespace {

VobSDKUtils& Device() { return *VobSDKUtils::Instance(); }

constexpr const char* TestReport = ".-_~我test report";

// A callback that shows the result of a report as a toast.
VobInGameReporting::RequestCallback ShowOutcome(const std::string& success, const std::string& refusal,
                                                const std::string& noConnection) {
    // Copies the texts, since the callback runs after ShowOutcome has returned. An answer with an
    // error code other than 0 shows the refusal with the server's message. An answer without an
    // error, or without any details, counts as success, and no answer shows the connection text.
    return [=](bool isAnswered, const VobInGameReporting::WebRequestReturn* answer) {
        const bool isRefused = isAnswered && answer && answer->error.code != 0;
        Device().ShowToast(isRefused ? refusal + answer->error.message : isAnswered ? success : noConnection);
    };
}

// Accepts null, which is reported as a network problem, so callers can pass on whatever they
// received.
std::string ErrorOf(const VobStorageService::WebRequestReturn* answer) {
    return answer ? Format("code:{0} message:{1}", answer->errcode, answer->errmsg) : "网络问题";
}

}  // namespace

engine::Object& VobSDKMainUI::AddMenuItem(const std::string& menuName, std::function<void()> action) {
    engine::Object* entry = engine::Layout::Clone(*mItemTemplate, mItemTemplate->Parent());
    // The template is switched off in onBindUI, so its copy has to be switched on.
    entry->SetActive(true);
    entry->GetBelow<engine::Text>()->SetText(menuName);
    BindTap(*entry->Get<engine::Button>(), UiSound::None, std::move(action));
    return *entry;
}

void VobSDKMainUI::onBindUI() {
    // The template only serves as a pattern and must not appear as an entry of its own.
    mItemTemplate->SetActive(false);
    // Takes a method of the URL bundle and returns the action for a button. The address is asked
    // for at the tap, not while the menu is built, so it fits the state of the SDK at that moment.
    const auto page = [](std::string (VobURLBundle::*address)() const) {
        return [address] { Device().OpenBrowser((VobURLBundle::shareInstance().*address)()); };
    };
    AddMenuItem("账户中心", [this] {
        VobAccountManagementGuideline::Instance()->loadUserFromServerOrCache(
            Guard([](const VobException& exception, const VobUserProfile&) {
                // The account page opens only if the profile could be loaded; after an exception
                // the tap has no visible effect.
                if (!exception.isOccurred()) VobSDKUI::self().AccountInfo->ShowUI();
            }));
    });
    AddMenuItem("游戏商店", [] { VobSDKUI::self().Shop->ShowUI(); });
    AddMenuItem("账号失效", [] { VobSession::invalidateCurrentSession(); });
    AddMenuItem("切换语言", [this] { ChangeConfiguration(); });
    // This entry is kept, because its visibility and label change after the menu is built.
    moorlink_ = AddMenuItem("Moorlink", [] { MoorlinkSDK::shareInstance().startBrowser(); });
    AddMenuItem("游戏论坛", page(&VobURLBundle::forumURL));
    AddMenuItem("普通客服", page(&VobURLBundle::livechatURL));
    AddMenuItem("支付客服", page(&VobURLBundle::paymentLivechatURL));
    AddMenuItem("提交问题", page(&VobURLBundle::serviceURL));
    AddMenuItem("测试推送", TestPush);
    AddMenuItem("语言翻译", TestTranslation);
    AddMenuItem("举报玩家", TestComplaint);
    AddMenuItem("内置评分", [] { TestRating(false); });
    AddMenuItem("网页评分", [] { TestRating(true); });
    AddMenuItem("上传战报", [this] { UploadReport(); });
    AddMenuItem("下载战报", [this] { DownloadReport(); });
}

void VobSDKMainUI::UpdateAccount() {
    const VobSession session = VobSession::currentSession();
    const std::string id = session.getVobId();
    mVobID->SetText(Format("VobID:{0} GameID:{1}", id, VobSDK::shareInstance().getGameId()));
    mLoginType->SetText(Format("LoginType:{0}", VobSDKConstant::NameOf(session.getLoginType())));
    // The check answers in two parts: the first callback shows or hides the menu entry, the second
    // marks it when there are messages.
    MoorlinkSDK::shareInstance().CheckState(
        id, id, Deployment::Get("demo.moorlinkId"), Deployment::Get("demo.moorlinkKey"),
        MoorlinkSDK::SkinType::SKIN_DARK, Guard([this](bool isShown) { moorlink_->SetActive(isShown); }),
        Guard([this](bool hasMessages) {
            auto* label = moorlink_->GetBelow<engine::Text>();
            label->SetText(hasMessages ? "Moorlink(消息)" : "Moorlink");
            // Sets the color in both cases, so that the red of an earlier check goes away when no
            // messages are left.
            label->SetColor(hasMessages ? engine::Color{1, 0, 0, 1} : engine::Color::White());
        }));
}

void VobSDKMainUI::ChangeConfiguration() {
    VobSDK& sdk = VobSDK::shareInstance();
    if (const VobGameConfig* config = sdk.gameConfig()) {
        const auto& games = config->Android;
        const auto now = std::ranges::find(games, sdk.getGameId(), &VobGameConfig::GamesItem::GameId);
        // Steps to the next configured game and wraps round at the end: with games A, B and C, C
        // leads to A. If the current game is not in the list, it stays selected.
        if (now != games.end()) sdk.ChangeGame((now + 1 == games.end() ? games.front() : *(now + 1)).GameId);
    }
    // The page is closed and the demo restarted in any case, even if the game did not change.
    CloseUI();
    VobSDKUI::self().Restart();
}

// --- Single services -------------------------------------------------------------------------------------

void VobSDKMainUI::TestPush() {
    // The last part of the address is appended after formatting, because Format would take its
    // braces for placeholders. It is already percent-encoded.
    Device().OpenBrowser(
        Format("{0}/api/send_msg.php?g_id={1}&m_push_type=2&m_vobid_file={2}&m_time_to_send=0"
               "&m_display=0&m_by_timezone=0&m_msg=test5&m_data=",
               Deployment::Get("demo.pushes"), VobSDK::shareInstance().getGameId(),
               VobSession::currentSession().getVobId()) +
        "{%22test%22:%201,%20%22id%22:%201236}");
}

void VobSDKMainUI::TestTranslation() {
    engine::Log::Info("onTranslate");
    VobTranslator("zh-CN", "en")
        .translateText(VobTranslationSource("我是谁"), [](const VobTranslationSet& set) {
            // Only one source text is sent, so the first entry of the set is the whole result.
            Device().ShowToast(set.getByIndex(0).ToString());
        });
}

void VobSDKMainUI::TestComplaint() {
    VobInGameReporting::shareInstance().ReportComplain(
        Deployment::Get("demo.reportedAccount"), "test", TestReport,
        ShowOutcome("举报成功", "举报失败:", "举报失败:连接错误"));
}

void VobSDKMainUI::TestRating(bool isInWeb) {
    // The callback gets true for the first button. Only a player who does not like the game is
    // asked for more: on the web page or by a report from inside the game, depending on isInWeb.
    Device().ShowMsgBox("您是否喜欢我们的游戏？", "评分", "喜欢", "不喜欢", [isInWeb](bool likesIt) {
        if (likesIt) return;
        if (isInWeb) return Device().OpenBrowser(VobURLBundle::shareInstance().reportScoreUrl());
        VobInGameReporting::shareInstance().ReportScore(
            TestReport, 5, ShowOutcome("评星反馈成功", "评星反馈失败:", "评星反馈:连接错误"));
    });
}

// --- Battle reports --------------------------------------------------------------------------------------

void VobSDKMainUI::UploadReport() {
    Device().ShowMsgBox(
        "选择上传战报类型？", "战报", "临时", "永久", Guard([this](bool isTemporary) {
            using Time = VobSDKConstant::VobStorageTime;
            // The first button of the box, temporary, selects the storage time Three, the second
            // one None. The content includes the current time in milliseconds, so that a
            // downloaded report can be matched to its upload.
            VobStorageService::shareInstance().UploadFile(
                isTemporary ? Time::Three : Time::None, "vobsdkdemofile.txt",
                Guard([this](bool isAnswered, const VobStorageService::WebRequestReturn* answer) {
                    // isAnswered is tested first, because the answer is read only if there was
                    // one. ErrorOf copes with a missing one.
                    if (!isAnswered || answer->errcode != 0)
                        return Device().ShowToast("战报上传失败:" + ErrorOf(answer));
                    // After an upload, data holds what DownloadFile needs to fetch the report. A
                    // failed upload returns above and leaves the previous value usable.
                    mDownloadUrl = answer->data;
                    Device().ShowMsgBox(Format("战报上传完成:{0}", answer->data), "", "", {});
                }),
                Format("测试战报数据:{0}", engine::Clock::UtcMilliseconds()), /*bUseCDN=*/true);
        }));
}

// Fetches the report of the last successful upload from this page. The value is kept only in
// memory, so each new page needs an upload first.
void VobSDKMainUI::DownloadReport() const {
    VobStorageService::shareInstance().DownloadFile(
        mDownloadUrl, [](bool isAnswered, const VobStorageService::WebRequestReturn* answer) {
            if (!isAnswered || answer->errcode != 0)
                return Device().ShowToast("战报下载失败:" + ErrorOf(answer));
            // Here data is the path of a local file, unlike after an upload. If the file can't be
            // read, the box shows the heading with no text behind it.
            Device().ShowMsgBox(Format("战报下载完成:{0}", engine::Files::Read(answer->data).value_or("")),
                                "", "", {});
        });
}

}  // namespace game
