#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "cards/FuseEvolveCardIdentSaveLump.h"
#include "data/json/JsonRecord.h"
#include "engine/base/DateTime.h"
#include "engine/base/OrderedMap.h"
#include "save/ModifiedHook.h"

namespace Qarn {

// A mission that the player can send cards on, or has sent them on.
struct MissionSlotProgress final : JsonRecord {
    using Cards = std::vector<FuseEvolveCardIdentSaveLump>;

    std::string missionId;
    Cards cards;                                 // which are on their way
    std::optional<Engine::DateTime> finishDate;  // when they are back
    std::int32_t outcome = 0;  // drawn when they leave, from 0 to 99: they fail if their chance isn't higher
    bool seen = false;         // whether the player has seen the offer. Reaches the server with the next other change

    // Whether cards have been sent.
    bool IsDeployed() const { return outcome >= 0 && finishDate; }

private:
    void Fields(JsonFields& f) override;
};

// The player's missions, and when new ones come.
class MissionsProgress final : public JsonRecord {
public:
    explicit MissionsProgress(ModifiedHook modified) : modified_(std::move(modified)) {}

    // Returns null if the slot has no mission. To change what reaches the server, set the record anew.
    const MissionSlotProgress* GetMissionSlotProgress(std::string_view slotKey) const { return slots_.Find(slotKey); }
    MissionSlotProgress* GetMissionSlotProgress(std::string_view slotKey) { return slots_.Find(slotKey); }
    void SetMissionSlotProgress(const std::string& slotKey, MissionSlotProgress progress);
    void RemoveMissionSlotProgress(const std::string& slotKey);

    // No value before the first missions have come.
    std::optional<Engine::DateTime> RefreshDate() const { return refreshDate_; }
    void SetRefreshDate(Engine::DateTime date);

private:
    void Fields(JsonFields& f) override;

    ModifiedHook modified_;
    Engine::OrderedMap<std::string, MissionSlotProgress> slots_;
    std::optional<Engine::DateTime> refreshDate_;
};

}  // namespace Qarn
