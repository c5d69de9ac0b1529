/*
 * Keeps the settings in a map in memory and saves the whole map as one XML file. The constructor
 * of State loads it, setters and Delete only mark it as changed, and SaveSoon and SaveNow write it
 * on another thread. That thread gets finished XML text and never touches the map, which therefore
 * needs no lock as long as the other calls stay on the main thread. At most one write runs at a
 * time, since a new one starts only after AwaitWrite has collected the last.
 */
#include "engine/files/Settings.h"

#include <chrono>
#include <pugixml.hpp>
#include <sstream>
#include <stdexcept>
#include <utility>

#include "engine/base/Errors.h"
#include "engine/files/PlayerFiles.h"
#include "engine/files/SettingsState.h"

namespace Engine {

namespace {

constexpr const char* FileName = "settings.xml";

using Value = Settings::State::Value;
using Values = Settings::State::Values;

std::string ToXml(const Values& values) {
    pugi::xml_document document;
    pugi::xml_node settings = document.append_child("settings");
    for (const auto& [key, value] : values) {
        const auto* text = std::get_if<std::string>(&value);
        // The element's name carries the type, so that FromXml can restore 5 as a number and "5"
        // as a text.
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
    // Broken XML and a missing root element both throw, which makes the constructor of State set
    // the file aside.
    if (!result || !settings) throw std::runtime_error(result ? "no settings in it" : result.description());
    Values values;
    for (pugi::xml_node setting : settings) {
        const pugi::xml_attribute value = setting.attribute("value");
        const bool isText = setting.name() == std::string_view("text");
        // Elements other than "text" are read as numbers, and as_int gives 0 if the value isn't
        // one. If a key occurs twice, the last one wins.
        values[setting.attribute("key").value()] = isText ? Value(value.value()) : Value(value.as_int());
    }
    return values;
}

// XML can't contain zero bytes.
void RequireNoZero(std::string_view text) {
    if (text.find('\0') != text.npos) throw std::invalid_argument("a setting can't hold a zero byte");
}

}  // namespace

Settings::State::State() {
    try {
        // No file, as on a first run, leaves the map empty. The map is assigned only after the
        // whole file was parsed, so an error can't leave half of the settings.
        if (auto xml = PlayerFiles::Read(FileName)) values = FromXml(*xml);
    } catch (...) {
        PlayerFiles::SetAside(FileName, std::current_exception());
    }
}

void Settings::State::Set(std::string_view key, Value value) {
    RequireNoZero(key);
    const auto [entry, isNew] = values.try_emplace(std::string(key));
    // Setting the same value again causes no write. A new entry starts with a default value that
    // may equal the given one, so isNew has to be checked too.
    if (!isNew && entry->second == value) return;
    entry->second = std::move(value);
    changed = true;
}

void Settings::State::StartWrite() {
    // Cleared before the write starts, so that a change made while it runs sets it again and leads
    // to another write.
    changed = false;
    // The XML is made here, on the calling thread, and moves into the lambda, so later changes
    // can't mix with the write.
    write = std::async(std::launch::async, [xml = ToXml(values)] { PlayerFiles::Write(FileName, xml); });
}

// Waits for the current write. If it has failed, the error is reported, and the next write happens with the next change
// or when the app is paused or ends.
void Settings::State::AwaitWrite() {
    // There is nothing to wait for before the first write, or after get() has taken the last
    // result.
    if (!write.valid()) return;
    try {
        write.get();
        writeFailed = false;
    } catch (...) {
        writeFailed = true;
        ReportError(std::current_exception());
    }
}

void Settings::State::SaveSoon() {
    // A wait of zero seconds only asks for the state, so this never holds up a frame.
    const bool isWriting = write.valid() && write.wait_for(std::chrono::seconds(0)) != std::future_status::ready;
    if (isWriting) return;
    // Doesn't block here, as the write is finished or there is none; it collects the result and
    // reports an error.
    AwaitWrite();
    if (changed) StartWrite();
}

void Settings::State::SaveNow() {
    AwaitWrite();
    // A failed write had already cleared changed, so writeFailed is needed to try again. SaveSoon
    // ignores it, or a full disk would cause a new attempt and report at each call.
    if (changed || writeFailed) StartWrite();
    AwaitWrite();
}

std::int32_t Settings::GetInt(std::string_view key, std::int32_t defaultValue) {
    const auto* value = State::Instance().Find<std::int32_t>(key);
    return value ? *value : defaultValue;
}

std::string Settings::GetText(std::string_view key, std::string_view defaultValue) {
    const auto* value = State::Instance().Find<std::string>(key);
    return value ? *value : std::string(defaultValue);
}

void Settings::SetInt(std::string_view key, std::int32_t value) { State::Instance().Set(key, value); }

void Settings::SetText(std::string_view key, std::string_view value) {
    // Set checks only the key, so the text is checked here. ToXml passes both as C strings, which
    // would end at a zero byte.
    RequireNoZero(value);
    State::Instance().Set(key, std::string(value));
}

bool Settings::Has(std::string_view key) { return State::Instance().values.contains(key); }

void Settings::Delete(std::string_view key) {
    State& state = State::Instance();
    const auto found = state.values.find(key);
    // Deleting a key that doesn't exist causes no write.
    if (found == state.values.end()) return;
    state.values.erase(found);
    state.changed = true;
}

}  // namespace Engine
