#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/tween/Tween.h"
#include "framework/events/Slot.h"
#include "quests/MissionCardFilling.h"
#include "ui/popups/CustomClosablePopup.h"

namespace Qarn {

class DeckManipulator;
class MissionCardSlot;
class MissionsManager;
enum class MissionState;
namespace GameConfigs {
struct LibMission;
}

// One mission. The player chooses the cards for it, sees when they are back, and what they bring.
class MissionsPopup final : public CustomClosablePopup {
public:
    void Init(const std::string& slotKey);

    void OnCreate() override;
    void OnUpdate(float dt) override;
    void Fields(Engine::FieldReader& f) override;

private:
    void Draw();
    void DrawOffer() const;
    void DrawDeployment() const;
    void DrawTime() const;
    void UpdateSuccessRate() const;
    void ShowInsertableSlots(const Card* card) const;

    // In the order of the mission's card slots; null for an empty one.
    MissionCardFilling::Cards CardsInSlots() const;
    void Fill(const MissionCardFilling::Cards& cards) const;
    void AutoFill() const;
    void SmartFill() const;

    void Deploy();
    void StartConclusion();
    void Conclude();

    const GameConfigs::LibMission* mission_ = nullptr;
    std::string slotKey_;
    std::optional<MissionState> drawnState_;
    Engine::Ref<DeckManipulator> deckManipulator_;
    std::vector<MissionCardSlot*> cardSlots_;
    Engine::Tween conclusion_;
    Brimwick::Events::Slot evtSlot_;
};

MissionsPopup& OpenMissionsPopup(const std::string& slotKey);

}  // namespace Qarn
