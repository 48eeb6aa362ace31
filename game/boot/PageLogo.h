#pragma once

#include "engine/objects/Fields.h"
#include "framework/scene/PageUIView.h"

namespace game {

// The maker's logo, while a random character says the maker's name.
class PageLogo : public PageUIView {
public:
    static PageLogo* Open() { return Create<PageLogo>("Boot/PageLogo"); }

    bool IsPlaying = true;

    void OnStart() override { StartRoutine(PlayProcess()); }

private:
    engine::Routine PlayProcess();

    engine::Field<engine::Object> _logo{this, "_logo"};
};

}  // namespace game
