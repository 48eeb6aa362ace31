/*
 * Converts between login types, platform names and the names of the SDK's constants through one
 * table, whose row number is the number of the login type. LoginTypeOf searches the table by
 * platform name, while NameOf indexes it directly.
 */
#include "sdk/VobSDKConstant.h"

namespace game::VobSDKConstant {
namespace {

using Type = ThirdAccountPlatformType;

// By the number of the login type.
constexpr struct {
    std::string_view platform, name;
} LoginTypes[] = {
    {"", "NONE"},
    {Type::GUEST, "GUEST"},
    {Type::GOOGLE_PLAY, "GOOGLE_PLAY"},
    {Type::VOB, "VOB"},
    {Type::EMAIL, "Email"},
    {Type::FACEBOOK, "FACEBOOK"},
    {Type::PHONE_NO, "PHONE_NO"},
    {Type::WECHAT, "WECHAT"},
    {Type::AMAZON, "AMAZON"},
    {Type::VK, "VK"},
    {Type::TWITTER, "TWITTER"},
    {Type::LINE, "LINE"},
    {Type::INSTAGRAM, "INSTAGRAM"},
    {Type::VOBACCOUNT, "VOB_PASSPORT"},
    {Type::GAMECENTER, "GAMECENTER"},
    {Type::APPLE_ACCOUNT, "APPLE_ACCOUNT"},
};

}  // namespace

VobLoginType LoginTypeOf(std::string_view platformName) {
    // Row 0 is passed over: its platform is empty, and NONE is the answer for unmatched names
    // anyway.
    for (size_t i = 1; i < std::size(LoginTypes); ++i)
        if (LoginTypes[i].platform == platformName) return static_cast<VobLoginType>(i);
    return VobLoginType::NONE;
}

std::string_view NameOf(VobLoginType type) { return LoginTypes[static_cast<size_t>(type)].name; }

}  // namespace game::VobSDKConstant
