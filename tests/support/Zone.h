#pragma once

#include <cstdlib>
#include <ctime>

namespace Engine {

// Sets the time zone of the process as long as it exists.
class Zone {
public:
    explicit Zone(const char* name) { Set(name); }
    ~Zone() { Set("UTC"); }

private:
    static void Set(const char* name) {
        setenv("TZ", name, 1);
        tzset();
    }
};

}  // namespace Engine
