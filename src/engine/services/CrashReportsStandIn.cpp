#include "engine/services/CrashReportsStandIn.h"

#include <execinfo.h>
#include <fcntl.h>
#include <unistd.h>

#include <algorithm>
#include <array>
#include <atomic>
#include <csignal>
#include <utility>
#include <vector>

#include "engine/files/PlayerFiles.h"

namespace Engine {

namespace {

// When the app crashes, only memory that exists already can be used, and few functions.
struct Text {
    std::array<char, 20'000> characters;
    std::size_t size = 0;
};
std::array<char, 4096> path;  // empty if there is no handler
std::array<Text, 2> texts;    // while one is written, a crash still finds the other
std::atomic<const Text*> current = texts.data();

struct Signal {
    int number;
    struct sigaction previous = {};
};
Signal signals[] = {{SIGSEGV}, {SIGBUS}, {SIGFPE}, {SIGILL}, {SIGABRT}};

// Writes the report, and leaves the rest to the handler that was there before. It ends the app.
void HandleCrash(int number, siginfo_t* info, void*) {
    const int file = open(path.data(), O_CREAT | O_TRUNC | O_WRONLY, 0600);
    if (file >= 0) {
        const Text& text = *current;
        (void)!write(file, text.characters.data(), text.size);
        std::array<void*, 64> stack;
        backtrace_symbols_fd(stack.data(), backtrace(stack.data(), stack.size()), file);
        close(file);
    }
    for (const Signal& signal : signals) sigaction(signal.number, &signal.previous, nullptr);
    const bool happensAgain = info->si_code > 0 && number != SIGABRT;  // as soon as this function returns
    if (!happensAgain) raise(number);
}

void HandleCrashes(const std::string& file) {
    if (file.size() >= path.size()) return;
    std::ranges::copy(file, path.begin());
    path[file.size()] = 0;
    void* unused = nullptr;
    backtrace(&unused, 1);  // the first call loads a library

    // A stack overflow leaves no room on the stack.
    static std::vector<char> ownStack(1 << 16);
    const stack_t alternative{.ss_sp = ownStack.data(), .ss_flags = 0, .ss_size = ownStack.size()};
    sigaltstack(&alternative, nullptr);
    struct sigaction action = {};
    action.sa_sigaction = HandleCrash;
    action.sa_flags = SA_SIGINFO | SA_ONSTACK;
    for (Signal& signal : signals) sigaction(signal.number, &action, &signal.previous);
}

}  // namespace

CrashReportsStandIn::CrashReportsStandIn() {
    PrepareReport();
    if (const auto file = PlayerFiles::FindPath(File)) HandleCrashes(*file);
}

CrashReportsStandIn::~CrashReportsStandIn() {
    if (!path[0]) return;
    for (const Signal& signal : signals) sigaction(signal.number, &signal.previous, nullptr);
    path[0] = 0;
}

Promise<> CrashReportsStandIn::Start(std::string playerId) {
    return Answer([this, playerId = std::move(playerId)] { SetValue("UserId", playerId); });
}

void CrashReportsStandIn::Stop() {
    values_.Remove("UserId");
    PrepareReport();
}

void CrashReportsStandIn::SetValue(const std::string& key, const std::string& value) {
    values_.Set(key, value);
    PrepareReport();
}

void CrashReportsStandIn::AddLogLine(std::string_view line) {
    constexpr std::size_t KeptLines = 50, LongestLine = 200;
    lines_.emplace_back(line.substr(0, LongestLine));
    if (lines_.size() > KeptLines) lines_.pop_front();
    PrepareReport();
}

// Battles log each shot, so this allocates nothing.
void CrashReportsStandIn::PrepareReport() const {
    Text& text = texts[current == &texts[0] ? 1 : 0];
    text.size = 0;
    const auto add = [&text](std::string_view part) {
        text.size += part.copy(text.characters.data() + text.size, text.characters.size() - text.size);
    };
    for (const auto& [key, value] : values_) {
        add(key);
        add(": ");
        add(value);
        add("\n");
    }
    add("\n");
    for (const std::string& line : lines_) {
        add(line);
        add("\n");
    }
    add("\n");
    current = &text;
}

}  // namespace Engine
