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

// Fills records from the files of one folder. Data is what the text of a file is parsed into.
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

    // On a worker thread. Gives whether the file could be read; a missing one rejects the promise.
    template <ILoader<Data> Record>
    Engine::Promise<bool> LoadConfigFromJsonAsync(Record& record, std::string filePath) const {
        return Multithreading::LoadTextAssetAndExec(
            std::move(filePath), [this, &record](const std::string& text) { record.Load(ReadDataFromText(text)); });
    }

    // At once, for tools and tests. Throws if the file can't be read.
    template <ILoader<Data> Record>
    void LoadConfigFromJson(Record& record, const std::string& filePath) const {
        if (const auto text = Engine::Assets::Text(filePath)) return record.Load(ReadDataFromText(*text));
        Engine::Log::Error("Failed to load resources for path " + filePath);
    }

protected:
    virtual Data ReadDataFromText(const std::string& text) const = 0;
    virtual std::string WriteDataToText(const Data& data) const = 0;

private:
    std::string gameConfigsPath_;
};

}  // namespace Brimwick::GameConfigs
