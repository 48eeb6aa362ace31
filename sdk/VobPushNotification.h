#pragma once

#include "sdk/VobObject.h"

namespace game {

// Tells the maker's push service who is signed in and which messages were opened.
class VobPushNotification : public VobObject {
public:
    static VobPushNotification shareInstance();
    void initialize() const;
    void onMessageUpdateState(const VobObject& intent) const;

private:
    using VobObject::VobObject;
};

}  // namespace game
