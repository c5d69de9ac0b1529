#pragma once

#include <functional>
#include <string_view>
#include <vector>

#include "engine/scene/SceneObject.h"
#include "engine/templates/FieldReader.h"

namespace Engine {

// What an attribute of a <node>, <use>, <into> or <template> does to its object.
class NodeAttributes {
public:
    struct Attribute {
        std::function<void(SceneObject&)> prepare;  // adds the component that it sets, if there is one
        std::function<void(SceneObject&, const FieldData&)> set;
    };
    static const Attribute* Find(std::string_view name);
    static std::vector<std::string_view> Names();
    static void Register(std::string_view name, Attribute attribute);
};

// A short form for what is set on many nodes, such as <node rect="bottom 160">. It sets a component of the node, which
// is added if there is none. Stands in the component's source file:
//
//   static const NodeAttribute<Rect> rectAttribute("rect", [](Rect& rect, const FieldData& data) {
//       rect.margin = data.As<float>();
//   });
//
// Only what the component names in its Fields reaches the copies of a template.
template <class T>
struct NodeAttribute {
    NodeAttribute(std::string_view name, void (*set)(T&, const FieldData&)) {
        NodeAttributes::Register(name,
                                 {[](SceneObject& object) {
                                      if (!object.Get<T>()) object.Add<T>();
                                  },
                                  [set](SceneObject& object, const FieldData& data) { set(*object.Get<T>(), data); }});
    }
};

}  // namespace Engine
