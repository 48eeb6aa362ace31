#pragma once

#include <functional>
#include <utility>

namespace game {

namespace detail {
void RegisterThreadSingleton(std::function<void()> destroy);
}

// A singleton with one instance for each thread that uses it, until that ends. So the local server reads the
// game's tables without touching the client's.
template <class T>
class ThreadSingleton {
public:
    static T* Instance() { return instance_ ? instance_ : Make(); }

protected:
    ThreadSingleton() = default;
    ~ThreadSingleton() = default;

private:
    [[gnu::noinline]] static T* Make() {
        instance_ = new T;
        detail::RegisterThreadSingleton([] { delete std::exchange(instance_, nullptr); });
        return instance_;
    }

    static constinit inline thread_local T* instance_ = nullptr;
};

}  // namespace game
