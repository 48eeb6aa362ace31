/*
 * Makes SVG templates into whole pictures in two steps. The constructor fills in values, pastes in
 * the other drawings and notes which pictures are still wanted, so a caller can learn the parts
 * before it has them. Compose then fetches those through its callback and pastes them in. Both
 * steps use Replace, which marks the ids of each pasted SVG.
 */
#include "tools/content/Drawing.h"

#include <algorithm>
#include <array>
#include <pugixml.hpp>
#include <sstream>

#include "tools/content/Mistake.h"
#include "tools/content/Sources.h"

namespace content {
namespace {

pugi::xml_document Parse(const std::string& svg, const std::filesystem::path& file) {
    pugi::xml_document document;
    const pugi::xml_parse_result parsed = document.load_string(svg.c_str());
    if (!parsed) throw Mistake(file, RowOf(svg, static_cast<size_t>(parsed.offset)), parsed.description());
    if (!document.child("svg")) throw Mistake(file, 0, "this is no SVG");
    return document;
}

std::string ToText(const pugi::xml_node& node) {
    std::ostringstream text;
    // Raw format adds no indentation or line breaks.
    node.print(text, "", pugi::format_raw);
    return text.str();
}

// All <image> elements that show a drawing, or else those that show other pictures.
std::vector<pugi::xml_node> FindImages(pugi::xml_node root, bool drawings) {
    // Collected into a list first, because callers rename and fill the elements while they go
    // through it.
    std::vector<pugi::xml_node> images;
    for (const auto& found : root.select_nodes(".//image"))
        if (std::string_view(found.node().attribute("href").value()).ends_with(".svg") == drawings)
            images.push_back(found.node());
    return images;
}

// Names the gradients and the like of an SVG anew, so that it can stand in one picture with others.
std::string WithOwnIds(std::string_view svg, std::string_view mark) {
    // With the mark "p3-", id="a" becomes id="p3-a" and url(#a) becomes url(#p3-a), so references
    // still meet their targets. The patterns need double quotes, which pugixml prints. The space
    // before id keeps attributes such as data-id out.
    constexpr std::array<std::string_view, 3> Before{" id=\"", "url(#", "href=\"#"};
    std::string own;
    while (!svg.empty()) {
        size_t next = svg.size(), length = 0;
        // Picks the earliest of the three patterns. When none is left, `next` stays at the end and
        // the rest is copied without a mark.
        for (const std::string_view before : Before)
            if (const size_t found = svg.find(before); found < next) next = found, length = before.size();
        own += svg.substr(0, next + length);
        if (length > 0) own += mark;
        svg.remove_prefix(next + length);
    }
    return own;
}

// Makes an <image> into what it shows; its own attributes win over those of the picture.
void Replace(pugi::xml_node image, std::string_view picture, int number) {
    pugi::xml_document document;
    document.load_string(WithOwnIds(picture, "p" + std::to_string(number) + "-").c_str());
    const pugi::xml_node svg = document.child("svg");
    // Renaming the element in place keeps its position among its siblings, and so what it covers
    // and what covers it.
    image.set_name("svg");
    image.remove_attribute("href");
    // An image of width 48 keeps it though the picture says 24, while a viewBox that the image
    // lacks is taken over and scales the content to the new size.
    for (const pugi::xml_attribute& attribute : svg.attributes())
        if (!image.attribute(attribute.name())) image.append_copy(attribute);
    for (const pugi::xml_node& child : svg.children()) image.append_copy(child);
}

// Reads a drawing with all drawings inside it. The inner ones are complete before they are pasted,
// and they get the same values. Drawings must not contain each other in a circle, as the recursion
// ends only at one without further drawings.
pugi::xml_document Read(const std::filesystem::path& art, const std::string& name, const Values& values,
                        int& number) {
    const auto file = art / name;
    // Values go in before parsing, so they may hold markup, but a plain & or < in them must
    // already be escaped.
    pugi::xml_document document = Parse(Fill(ReadSource(file), values), file);
    const pugi::xml_node svg = document.child("svg");
    for (const pugi::xml_node& image : FindImages(svg, true)) {
        const std::string part = image.attribute("href").value();
        Replace(image, ToText(Read(art, part, values, number).child("svg")), ++number);
    }
    return document;
}

}  // namespace

std::string Fill(std::string_view text, const Values& values) {
    std::string filled;
    for (size_t open; (open = text.find('{')) != text.npos;) {
        filled += text.substr(0, open);
        text.remove_prefix(open);
        const size_t close = text.find('}');
        const auto value = close == text.npos ? values.end() : values.find(text.substr(1, close - 1));
        if (value != values.end()) {
            filled += value->second;
            text.remove_prefix(close + 1);
        } else {
            // Copies only the brace, so that names further in are still found. In "{fill:{color}}"
            // the first try looks up "fill:{color" and fails, the next finds "color". A filled-in
            // value isn't searched again.
            filled += text[0];
            text.remove_prefix(1);
        }
    }
    return filled += text;
}

Drawing::Drawing(const std::filesystem::path& art, const std::string& file, const Values& values) {
    int number = 0;
    const pugi::xml_document document = Read(art, file, values, number);
    const pugi::xml_node svg = document.child("svg");
    // A missing attribute gives 0, which the check below turns into a Mistake.
    width_ = svg.attribute("width").as_int();
    height_ = svg.attribute("height").as_int();
    border_ = svg.attribute("data-border").value();
    if (width_ <= 0 || height_ <= 0)
        throw Mistake(art / file, 0, "the width and height of the SVG are missing");
    for (const pugi::xml_node& image : FindImages(svg, false)) parts_.insert(image.attribute("href").value());
    svg_ = ToText(svg);
}

std::string Drawing::Compose(const std::function<const std::string&(const std::string&)>& find) const {
    if (parts_.empty()) return svg_;
    pugi::xml_document document;
    // Works on a fresh copy, so the drawing can be composed more than once.
    document.load_string(svg_.c_str());
    // Starts above the numbers that the constructor counts up from 0, since ids with those marks
    // are already in svg_.
    int number = 1000;
    for (const pugi::xml_node& image : FindImages(document.child("svg"), false)) {
        const std::string name = image.attribute("href").value();
        // Only a reference is held until Replace is done, so `find` must return a string that
        // lives on, not a temporary.
        const std::string& picture = find(name);
        if (picture.empty()) throw std::runtime_error("there is no picture \"" + name + "\"");
        Replace(image, picture, ++number);
    }
    return ToText(document.child("svg"));
}

}  // namespace content
