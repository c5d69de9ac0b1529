#pragma once

#include <cstdint>

#include "screens/MenuGameStateController.h"

namespace Qarn {

namespace GameConfigs {
struct LibInvasion;
struct LibInvasionGrade;
}  // namespace GameConfigs

// The invasion that runs: its grades, each with a map of its own, and how long it lasts.
class InvasionGameStateController final : public MenuGameStateController {
public:
    // Leaves again if the invasion is over, because the way back from a battle leads through here.
    void ShowMenu() override;

    void OnCreate() override;

private:
    void MarkAsSeen() const;
    bool IsOver() const;
    void PopulateItems();
    // Counts down, and tells the end once.
    void DrawTime();
    void TellEnd();
    void HandleStart(const GameConfigs::LibInvasionGrade& grade);

    const GameConfigs::LibInvasion* invasion_ = nullptr;
    std::int32_t generation_ = 0;
    bool hasToldEnd_ = false;
};

}  // namespace Qarn
