/*
 * Runs other programs and spreads work over threads. RunCommand connects a program to three pipes,
 * and one poll loop feeds its input and gathers its output and error text until both are closed;
 * then the exit status decides between result and exception. ForEachInParallel lets its threads
 * draw indices from a shared counter, which an exception moves to the end.
 */
#include "tools/content/Command.h"

#include <fcntl.h>
#include <poll.h>
#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

#include <array>
#include <atomic>
#include <csignal>
#include <cstring>
#include <exception>
#include <mutex>
#include <stdexcept>
#include <thread>

extern char** environ;

namespace content {
namespace {

// A pipe whose ends no other program inherits.
struct Pipe {
    // With several commands running at once, a program that inherited the write end of another's
    // pipe would keep that pipe from ever reporting its end.
    Pipe() {
        if (pipe2(ends.data(), O_CLOEXEC) != 0) throw std::runtime_error("No pipe could be made");
    }
    ~Pipe() {
        Close(0);
        Close(1);
    }
    void Close(size_t end) {
        if (ends[end] >= 0) close(ends[end]);
        // The -1 makes a second Close harmless, and poll skips negative descriptors, on which the
        // loop in RunCommand relies.
        ends[end] = -1;
    }
    std::array<int, 2> ends{-1, -1};
};

// Appends what the pipe holds now. Closes it when the other program has closed its end.
void ReadAvailable(Pipe& pipe, std::string& into) {
    std::array<char, 65536> part;
    const ssize_t count = read(pipe.ends[0], part.data(), part.size());
    if (count > 0) into.append(part.data(), static_cast<size_t>(count));
    if (count == 0) pipe.Close(0);
}

}  // namespace

std::string RunCommand(const std::vector<std::string>& command, std::string_view input,
                       const std::filesystem::path& folder) {
    signal(SIGPIPE, SIG_IGN);  // a program that stops reading early fails by its exit code
    Pipe in, out, errors;
    posix_spawn_file_actions_t actions;
    posix_spawn_file_actions_init(&actions);
    posix_spawn_file_actions_adddup2(&actions, in.ends[0], 0);
    posix_spawn_file_actions_adddup2(&actions, out.ends[1], 1);
    posix_spawn_file_actions_adddup2(&actions, errors.ends[1], 2);
    if (!folder.empty()) posix_spawn_file_actions_addchdir_np(&actions, folder.c_str());

    std::vector<char*> arguments;
    for (const std::string& part : command) arguments.push_back(const_cast<char*>(part.c_str()));
    arguments.push_back(nullptr);
    pid_t process = 0;
    // The program is looked up in PATH, and `command` must at least hold its name.
    const int failed = posix_spawnp(&process, arguments[0], &actions, nullptr, arguments.data(), environ);
    posix_spawn_file_actions_destroy(&actions);
    if (failed) throw std::runtime_error("Can't start " + command[0] + ": " + std::strerror(failed));
    // The program has its own copies of these ends. If ours stayed open, reading would never meet
    // the end of the output, and the loop below would not finish.
    in.Close(0);
    out.Close(1);
    errors.Close(1);

    std::string printed, report;
    if (input.empty()) in.Close(1);
    // Both outputs are read in turn as they fill. Reading one to its end first could block the
    // program on the other, full pipe.
    while (out.ends[0] >= 0 || errors.ends[0] >= 0) {
        std::array<pollfd, 3> waits{
            {{out.ends[0], POLLIN, 0}, {errors.ends[0], POLLIN, 0}, {in.ends[1], POLLOUT, 0}}};
        poll(waits.data(), waits.size(), -1);
        if (waits[0].revents) ReadAvailable(out, printed);
        if (waits[1].revents) ReadAvailable(errors, report);
        if (waits[2].revents) {
            // A pipe that poll reports as writable takes PIPE_BUF bytes without blocking, so a
            // large input can't hold up the reading.
            const ssize_t count = write(in.ends[1], input.data(), std::min<size_t>(input.size(), PIPE_BUF));
            // After a failed write the rest is dropped.
            input.remove_prefix(count > 0 ? static_cast<size_t>(count) : input.size());
            if (input.empty()) in.Close(1);
        }
    }
    int status = 0;
    waitpid(process, &status, 0);
    // The raw status is also nonzero when a signal has ended the program.
    if (status != 0)
        throw std::runtime_error(command[0] + " has failed: " + (report.empty() ? printed : report));
    return printed;
}

void ForEachInParallel(size_t count, const std::function<void(size_t)>& work) {
    std::atomic<size_t> next = 0;
    std::exception_ptr failure;
    std::mutex mutex;
    const auto run = [&] {
        for (size_t i; (i = next++) < count;) try {
                work(i);
            } catch (...) {
                const std::lock_guard lock(mutex);
                if (!failure) failure = std::current_exception();
                // Work that has already begun runs to its end, but no thread draws a further index
                // below `count`.
                next = count;
            }
    };
    std::vector<std::jthread> threads;
    const size_t processors = std::max(1u, std::thread::hardware_concurrency());
    // The calling thread works too, so 3 items on 8 processors start two more threads.
    for (size_t i = 1; i < std::min(count, processors); ++i) threads.emplace_back(run);
    run();
    // Clearing joins the threads, which must happen before `failure` is read.
    threads.clear();
    if (failure) std::rethrow_exception(failure);
}

}  // namespace content
