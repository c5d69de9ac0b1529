#pragma once

#include <vector>

#include "data/json/JsonRecord.h"

namespace Qarn::GameConfigs {

struct ConfigFile {
    const char* name;
    JsonRecord& record;  // which it fills
};

// A record that lists itself for loading, and is read like a property: library.ConstantsData().
template <class Record>
class ConfigRecord {
public:
    ConfigRecord(std::vector<ConfigFile>& files, const char* fileName) { files.push_back({fileName, record_}); }
    ConfigRecord(const ConfigRecord&) = delete;

    const Record& operator()() const { return record_; }

private:
    Record record_;
};

}  // namespace Qarn::GameConfigs
