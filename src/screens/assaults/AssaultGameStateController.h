#pragma once

#include <cstdint>
#include <optional>

#include "framework/events/Slot.h"
#include "map/AssaultId.h"
#include "screens/MenuGameStateController.h"
#include "ui/purchases/Purchase.h"

namespace Qarn {

namespace GameConfigs {
struct LibAssault;
}

// The assault that runs now: its grades, each with the battles of today. When it ends, the player is told and leaves.
class AssaultGameStateController final : public MenuGameStateController {
public:
    void ShowMenu() override;

    // The buttons of the screen
    void ShowInfo();
    void ShowShop();

    void OnCreate() override;
    void Fields(Engine::FieldReader& f) override;

private:
    // What the grades show. They are made anew when it changes.
    struct Shown {
        std::int32_t eventGeneration = 0, dailyGeneration = 0;
        bool operator==(const Shown&) const = default;
    };

    bool IsRunning() const;
    bool Begin() const;
    // Whether the assault runs, and today's battles are open. Tells the player if not.
    bool CheckOpen();
    void Redraw();
    void PopulateItems();
    void RefreshLater();
    void DrawTime() const;
    void HandleAssaultStartButtonClick(AssaultGradeId id);
    // If there is little time left to use the reset, it asks first.
    void HandleResetAssaultGrade(AssaultGradeId id);
    std::optional<Purchase> OfferReset(AssaultGradeId id);

    const GameConfigs::LibAssault* assault_ = nullptr;
    std::optional<Shown> shown_;
    std::int32_t completeGrades_ = 0;  // as shown
    bool isOver_ = false;              // and the player knows it
    Brimwick::Events::Slot evtSlot_;
};

}  // namespace Qarn
