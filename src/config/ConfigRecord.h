#pragma once

#include <vector>

#include "data/json/JsonRecord.h"

namespace Qarn::GameConfigs {

// A configuration file and the record that it is loaded into.
struct ConfigFile {
    const char* name;
    JsonRecord& record;
};

// A record of the configuration library, which adds itself to the list of files to load. It is read like a property:
// library.ConstantsData().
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
