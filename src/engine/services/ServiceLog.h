#pragma once

#include <deque>
#include <string>
#include <utility>

namespace Engine {

// What a stand-in would have sent to its service, for developers and tests: the latest lines, and a file in the
// player's folder "services", which stays below 100 kB.
class ServiceLog {
public:
    explicit ServiceLog(std::string name) : file_("services/" + std::move(name) + ".log") {}

    void Add(std::string line);
    const std::deque<std::string>& Lines() const { return lines_; }

private:
    std::string file_;
    std::deque<std::string> lines_;
};

}  // namespace Engine
