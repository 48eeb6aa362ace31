/*
 * Supplies the colours of the attributes, the addresses of web pages, and the reading of colours
 * from HTML notation. GetInverseColor keeps its colours as such texts and converts them at each
 * call, while the addresses are asked of Deployment each time.
 */
#include "framework/shared/Constants.h"

#include "engine/base/FromText.h"
#include "framework/shared/Deployment.h"
#include "framework/util/ColorExtensions.h"

using engine::Color;

namespace game {

// Built before main starts, in no fixed order with globals of other source files, so their
// initializers mustn't read it.
const std::map<ZibuAttribute, Color> Constants::ATTR_COLORS{
    {ZibuAttribute::Fire, Color::Bytes(246, 13, 40)},
    {ZibuAttribute::Water, Color::Bytes(6, 179, 229)},
    {ZibuAttribute::Wood, Color::Bytes(13, 246, 128)},
    {ZibuAttribute::Light, Color::Bytes(246, 215, 68)},
    {ZibuAttribute::Dark, Color::Bytes(239, 28, 255)},
    {ZibuAttribute::NoAttribute, Color::Bytes(255, 255, 255)},
    {ZibuAttribute::None, Color::Bytes(250, 33, 121)},
};

Color Constants::GetInverseColor(ZibuAttribute attribute) {
    static const std::map<ZibuAttribute, const char*> inverse{
        {ZibuAttribute::Fire, "#0DF680"}, {ZibuAttribute::Water, "#F6D744"}, {ZibuAttribute::Dark, "#F6D744"},
        {ZibuAttribute::Wood, "#F60D39"}, {ZibuAttribute::Light, "#EF1CFD"},
    };
    const auto found = inverse.find(attribute);
    // NoAttribute and None have no entry, and so get white.
    return found == inverse.end() ? Color::White() : ColorExtensions::ToColorFromHtmlString(found->second);
}

std::string Constants::AgreementUrl() { return Deployment::Get("pages.agreement"); }
std::string Constants::PrivacyPolicyUrl() { return Deployment::Get("pages.privacyPolicy"); }
std::string Constants::InformationUrl() { return Deployment::Get("pages.information"); }

Color ColorExtensions::ToColorFromHtmlString(std::string_view text) {
    // Whatever FromText doesn't write stays white.
    Color color = Color::White();
    engine::FromText(text, color);
    return color;
}

}  // namespace game
