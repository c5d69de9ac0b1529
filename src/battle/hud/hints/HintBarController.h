#pragma once

#include <vector>

#include "battle/hud/hints/GameBarHint.h"
#include "engine/templates/Template.h"

namespace Qarn {

// Interface through which a battle shows hints.
class IFightHintBarController {
public:
    virtual void ShowHint(const Hint& hint) = 0;

protected:
    ~IFightHintBarController() = default;
};

// Component that shows hints as icons during a battle. Tapping an icon pauses the battle and opens the hint.
class HintBarController final : public Engine::Component, public IFightHintBarController {
public:
    void ShowHint(const Hint& hint) override;

    void ResetBattle();

    void Fields(Engine::FieldReader& f) override;

private:
    void DisplayHintMenu(GameBarHint& icon);
    void RemoveGameBarHint(GameBarHint& icon);
    void HintMenuClosed();

    Engine::TemplateOf<GameBarHint> gameBarHintPrefab_;
    Engine::Ref<Engine::SceneObject> topRightBarParent_;
    std::vector<Engine::Ref<GameBarHint>> gameBarHints_;  // oldest first
};

}  // namespace Qarn
