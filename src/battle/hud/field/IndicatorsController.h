#pragma once

#include <limits>
#include <optional>
#include <utility>
#include <vector>

#include "battle/BattlePrefabContainer.h"
#include "battle/hub/FightController.h"
#include "framework/pooling/ObjectPoolTemplate.h"
#include "levels/scene/LevelLocationHolder.h"

namespace Qarn {

// Base class of controllers that show one kind of indicators. Those that were removed are used again. T is a component
// with FadeAnimation(), which returns the tween that hides it, and KillTweenObjects().
template <class T>
class IndicatorsController {
public:
    void RemoveIndicators(bool fade) {
        for (T* indicator : std::exchange(activeIndicators_, {})) {
            const auto hide = [this, indicator] {
                indicator->KillTweenObjects();
                pool_->Return(&indicator->Object());
            };
            if (fade) {
                indicator->FadeAnimation().SetTarget(fight_).OnComplete(hide);
            } else {
                hide();
            }
        }
    }
    // To be called when the tweens of the battle were killed.
    void ResetBattle() {
        activeIndicators_.clear();
        if (pool_) pool_->Reset();
    }

protected:
    using GetPrefab = const Engine::TemplateOf<T>& (*)(const BattlePrefabContainer&);

    IndicatorsController(FightController& fight, GetPrefab getPrefab) : fight_(fight), getPrefab_(getPrefab) {}

    // Returns an indicator that is shown.
    T& AddIndicator() {
        if (!pool_) {
            pool_.emplace(getPrefab_(fight_.BattlePrefabContainer()), fight_.LevelLocationHolder().IndicatorsParent());
            pool_->Init(1, std::numeric_limits<int>::max(), false);
        }
        activeIndicators_.push_back(&pool_->Get()->template Require<T>());
        return *activeIndicators_.back();
    }

    FightController& fight_;

private:
    GetPrefab getPrefab_;
    std::optional<Brimwick::ObjectPooling::ObjectPoolTemplate> pool_;
    std::vector<T*> activeIndicators_;
};

}  // namespace Qarn
