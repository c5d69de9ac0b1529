#pragma once

#include <string_view>
#include <utility>
#include <vector>

#include "engine/templates/FieldReader.h"
#include "engine/templates/Template.h"

namespace Qarn {

// Base class of components with prefabs that the game's code instantiates. Each prefab is one line, and is read like a
// property:
//
//   Prefab<UnitView> UnitPrefab{*this, "unitPrefab"};
//   ...
//   Instantiate(container.UnitPrefab());
class PrefabContainer : public Engine::Component {
public:
    void Fields(Engine::FieldReader& f) override {
        for (const auto& [name, prefab] : prefabs_) f(name, *prefab);
    }

protected:
    template <class T>
    class Prefab {
    public:
        Prefab(PrefabContainer& container, std::string_view name) { container.prefabs_.emplace_back(name, &prefab_); }
        Prefab(const Prefab&) = delete;

        const Engine::TemplateOf<T>& operator()() const { return prefab_; }

    private:
        Engine::TemplateOf<T> prefab_;
    };

private:
    std::vector<std::pair<std::string_view, Engine::Template*>> prefabs_;
};

}  // namespace Qarn
