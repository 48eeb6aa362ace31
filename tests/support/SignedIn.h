#pragma once

#include <functional>
#include <string>

#include "framework/shared/SdkInfo.h"

// The data of a player who has signed in with the account services.
struct SignedIn : game::SdkInfo {
    explicit SignedIn(std::function<std::string()> accountId = [] { return "7001"; })
        : accountId(std::move(accountId)) {}
    std::string GameId() const override { return "77"; }
    std::string AccountId() const override { return accountId(); }
    std::string AccessKey() const override { return "secret-access-key"; }

    std::function<std::string()> accountId;
};
