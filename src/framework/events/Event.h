#pragma once

#include <algorithm>
#include <any>
#include <concepts>
#include <cstddef>
#include <stdexcept>
#include <string>
#include <string_view>
#include <utility>

namespace Brimwick::Events {

// Something that happened, known to its listeners by an id. Classes of events carry what else there is to say.
class Event {
public:
    // The id must outlive the event, as a constant does.
    explicit Event(std::string_view id) : id_(id) {}
    virtual ~Event() = default;

    std::string_view ID() const { return id_; }

    // Whatever the sender wants to add.
    const std::any& UserData() const { return userData_; }
    void SetUserData(std::any userData) { userData_ = std::move(userData); }

    // Lets a listener take the class of event that it expects. An event of another class is an error; but where the id
    // says all, it may have been triggered alone.
    template <std::derived_from<Event> Expected>
    operator const Expected&() const {
        if (auto* expected = dynamic_cast<const Expected*>(this)) return *expected;
        if constexpr (sizeof(Expected) == sizeof(Event) && std::default_initializable<Expected>) {
            static const Expected said;
            if (said.id_ == id_) return said;
        }
        throw std::logic_error("the event '" + std::string(id_) + "' lacks what its listener wants to read");
    }

private:
    std::string_view id_;
    std::any userData_;
};

// A text that can stand between the angle brackets of a template.
template <std::size_t Size>
struct EventName {
    constexpr EventName(const char (&literal)[Size]) { std::copy_n(literal, Size, text); }
    constexpr operator std::string_view() const { return {text, Size - 1}; }
    char text[Size];
};

// An event with an id of its own. Those that carry the same data share a base, whose constructor takes the id first:
//
//   using BattleStartEvent = NamedEvent<"BattleStart">;
//   using GoldUpdatedEvent = NamedEvent<"GoldUpdated", ResourceEvent>;
//
//   struct BattleLoadEvent : NamedEvent<"BattleLoad"> {
//       explicit BattleLoadEvent(int levelId) : levelId(levelId) {}
//       int levelId;
//   };
template <EventName Id, std::derived_from<Event> Base = Event>
class NamedEvent : public Base {
public:
    static constexpr std::string_view Name = Id;

    template <class... Arguments>
    requires std::constructible_from<Base, std::string_view, Arguments...>
    explicit NamedEvent(Arguments&&... arguments) : Base(Name, std::forward<Arguments>(arguments)...) {}
};

}  // namespace Brimwick::Events
