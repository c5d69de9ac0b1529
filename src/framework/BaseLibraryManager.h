#pragma once

#include <string>
#include <string_view>
#include <utility>

#include "engine/async/Promise.h"
#include "engine/files/Assets.h"
#include "engine/files/Log.h"
#include "framework/Serializable.h"
#include "framework/tasks/Multithreading.h"

namespace Brimwick::GameConfigs {

// Base class of a library of configuration records, which are loaded from the files of one folder. Data is the type
// that a file's text is parsed into, such as a JSON tree.
template <class Data>
class BaseLibraryManager {
public:
    explicit BaseLibraryManager(std::string gameConfigsPath) : gameConfigsPath_(std::move(gameConfigsPath)) {}
    BaseLibraryManager(const BaseLibraryManager&) = delete;
    virtual ~BaseLibraryManager() = default;

    virtual Engine::Promise<> Load() = 0;

    std::string GetConfigFilePath(std::string_view fileName) const {
        return gameConfigsPath_ + '/' + std::string(fileName);
    }

    // Loads the record on a worker thread. The promise gives false if the file has errors, and is rejected if there is
    // no file.
    template <ILoader<Data> Record>
    Engine::Promise<bool> LoadConfigFromJsonAsync(Record& record, std::string filePath) const {
        return Multithreading::LoadTextAssetAndExec(
            std::move(filePath), [this, &record](const std::string& text) { record.Load(ReadDataFromText(text)); });
    }

    // Loads the record at once, for tools and tests. Throws if the file has errors, and logs if there is no file.
    template <ILoader<Data> Record>
    void LoadConfigFromJson(Record& record, const std::string& filePath) const {
        if (const auto text = Engine::Assets::FindText(filePath)) return record.Load(ReadDataFromText(*text));
        Engine::Log::Error("Failed to load resources for path " + filePath);
    }

protected:
    virtual Data ReadDataFromText(const std::string& text) const = 0;
    virtual std::string WriteDataToText(const Data& data) const = 0;

private:
    std::string gameConfigsPath_;
};

}  // namespace Brimwick::GameConfigs
