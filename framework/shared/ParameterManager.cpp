/*
 * Sets up the player's options, the board's rules and the records that scenes hand over, and
 * translates between the device's languages and the game's language index. Init must settle the
 * options first, because the choice of fonts reads the language from them. Later changes of
 * language arrive as game events. Init stores nothing itself; SaveGameOptions does that.
 */
#include "framework/shared/ParameterManager.h"

#include "engine/base/Log.h"
#include "engine/graphics/Fonts.h"
#include "framework/shared/DataStorage.h"
#include "framework/shared/GameHooks.h"
#include "framework/util/GameEvent.h"

using engine::SystemLanguage;

namespace game {
namespace {

constexpr const char* OptionKey = "GameOptionSetting";

// The device's languages, and their indices in the game's list. All others count as English. Where two have
// the same index, the first one stands for it.
constexpr struct {
    SystemLanguage language;
    int32_t index;
} DeviceLanguages[] = {{SystemLanguage::English, 0},
                       {SystemLanguage::Japanese, 1},
                       {SystemLanguage::ChineseSimplified, 2},
                       {SystemLanguage::Chinese, 2},
                       {SystemLanguage::ChineseTraditional, 3}};

// An unlisted device language gives 0, the index of English.
int32_t LanguageIndexOf(SystemLanguage device) {
    for (const auto& [language, index] : DeviceLanguages)
        if (language == device) return index;
    return 0;
}

}  // namespace

const std::array<std::string, 6> ParameterManager::MasterFiles{
    "/master_text_data.bytes",  "/master_new_text_ui_data.bytes", "/master_data.bytes",
    "/gacha_master_data.bytes", "/loginbonus_master_data.bytes",  "/shop_master_data.bytes"};

void ParameterManager::Init() {
    if (const auto stored = DataStorage::Load<ParameterOption>(OptionKey)) {
        GameOptions = *stored;
    } else {
        engine::Log::Info("Not found global option setting save data. so, new setting data is created");
        GameOptions = {};
        // New options take the device's language, and since they aren't stored here, the next
        // start asks the device again unless SaveGameOptions has run.
        GameOptions.LanguageIndex = LanguageIndexOf(engine::System::Language());
    }
    LoadInGameParameters();
    ResetEnterSceneParams();

    // Chinese characters are written differently in each country.
    engine::Fonts::SetLanguage(GetLanguage());
    GameEvent::OnEvent(*this, [this](GameEventType eventType, int64_t, const GameEventObject&) {
        if (eventType == GameEventType::LocalizeLanguageChanged) engine::Fonts::SetLanguage(GetLanguage());
    });
}

void ParameterManager::SaveGameOptions() { DataStorage::Save(OptionKey, GameOptions); }

SystemLanguage ParameterManager::GetLanguage() const {
    // Index 2 fits two rows and gives ChineseSimplified, so the order of the rows matters; an
    // unknown index gives English.
    for (const auto& [language, index] : DeviceLanguages)
        if (index == GameOptions.LanguageIndex) return language;
    return SystemLanguage::English;
}

void ParameterManager::LoadInGameParameters() {
    ParameterInGame fixed;
    // The drop weights are the one thing kept from before; the other rules return to their
    // defaults, and whatever was set in them is lost.
    fixed.DropRate = Parameters.DropRate;
    // A path of 4 pieces makes a Blast, 5 a Bomb and 6 an XBomb.
    fixed.SpecialCountDict = {{PieceSpecial::Bomb, 5}, {PieceSpecial::XBomb, 6}, {PieceSpecial::Blast, 4}};
    Parameters = std::move(fixed);
}

void ParameterManager::ResetEnterSceneParams() {
    EnterPuzzleParameter.Reset();
    EnterQuestSceneParameter.Reset();
    EnterCharaSceneParameter.Reset();
    EnterPvpSceneParameter.Reset();
    EnterSocialSceneParameter.Reset();
    EnterShopSceneParameter.Reset();
}

std::string ParameterManager::MasterDownloadUrl() { return GameHooks::Get().ResourcesUrl(); }

std::string ParameterManager::MasterDataPath() {
    return (engine::System::DataFolder() / "master_data").string() + "/";
}

}  // namespace game
