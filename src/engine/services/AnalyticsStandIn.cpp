/*
 * Turns events, properties and players into lines of a log instead of sending them. A link's query
 * becomes parameters for the listeners of LinkOpened. The link with which the app was opened waits
 * for Start, so listeners have to be added before that.
 */
#include "engine/services/AnalyticsStandIn.h"

#include <utility>

#include "engine/http/Http.h"

namespace Engine {

namespace {

std::string Describe(std::string name, const EventData& data) {
    for (const auto& [key, value] : data) name += ' ' + key + '=' + value;
    return name;
}

}  // namespace

Promise<> AnalyticsStandIn::Start(std::string playerId) {
    return Answer([this, playerId = std::move(playerId)] { log_.Add("[player] " + playerId); });
}

void AnalyticsStandIn::SendEvent(const std::string& name, const EventData& data) { log_.Add(Describe(name, data)); }

void AnalyticsStandIn::SetProperty(const std::string& key, const std::string& value) {
    log_.Add("[property] " + key + '=' + value);
}

void AttributionStandIn::OpenLink(std::string_view url) {
    EventData parameters;
    for (const HttpField& field : ReadUrlQuery(url)) {
        // A repeated name collects its values with commas: "a=1&a=2" gives a the value "1,2".
        std::string& value = parameters.GetOrAdd(field.name);
        value += (value.empty() ? "" : ",") + field.value;
    }
    LinkOpened(parameters);
}

Promise<> AttributionStandIn::Start(std::string playerId) {
    return Answer([this, playerId = std::move(playerId)] {
        log_.Add("[player] " + playerId);
        // Taken out of the field, so that a later Start, for another player, doesn't report it
        // again.
        if (const std::string link = std::exchange(unreportedLink_, ""); !link.empty()) OpenLink(link);
    });
}

void AttributionStandIn::SendEvent(const std::string& name, const EventData& data) { log_.Add(Describe(name, data)); }

}  // namespace Engine
