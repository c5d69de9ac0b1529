#include "config/LibraryManager.h"

#include <utility>

#include "data/json/JsonText.h"

namespace Qarn::GameConfigs {

Engine::Promise<> LibraryManager::Load() {
    std::vector<Engine::Promise<bool>> loads;
    for (const ConfigFile& file : files_) {
        loads.push_back(LoadConfigFromJsonAsync(file.record, GetConfigFilePath(file.name)));
    }
    const std::vector<bool> couldRead = co_await Engine::All(std::move(loads));
    for (std::size_t i = 0; i < files_.size(); ++i) {
        if (!couldRead[i]) failedFiles_.push_back(files_[i].name);
    }
}

Json LibraryManager::ReadDataFromText(const std::string& text) const { return ParseHandwrittenJson(text); }

std::string LibraryManager::WriteDataToText(const Json& json) const { return PrintPrettyJson(json); }

}  // namespace Qarn::GameConfigs
