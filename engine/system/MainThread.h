#pragma once

#include <functional>

namespace engine {

// Brings callbacks from other threads to the main thread.
class MainThread {
public:
    // Runs `action` on the main thread at the beginning of the next frame. From any thread, in order.
    static void Post(std::function<void()> action);
    static bool IsCurrent();
    static bool HasPosts();  // waiting for the next frame

    // Counts work on other threads that will come back through Post, so that tests know to wait for it.
    class Pending {
    public:
        Pending();
        ~Pending();
        Pending(const Pending&) = delete;
        Pending& operator=(const Pending&) = delete;
    };
    static int PendingCount();

private:
    friend class Engine;
    static void Run();
    static void Clear();
};

}  // namespace engine
