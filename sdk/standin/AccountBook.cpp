#include "sdk/standin/AccountBook.h"

#include <algorithm>
#include <random>

#include "engine/Files.h"
#include "engine/Log.h"

namespace game::standin {

using nlohmann::json;

std::string RandomKey() {
    std::random_device random;
    std::string key;
    for (int i = 0; i < 32; ++i) key += "0123456789abcdef"[random() % 16];
    return key;
}

namespace {

constexpr int64_t FirstVobId = 1'000'000'001;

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
            return;
        }
    } catch (const json::exception& error) {
        // Kept beside the new one: somebody may want to mend it.
        engine::Log::Error("{0} can't be read: {1}", file_.string(), error.what());
        std::error_code ignored;
        std::filesystem::rename(file_, file_.string() + ".damaged", ignored);
        accounts_.clear();
        current_.clear();
    }
    deviceId_ = RandomKey();
}

void AccountBook::Save() const {
    json book = {{"device", deviceId_},
                 {"current", current_},
                 {"currentType", currentType_},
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
    for (Account account : accounts_) {
        if (account.vobId != current_) continue;
        account.loginType = currentType_;
        return account;
    }
    return {};
}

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
        long long id = FirstVobId;
        for (const Account& other : accounts_) id = std::max(id, std::stoll(other.vobId) + 1);
        owner = &accounts_.emplace_back(Account{std::to_string(id), RandomKey(), {binding}, {}});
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
    if (const Account* owner = OwnerOf(binding)) return owner->vobId == current_;
    for (Account& account : accounts_)
        if (account.vobId == current_) account.bindings.push_back(binding);
    Save();
    return true;
}

void AccountBook::Leave() {
    const std::lock_guard lock(mutex_);
    current_.clear();
    Save();
}

}  // namespace game::standin
