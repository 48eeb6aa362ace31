#pragma once

#include <utility>

#include "engine/objects/Object.h"
#include "engine/objects/Place.h"
#include "engine/objects/Routine.h"
#include "framework/dialog/ClosableDialog.h"

namespace game {

// A dialog that becomes visible when its data have arrived from the server. If the request fails, the dialog
// closes without having been seen.
template <class Base = ClosableDialog>
class FetchedDialog : public Base {
public:
    void Init() override {
        Base::Init();
        this->_rootRect->place.SetPosition({0, 1500});  // beyond the screen
    }

    void FadeIn(DialogBehaviour::Action onComplete) override {
        this->StartRoutine([this, onComplete = std::move(onComplete)]() -> engine::Routine {
            co_await engine::NextFrame();  // in this frame the caller still sets the dialog up
            if (co_await Setup()) {
                this->_rootRect->place.SetPosition({});
                Base::FadeIn(onComplete);
            } else {
                this->Close();
            }
        });
    }

protected:
    // Requests the data, and fills the dialog. Returns false when there is nothing to show.
    virtual engine::RoutineOf<bool> Setup() = 0;
};

}  // namespace game
