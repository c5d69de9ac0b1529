#pragma once

#include <vector>

#include "battle/hub/IPausable.h"
#include "engine/templates/Template.h"
#include "levels/hints/GameBarHint.h"

namespace Qarn {

class IFightHintBarController {
public:
    virtual void ShowHint(const Hint& hint) = 0;

protected:
    ~IFightHintBarController() = default;
};

// Shows in battle what there is to learn, as icons. A tap on one stops the battle and opens its text.
class HintBarController final : public Engine::Component, public IFightHintBarController, public IPausable {
public:
    void ShowHint(const Hint& hint) override;

    void Pause() override;
    void Unpause() override;
    void ResetBattle();

    void Fields(Engine::FieldReader& f) override;

private:
    void DisplayHintMenu(GameBarHint& icon);
    void RemoveGameBarHint(GameBarHint& icon);
    void HintMenuClosed();

    Engine::TemplateOf<GameBarHint> gameBarHintPrefab_;
    Engine::Ref<Engine::SceneObject> topRightBarParent_;
    std::vector<Engine::Ref<GameBarHint>> gameBarHints_;  // the oldest first
};

}  // namespace Qarn
