#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>

#include "engine/base/Hash.h"
#include "engine/base/Signal.h"

namespace engine {

class AssetBundle;

// One version of a bundle: the name under which the server has it, and the hash of its file.
struct BundleVersion {
    std::string name;
    Hash hash;

    bool operator==(const BundleVersion&) const = default;
};

// A bundle that is being fetched, from the cache or from the server.
//
//     const BundleRequest request = BundleCache::Request(address + version.name, version);
//     co_await request;
//     if (request.IsFailed()) …
class BundleRequest {
public:
    bool IsDone() const;
    bool IsFailed() const;
    const std::string& Error() const;  // empty when it went well
    int DiskError() const;             // what the disk said when it refused the file (ENOSPC …), else 0
    float Progress() const;            // 0 … 1
    std::shared_ptr<AssetBundle> Bundle() const;
    Signal Ended() const;

private:
    friend class BundleCache;
    struct State;
    std::shared_ptr<State> state_;
};

// The downloaded bundles on this device. Only whole files with the right hash get in or out; a damaged one
// counts as missing and is fetched again. Bundles that weren't used for a long time are removed; when all of
// them take too much room, the least recently used first.
class BundleCache {
public:
    static BundleRequest Request(std::string_view address, BundleVersion version);
    // Blocks until the bundle is there. None, with a log line, when it can't be fetched.
    static std::shared_ptr<AssetBundle> RequestAndWait(std::string_view address,
                                                       const BundleVersion& version);

    static bool Has(const BundleVersion& version);
    static void MarkUsed(const BundleVersion& version);  // its time to expire begins anew
    static void DropOtherVersions(const BundleVersion& version);

    // The defaults are 4 GiB and 150 days.
    static void SetLimits(int64_t bytes, int64_t secondsUnused);
};

}  // namespace engine
