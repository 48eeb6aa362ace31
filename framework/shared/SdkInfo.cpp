/*
 * Answers from the object last given to Provide, which dies when another replaces it, or else from
 * an empty default.
 */
#include "framework/shared/SdkInfo.h"

namespace game {
namespace {

std::unique_ptr<const SdkInfo> provided;

}  // namespace

const SdkInfo& SdkInfo::Get() {
    static const SdkInfo nothing;
    return provided ? *provided : nothing;
}

void SdkInfo::Provide(std::unique_ptr<const SdkInfo> info) { provided = std::move(info); }

}  // namespace game
