/*
 * Parses every chapter only to check it and then passes on its text unchanged. Errors of the
 * parser become a Mistake with the chapter's file and line.
 */
#include "tools/content/Stories.h"

#include "engine/base/TextLines.h"
#include "framework/shared/Chapter.h"
#include "tools/content/Mistake.h"
#include "tools/content/Sources.h"

namespace content {

void MakeStories(BuildContext& context, const Texts& texts) {
    for (const auto& file : FindSources(context.sources / "stories", ".story")) {
        const std::string text = ReadSource(file);
        const auto check = [&](const std::string& id) {
            // Shows the first row in which the id occurs, which may come before the one that was
            // being checked.
            if (!texts.Has(id)) throw Mistake(file, RowOf(text, text.find(id)), "there is no text " + id);
        };
        try {
            const auto chapter = game::Chapter::Parse(text);
            for (const auto& role : chapter->cast) check(role.nameId);
            // Only spoken lines name a text, as their first word.
            for (const auto& line : chapter->lines)
                if (line.kind == game::Chapter::Kind::Speak) check(line.words[0]);
        } catch (const engine::TextError& error) {
            throw Mistake(file, error.line, error.problem);
        }
        context.AddAsset("Asset/Story/" + file.stem().string(), ".story", text);
    }
}

}  // namespace content
