#pragma once

#include <functional>
#include <string>
#include <vector>

#include "sdk/VobObject.h"
#include "sdk/VobSDKConstant.h"

// The legal agreements that the account services keep for each account, and the signing of them.
namespace game {

using VobSDKConstant::VobAgreementSigningStatusValue;
using VobSDKConstant::VobAgreementType;

class VobAgreement : public VobObject {
public:
    using VobObject::VobObject;

    int32_t id() const { return mObject.Call<int32_t>("getId"); }
    VobAgreementType type() const { return static_cast<VobAgreementType>(mObject.Call<int32_t>("getType")); }
    std::string title() const { return mObject.Call<std::string>("getTitle"); }
    std::string localizedName() const { return mObject.Call<std::string>("getLocalizedName"); }
    std::string version() const { return mObject.Call<std::string>("getVersion"); }
    std::string innerVersion() const { return std::to_string(mObject.Call<int32_t>("getInnerVersion")); }
    std::string url() const { return mObject.Call<std::string>("getUrl"); }
};

// What is to be signed, with the texts of the dialog that asks for it.
class VobAgreementSigningFile : public VobObject {
public:
    using VobObject::VobObject;

    std::vector<VobAgreement> getAgreements() const;
    std::string getLocalizedTitle() const { return mObject.Call<std::string>("getLocalizedTitle"); }
    std::string getLocalizedCaption() const { return mObject.Call<std::string>("getLocalizedCaption"); }
    std::string getLocalizedAction() const { return mObject.Call<std::string>("getLocalizedAction"); }
};

class VobAgreementSigningStatus : public VobObject {
public:
    using VobObject::VobObject;

    VobAgreementSigningStatusValue getAgreeType() const {
        return static_cast<VobAgreementSigningStatusValue>(
            mObject.Call<int32_t>("getVobAgreementSigningStatusValue"));
    }
    VobAgreementSigningFile prepareFileToBeSigned() const;
};

// For the account that is signed in. The callbacks come to the main thread; after an error they bring
// nothing else.
class VobAgreementSigning : public VobObject {
public:
    VobAgreementSigning() = default;  // without an object of the SDK
    static VobAgreementSigning Make();

    void requestStatus(std::function<void(const VobException& error, const VobAgreementSigningStatus& status)>
                           callback) const;
    // All that the account has, signed or not.
    void requestAssignedAgreements(
        std::function<void(const VobException& error, const std::vector<VobAgreement>& agreements)> callback)
        const;
    void sign(const VobAgreementSigningFile& file,
              std::function<void(const VobException& error)> callback = {}) const;

private:
    using VobObject::VobObject;
};

}  // namespace game
