#pragma once

#include <deque>
#include <functional>
#include <memory>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "engine/graphics/Canvas.h"
#include "engine/objects/Fields.h"
#include "framework/dialog/DialogBehaviour.h"
#include "framework/dialog/DialogType.h"
#include "framework/shared/InputManager.h"
#include "framework/util/Singleton.h"

namespace engine {
class Layout;
}  // namespace engine

namespace game {

class DialogYesNoOk;
enum class MessageStyle : int32_t;

// The open dialogs, newest last. Each lies above those that came before it, so that the newest can always be
// answered. While one is open, taps don't reach what lies below, and the game gets no touches and no back
// key. A scene change closes them all.
class DialogManager : public SingletonBehaviour<DialogManager> {
public:
    using SetUp = std::function<void(DialogBehaviour&)>;
    using Action = std::function<void()>;

    static constexpr float FADE_TIME = 0.22f;  // seconds

    bool IsBackKey = true;  // whether the back key closes dialogs

    // Makes a dialog, lets `setUp` fill it, and fades it in. None when its layout can't be loaded.
    DialogBehaviour* CreateDialog(DialogType type, SetUp setUp = {}, Action onClose = {});
    // The same on a layer of its own, above all ordinary dialogs. Dialogs that are opened meanwhile get onto
    // that layer, too.
    DialogBehaviour* CreateOverlayDialog(DialogType type, SetUp setUp = {}, Action onClose = {});

    // Like CreateDialog, but `setUp` gets the dialog as its own class. If the layout has another class,
    // `setUp` isn't called, and the log tells so.
    //
    //     dialogs->OpenDialog<DialogItemGetInfo>(DialogType::ItemGetInfo,
    //                                            [&](auto& dialog) { dialog.Set(id); });
    template <class Dialog>
    Dialog* OpenDialog(DialogType type, std::function<void(Dialog&)> setUp, Action onClose = {}) {
        return dynamic_cast<Dialog*>(CreateDialog(type, Typed(type, std::move(setUp)), std::move(onClose)));
    }
    template <class Dialog>
    Dialog* OpenOverlayDialog(DialogType type, std::function<void(Dialog&)> setUp, Action onClose = {}) {
        return dynamic_cast<Dialog*>(
            CreateOverlayDialog(type, Typed(type, std::move(setUp)), std::move(onClose)));
    }

    // The standard message box of MessageBox.h. All texts are text ids; empty labels are the usual ones.
    DialogYesNoOk* CreateOkYesNoDialog(MessageStyle style, std::string_view titleId,
                                       std::string_view contentId, Action okAction, Action yesAction,
                                       Action noAction);
    DialogYesNoOk* CreateOkYesNoDialog(MessageStyle style, std::string_view titleId,
                                       std::string_view contentId, std::string_view okText,
                                       std::string_view yesText, std::string_view noText, Action okAction,
                                       Action yesAction, Action noAction);

    void CloseDialog(int32_t id);  // nothing happens when it isn't open, or is closing already
    void CloseTopDialog();         // the newest
    void CloseAllDialog();         // at once, with their close actions
    void CloseFront();             // calls Close() of all that aren't behind a view
    void BringDialogTop(int32_t id);

    // Draws the dialogs that are open now behind `view` until that is gone. Meanwhile taps and the back key
    // go to what lies in front of them.
    void PutBehind(const engine::Component& view);

    bool IsOpenDialog() const;
    bool IsDialogInFront() const;                       // not counting those behind a view
    bool IsOpen(int32_t id) const;                      // also while it is closing
    DialogBehaviour* GetDialog(DialogType type) const;  // the oldest open one of that type

    // The four panels outside the stack; see OverlayDialogs.h.
    engine::Field<engine::Object> OverlayConfirm{this, "OverlayConfirm"};
    engine::Field<engine::Object> OverlayWarning{this, "OverlayWarning"};
    engine::Field<engine::Object> OverlayMaintain{this, "OverlayMaintain"};
    engine::Field<engine::Object> OverlayAccountBlock{this, "OverlayAccountBlock"};

    DialogManager();
    void Start() override;
    void Update() override;
    void LateUpdate() override;

private:
    template <class Dialog>
    static SetUp Typed(DialogType type, std::function<void(Dialog&)> setUp) {
        return [type, setUp = std::move(setUp)](DialogBehaviour& dialog) {
            if (auto* typed = dynamic_cast<Dialog*>(&dialog)) return setUp(*typed);
            LogOtherClass(type);
        };
    }
    static void LogOtherClass(DialogType type);

    struct Open {
        engine::Ref<DialogBehaviour> dialog;
        int32_t id;
        InputLock input;  // for as long as the dialog exists
        bool isFadingIn = true;
        engine::Ref<const engine::Component> inFront = {};
        engine::Ref<engine::Canvas> lowered = {};  // draws it behind `inFront`
    };

    std::shared_ptr<const engine::Layout> LoadDialogPrefab(DialogType type);
    DialogBehaviour* Create(DialogType type, engine::Object& layer, SetUp setUp, Action onClose);
    void StartClosing(DialogBehaviour& dialog);
    void FinishClosing(int32_t id);
    std::vector<Open>::iterator Find(int32_t id);
    void RefreshTaps();  // switches the blocker and the raycaster, by the open dialogs
    void BringBack();    // shows dialogs again when the view that covered them has closed
    Open* Front();       // the newest that isn't behind a view

    engine::Field<engine::Object> _dialogLayer{this, "_dialogLayer"};
    engine::Field<engine::Object> _overlayLayer{this, "_overlayLayer"};
    engine::Field<engine::Canvas> _dialogRaycaster{this, "_dialogRaycaster"};
    engine::Field<engine::Object> _dialogBlocker{this, "_dialogBlocker"};
    std::deque<engine::Setting<std::string>> _dialogPathDict;  // by type

    std::vector<Open> _dialogInstances;
    std::set<int32_t> _dialogCloseList;
    double nextBackKey_ = 0;
};

}  // namespace game
