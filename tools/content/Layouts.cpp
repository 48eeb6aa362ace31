/*
 * Checks each layout and passes its source text on unchanged. The parsed document serves only to
 * find mistakes: first in the XML itself, then in the text ids that it asks for. layouts/a/b.xml
 * becomes the asset "a/b".
 */
#include "tools/content/Layouts.h"

#include <pugixml.hpp>

#include "tools/content/Mistake.h"
#include "tools/content/Sources.h"

namespace content {

void MakeLayouts(BuildContext& context, const Texts& texts) {
    const auto folder = context.sources / "layouts";
    for (const auto& file : FindSources(folder, ".xml")) {
        const std::string xml = ReadSource(file);
        pugi::xml_document document;
        const pugi::xml_parse_result parsed = document.load_string(xml.c_str());
        if (!parsed)
            throw Mistake(file, RowOf(xml, static_cast<size_t>(parsed.offset)), parsed.description());
        for (const auto& found : document.select_nodes("//@_localizeTextId")) {
            const std::string id = found.attribute().value();
            // An empty id or "0" means that the element has no text.
            if (!id.empty() && id != "0" && !texts.Has(id))
                throw Mistake(file, RowOf(xml, static_cast<size_t>(found.parent().offset_debug())),
                              "there is no text " + id);
        }
        context.AddAsset(file.lexically_relative(folder).replace_extension().string(), ".xml", xml);
    }
}

}  // namespace content
