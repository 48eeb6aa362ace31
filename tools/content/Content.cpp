/*
 * Runs the whole content build in a fixed order. The tables and texts are checked before the
 * master files are written, so a Mistake there keeps them from being written. The context carries
 * the sources, folders, bundles and cache through the steps, while `files` gathers the tables.
 */
#include "tools/content/Content.h"

#include "tools/content/Data.h"
#include "tools/content/Layouts.h"
#include "tools/content/MasterFiles.h"
#include "tools/content/Motions.h"
#include "tools/content/Pictures.h"
#include "tools/content/Sounds.h"
#include "tools/content/Stories.h"
#include "tools/content/TableChecks.h"
#include "tools/content/Tables.h"
#include "tools/content/Tutorials.h"

namespace content {

void MakeContent(BuildContext& context) {
    MakeData(context);
    const Texts texts(context.sources / "texts");
    MakeLayouts(context, texts);
    MasterFiles files;
    AddTexts(texts, context, files);
    const auto tables = AddTables(context.sources / "tables", files);
    CheckTables(tables, texts);
    CheckStories(tables, context.sources / "stories");
    CheckMaps(tables, context.sources / "layouts");
    CheckPages(tables, texts, context.sources / "pages");
    CheckTutorials(context.sources / "data/Asset/Tutorial", texts);
    CheckColumns(tables, files);
    files.Write(context.server);
    MakePictures(context);
    MakeMotions(context);
    MakeStories(context, texts);
    MakeSounds(context);
    // AddAsset may put files into bundles, so these are written after the steps that make assets.
    context.bundles.Write(context.server, context.cache);
    context.resources.Finish();
    context.server.Finish();
    // Comes last, when this build has renewed the times of the results that it used.
    context.cache.Prune();
}

}  // namespace content
