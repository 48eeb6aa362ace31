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

void MakeContent(Workshop& workshop) {
    MakeData(workshop);
    const Texts texts(workshop.sources / "texts");
    MakeLayouts(workshop, texts);
    MasterFiles files;
    AddTexts(texts, workshop, files);
    const auto tables = AddTables(workshop.sources / "tables", files);
    CheckTables(tables, texts);
    CheckStories(tables, workshop.sources / "stories");
    CheckMaps(tables, workshop.sources / "layouts");
    CheckPages(tables, texts, workshop.sources / "pages");
    CheckTutorials(workshop.sources / "data/Asset/Tutorial", texts);
    CheckColumns(tables, files);
    files.Write(workshop.server);
    MakePictures(workshop);
    MakeMotions(workshop);
    MakeStories(workshop, texts);
    MakeSounds(workshop);
    workshop.bundles.Write(workshop.server, workshop.cache);
    workshop.resources.Finish();
    workshop.server.Finish();
    workshop.cache.Prune();
}

}  // namespace content
