/*
 * Owns its models and drops each one in the tick in which its UpdateTick returns false.
 */
#pragma once

#include <algorithm>
#include <memory>
#include <utility>
#include <vector>

#include "battle/spells/TotemModel.h"
#include "battle/spells/TrapModel.h"

namespace Qarn {

// The traps or the totems of a battle.
template <class Model>
class PlacedSpells final {
public:
    template <class... Arguments>
    void Add(Arguments&&... arguments) {
        models_.push_back(std::make_unique<Model>(std::forward<Arguments>(arguments)...));
    }
    void UpdateTick(float dt) {
        // The vector is being walked and compacted here, so a model must not cause Add or
        // ResetBattle on this container from within its UpdateTick.
        std::erase_if(models_, [dt](const auto& model) { return !model->UpdateTick(dt); });
    }
    bool AnyOf(auto&& predicate) const {
        return std::ranges::any_of(models_, [&](const auto& model) { return predicate(*model); });
    }
    void ResetBattle() { models_.clear(); }

private:
    std::vector<std::unique_ptr<Model>> models_;
};

}  // namespace Qarn
