#pragma once

#include "engine/base/Event.h"
#include "engine/scene/Component.h"
#include "map/InvasionId.h"

namespace Qarn {

namespace GameConfigs {
struct LibInvasion;
struct LibInvasionGrade;
}  // namespace GameConfigs

// Component of screens/Invasion/Grade: a grade of an invasion, with what it brings, the affinity that it favours, and
// how far the player is. A tap on its prizes lists all that it brings.
class InvasionGradeItemView final : public Engine::Component {
public:
    // Who has begun a grade can go on, whatever their level is.
    static bool IsOpen(const GameConfigs::LibInvasion& invasion, const GameConfigs::LibInvasionGrade& grade);

    // `isNext` marks the one that the player should play next.
    void Init(const GameConfigs::LibInvasion& invasion, const GameConfigs::LibInvasionGrade& grade, bool isNext);

    // The player wants to go to the map of the grade.
    Engine::Event<const GameConfigs::LibInvasionGrade&> StartButtonClicked;

    void OnCreate() override;

private:
    void DrawPrizes() const;
    void DrawProgress(const GameConfigs::LibInvasion& invasion) const;
    void DrawAffinity(const GameConfigs::LibInvasion& invasion) const;

    InvasionId invasionId_ = InvasionId::Slime;
    const GameConfigs::LibInvasionGrade* grade_ = nullptr;
};

}  // namespace Qarn
