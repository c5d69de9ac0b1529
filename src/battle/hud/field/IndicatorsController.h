#pragma once

#include <limits>
#include <utility>
#include <vector>

#include "battle/hub/FightController.h"
#include "battle/hub/LevelTweenControl.h"
#include "framework/pooling/ObjectPoolTemplate.h"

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
                pool_.Return(&indicator->Object());
            };
            if (fade) {
                Register(indicator->FadeAnimation().OnComplete(hide));
            } else {
                hide();
            }
        }
    }
    // To be called when the tweens of the battle were killed.
    void ResetBattle() {
        activeIndicators_.clear();
        pool_.Reset();
    }

protected:
    IndicatorsController(FightController& fight, const Engine::TemplateOf<T>& prefab, Engine::SceneObject& parent)
        : fight_(fight), pool_(prefab, parent) {
        pool_.Init(1, std::numeric_limits<int>::max(), false);
    }

    // Returns an indicator that is shown.
    T& AddIndicator() {
        activeIndicators_.push_back(&pool_.Get()->template Require<T>());
        return *activeIndicators_.back();
    }
    const std::vector<T*>& ActiveIndicators() const { return activeIndicators_; }
    // Lets the tween pause and end with the battle.
    void Register(const Engine::Tween& tween) { fight_.LevelTweenControl().Register(tween); }

    FightController& fight_;

private:
    Brimwick::ObjectPooling::ObjectPoolTemplate pool_;
    std::vector<T*> activeIndicators_;
};

}  // namespace Qarn
