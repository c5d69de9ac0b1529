/*
 * Plays the server with a file of published values. They move in steps: Publish changes the file,
 * Fetch reads it into fetched_, and Activate copies that to active_ and saves it for later runs.
 * GetText looks only at active_ and the defaults, so a published value has no effect before both
 * Fetch and Activate.
 */
#include "engine/services/RemoteConfigStandIn.h"

#include <exception>
#include <pugixml.hpp>
#include <sstream>
#include <stdexcept>
#include <utility>

#include "engine/files/PlayerFiles.h"

namespace Engine {

namespace {

constexpr const char* PublishedFile = "services/RemoteConfig.xml";
constexpr const char* ActiveFile = "services/RemoteConfig.active.xml";

RemoteConfig::Values ReadValues(const char* file) {
    RemoteConfig::Values values;
    const auto xml = PlayerFiles::Read(file);
    if (!xml) return values;
    pugi::xml_document document;
    const auto result = document.load_string(xml->c_str());
    // Only a file that exists but can't be parsed is an error; a missing one gives no values.
    if (!result) throw std::runtime_error(std::string(file) + ": " + result.description());
    for (pugi::xml_node value : document.child("values")) {
        values.Set(value.attribute("key").value(), value.attribute("value").value());
    }
    return values;
}

void WriteValues(const char* file, const RemoteConfig::Values& values) {
    pugi::xml_document document;
    pugi::xml_node root = document.append_child("values");
    for (const auto& [key, text] : values) {
        pugi::xml_node value = root.append_child("value");
        value.append_attribute("key") = key.c_str();
        value.append_attribute("value") = text.c_str();
    }
    std::ostringstream xml;
    document.save(xml);
    PlayerFiles::Write(file, xml.str());
}

}  // namespace

RemoteConfigStandIn::RemoteConfigStandIn() {
    try {
        // fetched_ starts with the same values, so that Activate without a Fetch keeps them
        // instead of clearing them.
        active_ = fetched_ = ReadValues(ActiveFile);
    } catch (...) {
        PlayerFiles::SetAside(ActiveFile, std::current_exception());
    }
}

void RemoteConfigStandIn::Publish(std::string_view key, std::string_view value) {
    // The whole file is written anew, so the other keys have to be read first.
    Values values = ReadValues(PublishedFile);
    values.Set(key, std::string(value));
    WriteValues(PublishedFile, values);
}

Promise<> RemoteConfigStandIn::SetDefaults(Values defaults) {
    return Answer([this, defaults = std::move(defaults)] {
        // Defaults from earlier calls stay unless their key is given again.
        for (const auto& [key, value] : defaults) defaults_.Set(key, value);
    });
}

std::optional<std::string> RemoteConfigStandIn::GetText(std::string_view key) const {
    for (const Values* values : {&active_, &defaults_}) {
        if (const std::string* text = values->Find(key)) return *text;
    }
    return std::nullopt;
}

Promise<> RemoteConfigStandIn::Fetch() {
    if (!fetch_.IsSettled()) return Promise<>::Rejected(FetchPending());
    // If the file can't be parsed, the assignment doesn't happen and fetched_ keeps its former
    // values.
    return fetch_ = Answer([this] { fetched_ = ReadValues(PublishedFile); });
}

Promise<> RemoteConfigStandIn::Activate() {
    return Answer([this] {
        active_ = fetched_;
        WriteValues(ActiveFile, active_);
    });
}

}  // namespace Engine
