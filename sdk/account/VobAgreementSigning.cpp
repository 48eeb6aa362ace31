/*
 * Passes requests about agreements to the SDK's Java object and turns the answers into C++
 * wrappers. To sign, a caller takes the status from requestStatus, lets it prepare the file, and
 * gives that file to sign. The list of assigned agreements is a separate request that signing
 * doesn't depend on. Each callback receives the error first.
 */
#include "sdk/account/VobAgreementSigning.h"

namespace game {
namespace {

const std::string Package = "com.vob.sdk.agreementsigning.";

// A null owner gives an empty list, so an answer without an object can be passed in unchecked.
std::vector<VobAgreement> AgreementsOf(const AndroidObject& owner) {
    return owner ? VobObject::ListFrom<VobAgreement>(owner.Call<AndroidObject>("getAgreements"))
                 : std::vector<VobAgreement>();
}

// Every answer has its error as the first argument.
VobException ErrorIn(const AndroidArgs& args) { return VobException(args[0].As<AndroidObject>()); }

}  // namespace

std::vector<VobAgreement> VobAgreementSigningFile::getAgreements() const { return AgreementsOf(mObject); }

VobAgreementSigningFile VobAgreementSigningStatus::prepareFileToBeSigned() const {
    // The Java method expects a list as its argument, so an empty one is built for it.
    const std::vector<std::string> none;
    return VobAgreementSigningFile(mObject.Call<AndroidObject>("prepareFileToBeSigned", ListToList(&none)));
}

// Creates the Java object that the requests are called on; the default constructor leaves the
// wrapper without one.
VobAgreementSigning VobAgreementSigning::Make() {
    return VobAgreementSigning(AndroidClass(Package + "VobAgreementSigning").New());
}

void VobAgreementSigning::requestStatus(
    std::function<void(const VobException&, const VobAgreementSigningStatus&)> callback) const {
    mObject.Call("requestStatus",
                 QueuedListener(Package + "VobStatusRequestListener", "onResponse",
                                [callback = std::move(callback)](const AndroidArgs& args) {
                                    // The status is wrapped without a null check, so the callback
                                    // must look at the error before it uses the status.
                                    callback(ErrorIn(args),
                                             VobAgreementSigningStatus(args[1].As<AndroidObject>()));
                                }));
}

void VobAgreementSigning::requestAssignedAgreements(
    std::function<void(const VobException&, const std::vector<VobAgreement>&)> callback) const {
    mObject.Call("requestAssignedAgreements",
                 QueuedListener(Package + "VobAssignedAgreementsRequestListener", "onResponse",
                                [callback = std::move(callback)](const AndroidArgs& args) {
                                    callback(ErrorIn(args), AgreementsOf(args[1].As<AndroidObject>()));
                                }));
}

void VobAgreementSigning::sign(const VobAgreementSigningFile& file,
                               std::function<void(const VobException&)> callback) const {
    mObject.Call("sign", file.GetObject(),
                 QueuedListener(Package + "VobSigningListener", "onSigned",
                                [callback = std::move(callback)](const AndroidArgs& args) {
                                    // The callback is optional and empty by default, and calling
                                    // an empty std::function would throw std::bad_function_call.
                                    if (callback) callback(ErrorIn(args));
                                }));
}

}  // namespace game
