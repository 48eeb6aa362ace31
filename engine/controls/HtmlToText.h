#pragma once

#include <string>
#include <string_view>

namespace engine {

// What a simple web page says, for a Text: headings, paragraphs and lists of its <main>. Where that has a
// <section> for each language, the one whose `lang` is asked for, or else the first. Empty for a page without
// a <main>, and for one whose <main> isn't well-formed. A headline that says what `title` does is left out.
std::string HtmlToText(std::string_view html, std::string_view language, std::string_view title = {});

}  // namespace engine
