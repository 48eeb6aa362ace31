#pragma once

#include <filesystem>
#include <mutex>
#include <nlohmann/json.hpp>
#include <optional>
#include <string>
#include <vector>

namespace game::standin {

std::string RandomKey();  // 32 hexadecimal digits

// The accounts of the stand-in, and who is signed in. They are kept in "accounts.json", which only its owner
// may read. Any thread may call.
class AccountBook {
public:
    struct Binding {
        std::string type, key;  // the service, and the player's account there
    };
    struct Account {
        std::string vobId, accessKey;
        std::vector<Binding> bindings;
        std::string loginType;  // the service with which the player came in
    };

    explicit AccountBook(std::filesystem::path folder);

    const std::string& DeviceId() const { return deviceId_; }

    std::optional<Account> Current() const;
    std::optional<Account> Find(const Binding& binding) const;
    bool IsKeyOf(const std::string& vobId, const std::string& accessKey) const;
    // Signs in, with a new account when nobody has this binding yet.
    Account Enter(const Binding& binding);
    // False when the binding leads to another account already.
    bool Bind(const Binding& binding);
    void Leave();

private:
    // Call both only while the mutex is locked.
    const Account* OwnerOf(const Binding& binding) const;
    void Save() const;

    std::filesystem::path file_;
    mutable std::mutex mutex_;
    std::string deviceId_, current_, currentType_;
    std::string recoveredId_;  // of the account that was signed in when the file was damaged
    std::vector<Account> accounts_;
};

}  // namespace game::standin
