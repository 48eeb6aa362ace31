/*
 * Keeps accounts in memory and writes the whole book to its JSON file after each change. An
 * account is found by its bindings: OwnerOf looks for an equal type and key, and Enter, Find and
 * Bind build on it. Who is signed in is a separate pair, the account's id and the service used, so
 * signing out leaves the accounts as they are. The constructor fills everything before other
 * threads can call, and the device id doesn't change afterwards, which is why DeviceId needs no
 * lock.
 */
#include "sdk/standin/AccountBook.h"

#include <algorithm>
#include <random>
#include <regex>

#include "engine/base/Log.h"
#include "engine/system/Files.h"

namespace game::standin {

using nlohmann::json;

std::string RandomKey() {
    std::random_device random;
    std::string key;
    for (int i = 0; i < 32; ++i) key += "0123456789abcdef"[random() % 16];
    return key;
}

namespace {

constexpr const char* OldFirstId = "1000000001";  // the first account in versions without random ids

// Ten digits, below the ids of players whom a server makes up. At random, since the accounts of other devices
// may live on the same server.
std::string RandomVobId() {
    std::random_device random;
    return std::to_string(std::uniform_int_distribution<int64_t>(1'000'000'000, 9'000'000'000)(random));
}

bool Same(const AccountBook::Binding& a, const AccountBook::Binding& b) {
    return a.type == b.type && a.key == b.key;
}

}  // namespace

AccountBook::AccountBook(std::filesystem::path folder) : file_(std::move(folder) / "accounts.json") {
    const auto text = engine::Files::Read(file_);
    try {
        if (text) {
            const json book = json::parse(*text);
            deviceId_ = book.at("device");
            current_ = book.at("current");
            currentType_ = book.at("currentType");
            for (const json& entry : book.at("accounts")) {
                Account& account =
                    accounts_.emplace_back(Account{entry.at("vobId"), entry.at("accessKey"), {}, {}});
                for (const json& binding : entry.at("bindings"))
                    account.bindings.push_back({binding.at("type"), binding.at("key")});
            }
            // Only a book that was read to its end returns here. A missing file and a damaged one
            // both go on to a new device id.
            return;
        }
    } catch (const json::exception& error) {
        // The damaged file is kept under another name: somebody may want to repair it.
        engine::Log::Error("{0} can't be read: {1}", file_.string(), error.what());
        std::error_code ignored;
        std::filesystem::rename(file_, engine::Files::NameAside(file_, ".damaged"), ignored);
        // The error may come halfway through the list, when some accounts have been added already.
        accounts_.clear();
        current_.clear();
        std::smatch number;
        // Matches the spacing that dump(2) writes in Save, a colon and one space. With "current":
        // "1234567890" the id is 1234567890; with "current": "", when nobody was signed in, \d+
        // fails there and the first "vobId" in the file is taken.
        const std::regex numbers(R"re("(?:current|vobId)": "(\d+)")re");
        recoveredId_ = std::regex_search(*text, number, numbers) ? number[1].str() : OldFirstId;
    }
    deviceId_ = RandomKey();
}

void AccountBook::Save() const {
    // "current" stands first, so that it can be read even if half of the file is lost.
    using json = nlohmann::ordered_json;
    json book = {{"current", current_},
                 {"currentType", currentType_},
                 {"device", deviceId_},
                 {"accounts", json::array()}};
    for (const Account& account : accounts_) {
        json bindings = json::array();
        for (const Binding& binding : account.bindings)
            bindings.push_back({{"type", binding.type}, {"key", binding.key}});
        book["accounts"].push_back(
            {{"vobId", account.vobId}, {"accessKey", account.accessKey}, {"bindings", std::move(bindings)}});
    }
    engine::Files::Write(file_, book.dump(2), engine::Files::Readers::Owner);
}

std::optional<AccountBook::Account> AccountBook::Current() const {
    const std::lock_guard lock(mutex_);
    // Iterates over copies, so that setting loginType doesn't touch the stored account.
    for (Account account : accounts_) {
        if (account.vobId != current_) continue;
        account.loginType = currentType_;
        return account;
    }
    return {};
}

// The pointer leads into accounts_: it is good only under the lock and until an account is added.
// Find and Enter therefore return copies.
const AccountBook::Account* AccountBook::OwnerOf(const Binding& binding) const {
    for (const Account& account : accounts_)
        for (const Binding& own : account.bindings)
            if (Same(own, binding)) return &account;
    return nullptr;
}

std::optional<AccountBook::Account> AccountBook::Find(const Binding& binding) const {
    const std::lock_guard lock(mutex_);
    const Account* owner = OwnerOf(binding);
    return owner ? std::optional(*owner) : std::nullopt;
}

bool AccountBook::IsKeyOf(const std::string& vobId, const std::string& accessKey) const {
    const std::lock_guard lock(mutex_);
    return std::ranges::any_of(accounts_, [&](const Account& account) {
        return account.vobId == vobId && account.accessKey == accessKey;
    });
}

AccountBook::Account AccountBook::Enter(const Binding& binding) {
    const std::lock_guard lock(mutex_);
    const Account* owner = OwnerOf(binding);
    if (!owner) {
        // After a damaged file, the account that was signed in keeps its number, and so its progress.
        const std::string id = recoveredId_.empty() ? RandomVobId() : std::exchange(recoveredId_, "");
        // The new account starts with this one binding, so the next Enter with the same type and
        // key finds it and adds nothing.
        owner = &accounts_.emplace_back(Account{id, RandomKey(), {binding}, {}});
    }
    current_ = owner->vobId;
    currentType_ = binding.type;
    Save();
    Account entered = *owner;
    entered.loginType = binding.type;
    return entered;
}

bool AccountBook::Bind(const Binding& binding) {
    const std::lock_guard lock(mutex_);
    // A binding that the current account has already counts as success, and nothing is added or
    // saved.
    if (const Account* owner = OwnerOf(binding)) return owner->vobId == current_;
    for (Account& account : accounts_)
        if (account.vobId == current_) account.bindings.push_back(binding);
    Save();
    return true;
}

void AccountBook::Leave() {
    const std::lock_guard lock(mutex_);
    // The account and its bindings stay, so entering again with one of them leads back to the same
    // id.
    current_.clear();
    Save();
}

}  // namespace game::standin
