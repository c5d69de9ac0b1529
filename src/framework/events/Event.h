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

// An event of the event bus, identified by an id. Subclasses add the event's data.
class Event {
public:
    // The id must outlive the event, as a constant does.
    explicit Event(std::string_view id) : id_(id) {}
    virtual ~Event() = default;

    std::string_view ID() const { return id_; }

    // Any value that the sender adds to the event.
    const std::any& UserData() const { return userData_; }
    void SetUserData(std::any userData) { userData_ = std::move(userData); }

    // Lets a listener take the subclass that it expects. Throws if the event is of another class, unless the expected
    // class has no data: such an event may have been triggered by its id alone.
    template <std::derived_from<Event> Expected>
    operator const Expected&() const {
        if (auto* expected = dynamic_cast<const Expected*>(this)) return *expected;
        if constexpr (sizeof(Expected) == sizeof(Event) && std::default_initializable<Expected>) {
            static const Expected eventWithoutData;
            if (eventWithoutData.id_ == id_) return eventWithoutData;
        }
        throw std::logic_error("the event '" + std::string(id_) + "' lacks what its listener wants to read");
    }

private:
    std::string_view id_;
    std::any userData_;
};

// A string literal that can be a template argument.
template <std::size_t Size>
struct EventName {
    constexpr EventName(const char (&literal)[Size]) { std::copy_n(literal, Size, text); }
    constexpr operator std::string_view() const { return {text, Size - 1}; }
    char text[Size];
};

// Base class of an event with a fixed id. Events with the same data share a Base, whose constructor takes the id first:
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
