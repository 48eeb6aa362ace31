/*
 * Hands callbacks over from other threads: Post queues them under a mutex, and Run executes them
 * in that order. A separate atomic counter tells how many Pending objects are alive.
 */
#include "engine/system/MainThread.h"

#include <atomic>
#include <mutex>
#include <thread>
#include <utility>
#include <vector>

namespace engine {
namespace {

std::mutex mutex;
std::vector<std::function<void()>> actions;
std::atomic<int> pending = 0;
// Set while the program's static variables are initialized, so the thread that does this counts as
// the main one.
std::thread::id mainThread = std::this_thread::get_id();

}  // namespace

void MainThread::Post(std::function<void()> action) {
    const std::lock_guard lock(mutex);
    actions.push_back(std::move(action));
}

bool MainThread::IsCurrent() { return std::this_thread::get_id() == mainThread; }

bool MainThread::HasPosts() {
    const std::lock_guard lock(mutex);
    return !actions.empty();
}

MainThread::Pending::Pending() { ++pending; }
MainThread::Pending::~Pending() { --pending; }
int MainThread::PendingCount() { return pending; }

void MainThread::Run() {
    std::vector<std::function<void()>> now;
    {
        const std::lock_guard lock(mutex);
        // The actions run without the lock, so they may call Post themselves; what they post waits
        // for the next Run.
        now.swap(actions);
    }
    for (const auto& action : now) action();
}

void MainThread::Clear() {
    // Declared before the lock and so destroyed after it is released: destructors of what the
    // actions captured may call Post without a deadlock.
    std::vector<std::function<void()>> dropped;
    const std::lock_guard lock(mutex);
    dropped.swap(actions);
}

}  // namespace engine
