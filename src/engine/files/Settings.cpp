#include "engine/files/Settings.h"

#include <chrono>
#include <future>
#include <map>
#include <pugixml.hpp>
#include <sstream>
#include <stdexcept>
#include <variant>

#include "engine/base/Errors.h"
#include "engine/files/PlayerFiles.h"

namespace Engine {

namespace {

constexpr const char* FileName = "settings.xml";

using Value = std::variant<std::int32_t, std::string>;
using Values = std::map<std::string, Value, std::less<>>;

std::string ToXml(const Values& values) {
    pugi::xml_document document;
    pugi::xml_node settings = document.append_child("settings");
    for (const auto& [key, value] : values) {
        const auto* text = std::get_if<std::string>(&value);
        pugi::xml_node setting = settings.append_child(text ? "text" : "int");
        setting.append_attribute("key") = key.c_str();
        setting.append_attribute("value") =
            text ? text->c_str() : std::to_string(std::get<std::int32_t>(value)).c_str();
    }
    std::ostringstream xml;
    document.save(xml);
    return xml.str();
}

Values FromXml(const std::string& xml) {
    pugi::xml_document document;
    const auto result = document.load_buffer(xml.data(), xml.size(), pugi::parse_default, pugi::encoding_utf8);
    const pugi::xml_node settings = document.child("settings");
    if (!result || !settings) throw std::runtime_error(result ? "no settings in it" : result.description());
    Values values;
    for (pugi::xml_node setting : settings) {
        const pugi::xml_attribute value = setting.attribute("value");
        const bool isText = setting.name() == std::string_view("text");
        values[setting.attribute("key").value()] = isText ? Value(value.value()) : Value(value.as_int());
    }
    return values;
}

// The file would end there.
void RequireNoZero(std::string_view text) {
    if (text.find('\0') != text.npos) throw std::invalid_argument("a setting can't hold a zero byte");
}

}  // namespace

struct Settings::State {
    Values values;
    bool changed = false;     // since the last write began
    std::future<void> write;  // the one under way
    bool writeFailed = false;

    // None if there is no such value, or one of the other kind.
    template <class T>
    const T* Get(std::string_view key) const {
        const auto found = values.find(key);
        return found == values.end() ? nullptr : std::get_if<T>(&found->second);
    }

    void Set(std::string_view key, Value value) {
        RequireNoZero(key);
        const auto [entry, isNew] = values.try_emplace(std::string(key));
        if (!isNew && entry->second == value) return;
        entry->second = std::move(value);
        changed = true;
    }

    void BeginWrite() {
        changed = false;
        write = std::async(std::launch::async, [xml = ToXml(values)] { PlayerFiles::Write(FileName, xml); });
    }

    // A write that fails is reported; the next comes with the next change, or when the app pauses or ends.
    void AwaitWrite() {
        if (!write.valid()) return;
        try {
            write.get();
            writeFailed = false;
        } catch (...) {
            writeFailed = true;
            ReportError(std::current_exception());
        }
    }
};

std::unique_ptr<Settings::State> Settings::state_;

void Settings::Start() {
    state_ = std::make_unique<State>();
    try {
        if (auto xml = PlayerFiles::Read(FileName)) state_->values = FromXml(*xml);
    } catch (...) {
        PlayerFiles::SetAside(FileName, std::current_exception());
    }
}

void Settings::Stop() {
    SaveNow();
    state_.reset();
}

void Settings::SaveSoon() {
    const bool isWriting =
        state_->write.valid() && state_->write.wait_for(std::chrono::seconds(0)) != std::future_status::ready;
    if (isWriting) return;
    state_->AwaitWrite();
    if (state_->changed) state_->BeginWrite();
}

void Settings::SaveNow() {
    state_->AwaitWrite();
    if (state_->changed || state_->writeFailed) state_->BeginWrite();
    state_->AwaitWrite();
}

std::int32_t Settings::GetInt(std::string_view key, std::int32_t otherwise) {
    const auto* value = state_->Get<std::int32_t>(key);
    return value ? *value : otherwise;
}

std::string Settings::GetText(std::string_view key, std::string_view otherwise) {
    const auto* value = state_->Get<std::string>(key);
    return value ? *value : std::string(otherwise);
}

void Settings::SetInt(std::string_view key, std::int32_t value) { state_->Set(key, value); }

void Settings::SetText(std::string_view key, std::string_view value) {
    RequireNoZero(value);
    state_->Set(key, std::string(value));
}

bool Settings::Has(std::string_view key) { return state_->values.contains(key); }

void Settings::Delete(std::string_view key) {
    const auto found = state_->values.find(key);
    if (found == state_->values.end()) return;
    state_->values.erase(found);
    state_->changed = true;
}

void Settings::DeleteAll() {
    state_->changed |= !state_->values.empty();
    state_->values.clear();
}

}  // namespace Engine
