/*
 * Turns the main element of an HTML page into text with size, colour and bold tags. It picks the
 * section in the wanted language and writes its headings, list items and paragraphs in page order;
 * without a main element that can be read, the result is empty.
 */
#include "engine/PageText.h"

#include <pugixml.hpp>

namespace engine {

std::string PageText(std::string_view html, std::string_view language) {
    constexpr std::string_view End = "</main>";
    const size_t begin = html.find("<main"), end = html.find(End);
    if (begin == html.npos || end == html.npos || end < begin) return {};
    pugi::xml_document document;
    // Just this piece is parsed, so the rest of the page needn't be well-formed XML.
    if (!document.load_buffer(html.data() + begin, end + End.size() - begin)) return {};
    const pugi::xml_node main = document.child("main"), first = main.child("section");
    const pugi::xml_node wanted =
        main.find_child_by_attribute("section", "lang", std::string(language).c_str());

    static const pugi::xpath_query Blocks(".//h1 | .//h2 | .//li | .//p"), Words("normalize-space()");
    // Without the wanted language the first section serves, and without sections the whole of
    // main.
    pugi::xpath_node_set blocks = Blocks.evaluate_node_set(wanted ? wanted : first ? first : main);
    // XPath doesn't promise document order for the set.
    blocks.sort();
    std::string text;
    for (const pugi::xpath_node& block : blocks) {
        const std::string_view name = block.node().name();
        const std::string words = Words.evaluate_string(block);
        if (name == "h1") {
            text += "<size=34><color=#ffd873><b>" + words + "</b></color></size>\n\n";
        } else if (name == "h2") {
            text += "<color=#9fd0ff><b>" + words + "</b></color>\n";
        } else if (name == "li") {
            text += "• " + words + (block.node().next_sibling("li") ? "\n" : "\n\n");
        } else {
            text += words + "\n\n";
        }
    }
    // With no text at all, npos + 1 wraps to 0 and nothing is erased.
    text.erase(text.find_last_not_of('\n') + 1);
    return text;
}

}  // namespace engine
