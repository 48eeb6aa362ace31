/*
 * Passes the files of data/ and pages/ on with their text unchanged. JSON is parsed just to find
 * damage, and the result is dropped, so formatting and key order stay as written.
 */
#include "tools/content/Data.h"

#include <nlohmann/json.hpp>

#include "tools/content/Mistake.h"
#include "tools/content/Sources.h"

namespace content {

void MakeData(BuildContext& context) {
    const auto folder = context.sources / "data";
    for (const char* extension : {".json", ".txt"}) {
        for (const auto& file : FindSources(folder, extension)) {
            const std::string text = ReadSource(file);
            try {
                // `extension` is a plain pointer; without the std::string the comparison would be
                // between addresses.
                if (extension == std::string(".json")) (void)nlohmann::json::parse(text);
            } catch (const nlohmann::json::parse_error& error) {
                throw Mistake(file, RowOf(text, error.byte), error.what());
            }
            // data/Asset/A.json becomes the path "Asset/A" with the extension ".json".
            context.AddAsset(file.lexically_relative(folder).replace_extension().string(), extension, text);
        }
    }
    const auto pages = context.sources / "pages";
    for (const char* extension : {".html", ".css", ".js"})
        for (const auto& file : FindSources(pages, extension))
            context.server.Write(file.lexically_relative(pages).string(), ReadSource(file));
}

}  // namespace content
