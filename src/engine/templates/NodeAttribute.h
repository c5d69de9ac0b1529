#pragma once

#include <functional>
#include <string_view>
#include <vector>

#include "engine/scene/SceneObject.h"
#include "engine/templates/FieldReader.h"

namespace Engine {

// The attributes that <node>, <use>, <into> and <template> can have, such as `position`.
class NodeAttributes {
public:
    struct Attribute {
        std::function<void(SceneObject&)> prepare;  // adds the component that the attribute sets; may be empty
        std::function<void(SceneObject&, const FieldData&)> set;
    };
    static const Attribute* Find(std::string_view name);
    static std::vector<std::string_view> Names();
    static void Register(std::string_view name, Attribute attribute);
};

// Registers an attribute for nodes, such as <node rect="bottom 160">, as a short form for fields that many nodes set.
// It sets a component of the node, which is added if there is none. Belongs in the component's source file:
//
//   static const NodeAttribute<Rect> rectAttribute("rect", [](Rect& rect, const FieldData& data) {
//       rect.margin = data.As<float>();
//   });
//
// Copies of a template get only values that the component names in its Fields.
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
