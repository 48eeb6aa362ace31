/*
 * Cuts the main element out of a page, parses it with pugixml and writes its blocks one after the
 * other as rich text. Next leads through the tree in the page's order: it goes down into lists and
 * other containers, but takes a block as a whole. Text that stands outside of the blocks is left
 * out.
 */
#include "engine/controls/HtmlToText.h"

#include <pugixml.hpp>

namespace engine {

namespace {

bool IsBlock(const pugi::xml_node& node) {
    const std::string_view name = node.name();
    return name == "h1" || name == "h2" || name == "li" || name == "p";
}

// The next node below `root` in the page's order. It skips the nodes inside a block, whose text is a part of
// the block's.
pugi::xml_node Next(pugi::xml_node node, const pugi::xml_node& root) {
    if (!IsBlock(node) && node.first_child()) return node.first_child();
    while (node != root && !node.next_sibling()) node = node.parent();
    return node == root ? pugi::xml_node() : node.next_sibling();
}

}  // namespace

std::string HtmlToText(std::string_view html, std::string_view language, std::string_view title) {
    constexpr std::string_view End = "</main>";
    // Only this slice is parsed, so the rest of the page needn't be well-formed XML.
    const size_t begin = html.find("<main"), end = html.find(End);
    if (begin == html.npos || end == html.npos || end < begin) return {};
    pugi::xml_document document;
    constexpr auto WithSpaces = pugi::parse_default | pugi::parse_ws_pcdata;  // keeps spaces between words
    if (!document.load_buffer(html.data() + begin, end + End.size() - begin, WithSpaces)) return {};
    const pugi::xml_node main = document.child("main"), first = main.child("section");
    const pugi::xml_node wanted =
        main.find_child_by_attribute("section", "lang", std::string(language).c_str());
    const pugi::xml_node root = wanted ? wanted : first ? first : main;

    // Takes in the text of inner elements too, and folds line breaks and runs of spaces into
    // single spaces.
    static const pugi::xpath_query Words("normalize-space()");
    std::string text, repeated;
    for (pugi::xml_node block = Next(root, root); block; block = Next(block, root)) {
        if (!IsBlock(block)) continue;
        const std::string_view name = block.name();
        const std::string words = Words.evaluate_string(block);
        if (name == "h1") {
            if (words == title) {
                repeated = words;
                continue;
            }
            text += "<size=34><color=#ffd873><b>" + words + "</b></color></size>\n\n";
        } else if (name == "h2") {
            text += "<color=#9fd0ff><b>" + words + "</b></color>\n";
        } else if (name == "li") {
            text += "• " + words + (block.next_sibling("li") ? "\n" : "\n\n");
        } else {
            text += words + "\n\n";
        }
    }
    // When there is no text, find_last_not_of gives npos, and npos + 1 is 0, a valid place to
    // erase from.
    text.erase(text.find_last_not_of('\n') + 1);
    return text.empty() ? repeated : text;  // a page with nothing but its title still shows it
}

}  // namespace engine
