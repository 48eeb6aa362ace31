/*
 * Runs jobs on a small pool of threads. The first Run starts them, they take jobs from one queue
 * in order, and Stop ends them. One mutex guards the queue, the thread list and the ending flag.
 */
#include "engine/system/Workers.h"

#include <algorithm>
#include <condition_variable>
#include <deque>
#include <mutex>
#include <thread>
#include <vector>

namespace engine {
namespace {

struct Pool {
    std::mutex mutex;
    std::condition_variable changed;
    std::deque<std::function<void()>> jobs;
    std::vector<std::thread> threads;
    bool ending = false;

    void Work() {
        std::unique_lock lock(mutex);
        while (true) {
            changed.wait(lock, [&] { return ending || !jobs.empty(); });
            // Ending alone isn't enough to leave: the queue must be empty too, so jobs queued
            // before Stop still run.
            if (jobs.empty()) return;
            const auto job = std::move(jobs.front());
            jobs.pop_front();
            // The job runs unlocked, so that other threads can take jobs meanwhile.
            lock.unlock();
            job();
            lock.lock();
        }
    }
};

// Destroying a thread that wasn't joined terminates the program, so Stop has to run before exit
// once the threads were started.
Pool& Get() {
    static Pool pool;
    return pool;
}

}  // namespace

void Workers::Run(std::function<void()> job) {
    Pool& pool = Get();
    const std::lock_guard lock(pool.mutex);
    if (pool.threads.empty()) {
        pool.ending = false;
        // Half the hardware threads, from 1 to 4: 6 give 3, 16 give 4, and an unknown number,
        // reported as 0, gives 1.
        const unsigned count = std::clamp(std::thread::hardware_concurrency() / 2, 1u, 4u);
        for (unsigned i = 0; i < count; ++i) pool.threads.emplace_back([&pool] { pool.Work(); });
    }
    pool.jobs.push_back(std::move(job));
    pool.changed.notify_one();
}

void Workers::Stop() {
    Pool& pool = Get();
    std::vector<std::thread> threads;
    {
        const std::lock_guard lock(pool.mutex);
        pool.ending = true;
        // The threads are joined outside the lock, because they need it to finish. A job must not
        // call Stop, since its thread would then join itself.
        threads = std::move(pool.threads);
        pool.threads.clear();
    }
    pool.changed.notify_all();
    for (auto& thread : threads) thread.join();
}

}  // namespace engine
