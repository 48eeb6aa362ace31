#pragma once

#include <functional>
#include <string>
#include <vector>

#include "data/masterdata/MasterData.h"
#include "framework/util/Singleton.h"

namespace game {

enum class MstDataState { NonLoad = 0, IsLoading = 1, Loaded = 2 };

// The owner of the loaded master data: it loads the files, has every table manager rebuild its typed records,
// and brings the files up to date from the content server.
class MstDataManager : public SingletonBehaviour<MstDataManager> {
public:
    MstDataState Status() const { return status_; }
    static bool IsLoaded() { return Instance() && Instance()->Status() == MstDataState::Loaded; }
    // The tables of all files. Each thread has a set of its own, also before the global scene has this
    // manager.
    static game::MasterData& Data();
    // Reads this thread's tables and the managers' records from the files of a folder. Returns those that are
    // missing or damaged.
    static std::vector<std::string> LoadTables(const std::string& folder);

    void Init() override;
    // Reads all files, unless the tables in use were read from the same ones. True if a damaged file was
    // deleted; the next update fetches it again.
    bool LoadMstData();
    static void Setup();

    // The size of the files that an update would fetch, in MB; or an error text.
    engine::Routine GetDownloadSize(std::function<void(float)> size,
                                    std::function<void(std::string)> errorMessage);
    // Fetches what has changed, and asks the player to try again as long as that fails. Then loads everything
    // anew, or only what came. If a full load finds a damaged file, all of this happens once more.
    engine::Routine UpdateMasterData(bool isReloadAll, std::function<void(float)> onUpdate = {});

private:
    engine::Routine Download(std::function<void(float)> onUpdate);

    MstDataState status_ = MstDataState::NonLoad;
    // The MD5 sums of the files at the last full load. Empty if a file was damaged then, or if tables have
    // been replaced since: the next full load must read all files.
    std::string loadedSum_;
    std::vector<std::string> downloadFileNameList_;
};

}  // namespace game
