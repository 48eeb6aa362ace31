#include "data/masterdata/MstDataManager.h"

#include <algorithm>

#include "data/masterdata/AchievementExMstDataManager.h"
#include "data/masterdata/BuildingMstDataManager.h"
#include "data/masterdata/CharaLevelUpMstDataManager.h"
#include "data/masterdata/CharaMstDataManager.h"
#include "data/masterdata/DailyMissionDataManager.h"
#include "data/masterdata/DungeonMstDataManager.h"
#include "data/masterdata/EquipMstDataManager.h"
#include "data/masterdata/GachaMstDataManager.h"
#include "data/masterdata/ItemMstDataManager.h"
#include "data/masterdata/LoginBonusMstDataManager.h"
#include "data/masterdata/MasterDataHooks.h"
#include "data/masterdata/PlayerMstDataManager.h"
#include "data/masterdata/QuestMstDataManager.h"
#include "data/masterdata/ShopMstDataManager.h"
#include "data/masterdata/TextMstDataManager.h"
#include "data/masterdata/ZibuSkillManager.h"
#include "engine/base/Log.h"
#include "framework/FileUploadUtil.h"
#include "framework/shared/ParameterManager.h"

namespace game {

using engine::Log;
using engine::Routine;

namespace {

// The table managers in the order in which they are set up; later ones read what earlier ones made. The parts
// of file names tell which of them a file's tables belong to.
struct Setup {
    const char* name;
    bool (*run)();
    const char* filePart;  // "" for one that only a full load sets up
};
template <class Manager>
constexpr bool (*SetupOf)() = [] { return Manager::Instance()->SetupFromMstData(); };

constexpr Setup Setups[] = {
    {"the player", SetupOf<PlayerMstDataManager>, "master_data"},
    {"texts", SetupOf<TextMstDataManager>, "text"},
    {"quests", SetupOf<QuestMstDataManager>, "master_data"},
    {"dungeons", SetupOf<DungeonMstDataManager>, "master_data"},
    {"missions", SetupOf<DailyMissionDataManager>, ""},
    {"skills", SetupOf<ZibuSkillManager>, "master_data"},
    {"the town", SetupOf<BuildingMstDataManager>, "master_data"},
    {"characters", SetupOf<CharaMstDataManager>, "master_data"},
    {"levels", SetupOf<CharaLevelUpMstDataManager>, "master_data"},
    {"items", SetupOf<ItemMstDataManager>, "master_data"},
    {"equipment", SetupOf<EquipMstDataManager>, "master_data"},
    {"gachas", SetupOf<GachaMstDataManager>, "gacha"},
    {"login bonuses", SetupOf<LoginBonusMstDataManager>, "loginbonus"},
    {"the shop", SetupOf<ShopMstDataManager>, "shop"},
    {"achievements", SetupOf<AchievementExMstDataManager>, "master_data"},
};

// A file belongs to the first part that its name contains.
constexpr std::string_view FileParts[] = {"text", "gacha", "loginbonus", "shop", "master_data"};

// If one fails, the others are set up all the same.
void Run(const Setup& setup) {
    try {
        if (!setup.run()) Log::Error("Master data: {0} can't be set up", setup.name);
    } catch (const std::exception& error) {
        Log::Error("Master data: {0} can't be set up: {1}", setup.name, error.what());
    }
}

void SetupTablesOf(const std::string& file) {
    const auto part = std::ranges::find_if(
        FileParts, [&](std::string_view name) { return file.find(name) != std::string::npos; });
    if (part == std::end(FileParts)) return;
    for (const Setup& setup : Setups)
        if (setup.filePart == *part) Run(setup);
}

void LogDamage(const std::string& file) { Log::Error("Master data: {0} is missing or damaged", file); }

// Deletes a damaged file, so that the next update fetches it again. False when there is none.
bool Drop(const std::string& file) {
    std::error_code ignored;
    return std::filesystem::remove(ParameterManager::MasterDataPath() + file, ignored);
}

std::string SumOfFiles() {
    std::string sums;
    for (const std::string& file : ParameterManager::MasterFiles)
        sums += FileUploadUtil::CalculateMD5(ParameterManager::MasterDataPath() + file);
    return sums;
}

FileUploadUtil::Folder MasterFolder() {
    return {ParameterManager::MasterDownloadUrl(), "MasterData", "MasterDataVersion.txt",
            ParameterManager::MasterDataPath()};
}

}  // namespace

MasterData& MstDataManager::Data() {
    static thread_local MasterData data;
    return data;
}

void MstDataManager::Init() {
    TextMstDataManager::Instance()->SetupDefault();
    InstallMasterDataHooks();
}

bool MstDataManager::LoadMstData() {
    // Rows are never freed, since others keep pointers to them. So files that are still the same aren't read
    // again.
    std::string sum = SumOfFiles();
    if (status_ == MstDataState::Loaded && sum == loadedSum_) return false;
    status_ = MstDataState::IsLoading;
    bool hasDropped = false;
    for (const std::string& damaged : LoadTables(ParameterManager::MasterDataPath()))
        hasDropped |= Drop(damaged);
    loadedSum_ = hasDropped ? "" : std::move(sum);
    status_ = MstDataState::Loaded;
    return hasDropped;
}

std::vector<std::string> MstDataManager::LoadTables(const std::string& folder) {
    std::vector<std::string> damaged;
    Data().Reset();
    for (const std::string& file : ParameterManager::MasterFiles) {
        if (Data().LoadDataFromFile(folder + file)) continue;
        // Loading also ends at a table that an earlier file has brought. Such a file isn't damaged, so
        // fetching it again won't help.
        if (game::MasterData().LoadDataFromFile(folder + file)) {
            Log::Error("Master data: {0} repeats a table of another file, and ends there", file);
        } else {
            LogDamage(file);
            damaged.push_back(file);
        }
    }
    Setup();
    return damaged;
}

void MstDataManager::Setup() {
    for (const auto& setup : Setups) Run(setup);
}

Routine MstDataManager::GetDownloadSize(std::function<void(float)> size,
                                        std::function<void(std::string)> errorMessage) {
    size(0);
    co_await FileUploadUtil::GetDownloadSize(MasterFolder(), std::move(size), std::move(errorMessage));
}

Routine MstDataManager::Download(std::function<void(float)> onUpdate) {
    Log::Info("Download master begin");
    downloadFileNameList_.clear();
    co_await FileUploadUtil::DownloadUntilDone(MasterFolder(), std::move(onUpdate), [this](std::string name) {
        std::ranges::replace(name, '\\', '/');
        downloadFileNameList_.push_back(std::move(name));
    });
    Log::Info("Download master end");
}

Routine MstDataManager::UpdateMasterData(bool isReloadAll, std::function<void(float)> onUpdate) {
    co_await Download(onUpdate);
    Log::Info("Reload current master");
    if (isReloadAll) {
        if (LoadMstData()) {
            co_await Download(onUpdate);
            LoadMstData();
        }
    } else {
        for (const std::string& name : downloadFileNameList_) {
            loadedSum_.clear();
            if (Data().ReplaceDataFromFile(ParameterManager::MasterDataPath() + name)) {
                SetupTablesOf(name);
            } else {
                LogDamage(name);
                Drop(name);
            }
        }
    }
    Log::Info("Reload current master end");
}

}  // namespace game
