#pragma once

#include <cstddef>
#include <string_view>
#include <type_traits>
#include <vector>

namespace Engine {

class Component;

// What the engine knows of a component's class: how to make one, and which frame callbacks it has.
struct ComponentKind {
    Component* (*make)();
    bool updates;
    bool lateUpdates;
    bool needsRect;                            // its objects have a RectTransform
    bool (*isBaseOf)(const Component& other);  // or its very class
    std::size_t number = NextNumber();
    static std::size_t NextNumber() {
        static std::size_t next = 0;
        return next++;
    }

    // By the name that templates and scenes use; null if no class has it.
    static const ComponentKind* Find(std::string_view name);
    static std::vector<std::string_view> Names();
    static void Register(std::string_view name, const ComponentKind& kind);
};

namespace Detail {

// A callback that can't be reached from here is the class's own, too.
template <class T>
concept OverridesUpdate = !requires {
    requires std::is_same_v<decltype(&T::OnUpdate), void (Component::*)(float)>;
};
template <class T>
concept OverridesLateUpdate = !requires {
    requires std::is_same_v<decltype(&T::OnLateUpdate), void (Component::*)(float)>;
};

}  // namespace Detail

template <class T>
const ComponentKind& KindOf() {
    static const ComponentKind kind{[]() -> Component* { return new T; }, Detail::OverridesUpdate<T>,
                                    Detail::OverridesLateUpdate<T>, T::NeedsRect,
                                    [](const Component& other) { return dynamic_cast<const T*>(&other) != nullptr; }};
    return kind;
}

template <class T>
struct ComponentRegistration {
    explicit ComponentRegistration(std::string_view name) { ComponentKind::Register(name, KindOf<T>()); }
};

// Lets templates and scenes name a component class. Stands in the class's source file, inside its namespace.
#define ENGINE_COMPONENT(Class) static const ::Engine::ComponentRegistration<Class> registered##Class(#Class)

}  // namespace Engine
