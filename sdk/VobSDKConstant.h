/*
 * Holds the vocabulary shared with the SDK: numbered enumerations, arrays of names, platform names
 * and error codes. Where an enumeration has an array of names here, the number of a constant is
 * the index of its name, so the two must keep the same order and length. The names of login types
 * lie in a table in VobSDKConstant.cpp instead, reached through LoginTypeOf and NameOf.
 */
#pragma once

#include <cstdint>
#include <string_view>

// Enumerations and names of the maker's SDK. Those that are passed to the SDK by name have the SDK's names;
// those that it returns as numbers have its numbers.
namespace game::VobSDKConstant {

// Its numbers index IDCNames: SG is 2, and IDCNames[2] is "SG".
enum class VobIDC : int32_t { SND = 0, TW = 1, SG = 2, EU = 3 };
enum class VobFamily : int32_t { VOB = 0, RQ = 1 };
enum class DeviceIdStrategy : int32_t { LEGACY = 0, STANDARD = 1 };
enum class PaymentStrategy : int32_t { LEGACY_STRATEGY = 0, NEW_STRATEGY = 1 };
enum class VobAppConfigContentFormat : int32_t { DEFAULT = 0, JSON = 1, XML = 2 };
enum class VobAppSource : int32_t { REMOTE = 0, LOCAL = 1, RESCUE = 2 };
// The numbers are also row numbers of the LoginTypes table in VobSDKConstant.cpp. A new constant
// needs the next number and a row at that place, or NameOf reads another type's row or goes past
// the end.
enum class VobLoginType : int32_t {
    NONE = 0,
    GUEST = 1,
    GOOGLE_PLAY = 2,
    VOB = 3,
    Email = 4,
    FACEBOOK = 5,
    PHONE_NO = 6,
    WECHAT = 7,
    AMAZON = 8,
    VK = 9,
    TWITTER = 10,
    LINE = 11,
    INSTAGRAM = 12,
    VOB_PASSPORT = 13,
    GAMECENTER = 14,
    APPLE_ACCOUNT = 15,
};
enum class VobCandidateState : int32_t { AVALIABLE = 0, AVALIABLE_BOUND_IN_OTHER_GAME = 1, UNAVAIABLE = 2 };
enum class AccountState : int32_t { CreateAccount = 0, ChangeAccount = 1 };
// IsBound turns the two bound values into DEVICE and OTHER_DEVICE and reports nothing for NONE.
enum class GuestBindState : int32_t { NONE = 0, BIND_CURRENT_DEVICE = 1, BIND_NO_CURRENT_DEVICE = 2 };
// The numbers have gaps, so they can't serve as positions in an array.
enum class VobStorageTime : int32_t { None = 0, Three = 3, Five = 5, Thirty = 30 };
enum class VobGameItemType : int32_t { VobGameItemTypeCash = 1, VobGameItemTypeCoin = 2 };
enum class VobGameItemFlag : int32_t {
    VobGameItemFlagNormal = 1,
    VobGameItemFlagDiscounted = 2,
    VobGameItemFlagHot = 3,
    VobGameItemFlagNew = 4,
};
// Counts from 0 without gaps, as PurchaseLimitationNames follows it: RunOutOfQuota is 4, the fifth
// and last name.
enum class VobPaymentPurchaseLimitation : int32_t {
    VobPaymentPurchaseLimitationNone = 0,
    VobPaymentPurchaseLimitationUser = 1,
    VobPaymentPurchaseLimitationDevice = 2,
    VobPaymentPurchaseLimitationBoth = 3,
    VobPaymentPurchaseLimitationRunOutOfQuota = 4,
};
enum class VobAgreementSigningStatusValue : int32_t {
    Signed = 1,
    ShouldRenew = 2,
    ShouldRenewButPostponed = 3
};
enum class VobAgreementType : int32_t { TermsOfService = 1, PrivacyPolicy = 2, TermsOfSubscription = 3 };
enum class VobTranslationType : int32_t { NORMAL = 0, NAME = 1 };
enum class VobGoogleAccountTokenType : int32_t { ID_TOKEN = 0, ACCESS_TOKEN = 1 };

// The names by which the constants of these enumerations are passed to the SDK.
constexpr std::string_view IDCNames[] = {"SND", "TW", "SG", "EU"};
constexpr std::string_view FamilyNames[] = {"VOB", "RQ"};
constexpr std::string_view PurchaseLimitationNames[] = {
    "VobPaymentPurchaseLimitationNone", "VobPaymentPurchaseLimitationUser",
    "VobPaymentPurchaseLimitationDevice", "VobPaymentPurchaseLimitationBoth",
    "VobPaymentPurchaseLimitationRunOutOfQuota"};
// In step with Currency below: JPY is 8 there, and CurrencyNames[8] is "JPY". An entry put in the
// middle of one list must be put at the same place in the other, and it renumbers the currencies
// after it.
constexpr std::string_view CurrencyNames[] = {"USD", "RMB", "EUR", "TWD", "BRL", "MXN", "THB", "RUB",
                                              "JPY", "KRW", "IDR", "VND", "AED", "QAR", "EGP", "INR",
                                              "SGD", "CAD", "GBP", "AUD", "MOP", "PHP", "COP", "MYR"};
enum class Currency : int32_t {
    USD,
    RMB,
    EUR,
    TWD,
    BRL,
    MXN,
    THB,
    RUB,
    JPY,
    KRW,
    IDR,
    VND,
    AED,
    QAR,
    EGP,
    INR,
    SGD,
    CAD,
    GBP,
    AUD,
    MOP,
    PHP,
    COP,
    MYR,
};

// How the SDK names the services whose accounts it knows.
struct ThirdAccountPlatformType {
    // These are plain character pointers: compare them through std::string_view or std::string,
    // since == between two pointers compares addresses. LoginTypeOf matches the exact letters, so
    // "guest" gives GUEST and "Guest" gives NONE.
    static constexpr const char* GUEST = "guest";
    static constexpr const char* GAMECENTER = "applegamecenter";
    static constexpr const char* GOOGLE_PLAY = "googleplus";
    static constexpr const char* FACEBOOK = "facebook";
    static constexpr const char* WECHAT = "wechat";
    static constexpr const char* AMAZON = "amazon";
    static constexpr const char* VK = "vk";
    static constexpr const char* TWITTER = "twitter";
    static constexpr const char* LINE = "line";
    static constexpr const char* INSTAGRAM = "instagram";
    static constexpr const char* VOB = "vob";
    static constexpr const char* PHONE_NO = "phone_no";
    static constexpr const char* EMAIL = "email";
    // Becomes VOB_PASSPORT, number 13, in LoginTypeOf, whereas "vob" above becomes VOB, number 3.
    static constexpr const char* VOBACCOUNT = "vobaccount";
    static constexpr const char* APPLE_ACCOUNT = "apple";
    // Has no login type: LoginTypeOf gives NONE for it.
    static constexpr const char* ALL_TYPE = "all_type";
};
VobLoginType LoginTypeOf(std::string_view platformName);  // NONE for a name that isn't known
std::string_view NameOf(VobLoginType type);               // "GUEST", as the SDK's constant is called

struct ErrorCode {
    // The codes are texts, not numbers, so the rule about comparing pointers holds for them too.
    static constexpr const char* PASSWORD_INCORRECT_ERROR_CODE = "63202";
    static constexpr const char* OLD_NEW_SAME_PASSWORD_ERROR_CODE = "63204";
    static constexpr const char* CLIENT_IP_LIMIT_CODE_ERROR = "81212";
    static constexpr const char* EMAIL_LIMIT_CODE_ERROR = "81213";
    static constexpr const char* VOB_ID_LIMIT_CODE_ERROR = "81214";
    static constexpr const char* VERIFICATION_CODE_ERROR = "25202";
};

// The languages that chat texts can be translated into; with "auto" the SDK detects the language.
constexpr std::string_view VobLanguage[] = {
    "auto", "sq", "ar", "am", "az", "ga", "et", "eu", "be", "bg",  "is", "pl", "bs", "fa",    "af",
    "da",   "de", "ru", "fr", "tl", "fi", "fy", "km", "ka", "gu",  "kk", "ht", "ko", "ha",    "nl",
    "ky",   "gl", "ca", "cs", "kn", "co", "hr", "ku", "la", "lv",  "lo", "lt", "lb", "ro",    "mg",
    "mt",   "mr", "ml", "ms", "mk", "mi", "mn", "bn", "my", "hmn", "xh", "zu", "ne", "no",    "pa",
    "pt",   "ps", "ny", "ja", "sv", "sm", "sr", "st", "si", "eo",  "sk", "sl", "sw", "gd",    "ceb",
    "so",   "tg", "te", "ta", "th", "tr", "cy", "ur", "uk", "uz",  "es", "iw", "el", "haw",   "sd",
    "hu",   "sn", "hy", "ig", "it", "yi", "hi", "su", "id", "jw",  "en", "yo", "vi", "zh-CN", "zh-TW"};

}  // namespace game::VobSDKConstant
