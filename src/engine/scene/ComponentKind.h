#pragma once

#include <cstddef>
#include <string_view>
#include <type_traits>
#include <vector>

namespace Engine {

class Component;

// Describes a component class: how to create one, and which frame callbacks it overrides.
struct ComponentKind {
    Component* (*create)();
    bool updates;
    bool lateUpdates;
    bool needsRect;                            // its objects get a RectTransform
    bool (*isBaseOf)(const Component& other);  // also true for a component of this very class
    std::size_t index = NextIndex();           // counts the component classes
    static std::size_t NextIndex() {
        static std::size_t next = 0;
        return next++;
    }

    // Looks a class up by the name that templates and scenes use. Null if there is none.
    static const ComponentKind* Find(std::string_view name);
    static std::vector<std::string_view> Names();
    static void Register(std::string_view name, const ComponentKind& kind);
};

namespace Detail {

// If the callback isn't accessible from here, the class has overridden it.
template <class T>
concept OverridesUpdate = !requires { requires std::is_same_v<decltype(&T::OnUpdate), void (Component::*)(float)>; };
template <class T>
concept OverridesLateUpdate =
    !requires { requires std::is_same_v<decltype(&T::OnLateUpdate), void (Component::*)(float)>; };

}  // namespace Detail

template <class T>
const ComponentKind& KindOf() {
    static const ComponentKind kind{[]() -> Component* { return new T; }, Detail::OverridesUpdate<T>,
                                    Detail::OverridesLateUpdate<T>, T::NeedsRect,
                                    [](const Component& other) { return dynamic_cast<const T*>(&other) != nullptr; }};
    return kind;
}

// Registers a class when it is constructed; see ENGINE_COMPONENT.
template <class T>
struct ComponentRegistration {
    explicit ComponentRegistration(std::string_view name) { ComponentKind::Register(name, KindOf<T>()); }
};

// Registers a component class, so that templates and scenes can name it. Belongs in the class's source file, inside
// its namespace.
#define ENGINE_COMPONENT(Class) static const ::Engine::ComponentRegistration<Class> registered##Class(#Class)

}  // namespace Engine
