#pragma once

#include <string_view>

#include "animation/Animatable.h"

namespace Qarn {

class FightController;
struct SpellPreview;

// The figure of something that a spell puts on the field, such as a trap.
class SpellFigure final : public Engine::Component {
public:
    // Creates the figure of a preview at a position. Layer 0 is that of units, and -1 is below them.
    static SpellFigure& Spawn(FightController& fight, const SpellPreview& look, const Engine::Vec2& position,
                              std::int32_t layer = 0);

    void MoveTo(const Engine::Vec2& position, std::int32_t layer);
    // Plays an animation once, and then the other one forever. Either can be empty for none.
    void Play(std::string_view once, std::string_view forever);
    // Plays an animation once, unless its name is empty, and then removes the object.
    void PlayAndRemove(std::string_view last);

    Qarn::Animatable& Animatable() { return animatable_; }

private:
    Qarn::Animatable animatable_;
};

}  // namespace Qarn
