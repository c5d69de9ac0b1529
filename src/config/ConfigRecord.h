#pragma once

#include <memory>
#include <vector>

#include "data/json/JsonRecord.h"

namespace Qarn::GameConfigs {

// A configuration file and the record that it is loaded into.
struct ConfigFile {
    const char* name;
    std::unique_ptr<JsonRecord> record;
};

// A record of the configuration library, which adds itself to the list of files to load. It is read like a property:
// library.ConstantsData(). Only LibraryManager.cpp creates records, so that LibraryManager.h needn't include them.
template <class Record>
class ConfigRecord {
public:
    ConfigRecord(std::vector<ConfigFile>& files, const char* fileName);
    ConfigRecord(const ConfigRecord&) = delete;

    const Record& operator()() const { return *record_; }

private:
    const Record* record_;  // belongs to the list
};

}  // namespace Qarn::GameConfigs
