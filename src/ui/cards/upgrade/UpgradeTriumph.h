#pragma once

#include <optional>

#include "cards/Card.h"
#include "engine/base/Event.h"
#include "engine/scene/Component.h"
#include "engine/tween/Tween.h"

namespace Qarn {

// Component of ui/UpgradeTriumph, which celebrates the upgrade of a card: it rises into the light, and its score counts
// up. A new rank takes longer, and shows what the tower has become. It covers the popup, so that nothing else can be
// tapped meanwhile; a tap ends it.
class UpgradeTriumph final : public Engine::Component {
public:
    Engine::Event<> Finished;

    void Play(const Card& before, const Card& after);

    // Called by the animation
    void CountUp();
    void Finish();

    void OnCreate() override;
    void OnUpdate(float dt) override { time_ += dt; }
    void OnDisable() override { counting_.Kill(); }
    void Fields(Engine::FieldReader& f) override;

private:
    // Returns whether the card has a figure.
    bool Show(const Card& card) const;

    std::optional<Card> before_, after_;
    float time_ = 0;  // since the beginning
    Engine::Tween counting_;
};

}  // namespace Qarn
