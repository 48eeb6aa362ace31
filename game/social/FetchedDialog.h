#pragma once

#include <utility>

#include "engine/objects/Object.h"
#include "engine/objects/Place.h"
#include "engine/objects/Routine.h"
#include "framework/dialog/ClosableDialog.h"

namespace game {

// A dialog that appears when its data have been fetched, and not at all when that fails.
template <class Base = ClosableDialog>
class FetchedDialog : public Base {
public:
    void Init() override {
        Base::Init();
        this->_rootRect->place.SetPosition({0, 1500});  // beyond the screen
    }

    void FadeIn(DialogBehaviour::Action onComplete) override {
        this->StartRoutine([this, onComplete = std::move(onComplete)]() -> engine::Routine {
            co_await engine::NextFrame();  // the caller sets it up in this frame
            if (co_await Setup()) {
                this->_rootRect->place.SetPosition({});
                Base::FadeIn(onComplete);
            } else {
                this->Close();
            }
        });
    }

protected:
    // Fetches what it shows. False when there is nothing.
    virtual engine::RoutineOf<bool> Setup() = 0;
};

}  // namespace game
