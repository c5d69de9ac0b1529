#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "cards/CardGroup.h"
#include "cards/EquipmentSlot.h"
#include "cards/rewards/RewardItem.h"
#include "data/json/JsonRecord.h"
#include "engine/base/OrderedMap.h"
#include "engine/base/TimeSpan.h"

namespace Qarn::GameConfigs {

// A slot for a card that is sent on a mission.
struct LibMissionCardSlot final : JsonRecord {
    CardGroup cardGroup = CardGroup::TOWER;
    std::optional<EquipmentSlot> equipmentSlot;  // if unset, any equipment fits

    bool Accepts(CardGroup group, std::optional<EquipmentSlot> slot) const;

private:
    void Fields(JsonFields& f) override;
};

struct LibMission final : JsonRecord {
    std::int32_t score = 0;  // cards with this score together are sure to succeed
    Engine::TimeSpan duration;
    Engine::TimeSpan expiration;  // unused: a mission is offered until the next week
    std::vector<LibMissionCardSlot> cardSlots;
    RewardItemList rewards;

private:
    void Fields(JsonFields& f) override;
};

// Offers one of its missions each week.
struct LibMissionSlot final : JsonRecord {
    std::int32_t requiredAvatarLevel = 0;
    std::int32_t requiredVipSlots = 0;
    Engine::OrderedMap<std::string, LibMission> missions;

    // Returns null if there is no such mission.
    const LibMission* GetMission(std::string_view id) const { return missions.Find(id); }

private:
    void Fields(JsonFields& f) override;
};

struct LibMissionDifficultyTitle final : JsonRecord {
    float winChance = 0;
    std::string titleKey;

private:
    void Fields(JsonFields& f) override;
};

// What a mission is called, by the chance that the chosen cards succeed.
class LibMissionDifficultyTitles final : public JsonRecord {
public:
    const std::vector<LibMissionDifficultyTitle>& MissionDifficultyTitles() const { return titles_; }
    const std::string& MissionDifficultyDefaultTitle() const { return defaultTitle_; }
    // The title of the highest chance that is reached, or the default.
    const std::string& GetTitle(float winChance) const;

private:
    void Fields(JsonFields& f) override;

    std::vector<LibMissionDifficultyTitle> titles_;  // the highest chance is first
    std::string defaultTitle_;
};

// Missions, on which players send cards that they don't need for a while.
class LibMissionsData final : public JsonRecord {
public:
    const Engine::OrderedMap<std::string, LibMissionSlot>& MissionSlots() const { return slots_; }
    // Returns null if there is no such slot.
    const LibMissionSlot* GetMissionSlot(std::string_view key) const { return slots_.Find(key); }
    const GameConfigs::LibMissionDifficultyTitles& LibMissionDifficultyTitles() const { return titles_; }
    // The lowest level that a slot requires, or -1 if there are no slots.
    std::int32_t AvatarLevelToUnlockMissions() const;

private:
    void Fields(JsonFields& f) override;

    Engine::OrderedMap<std::string, LibMissionSlot> slots_;
    GameConfigs::LibMissionDifficultyTitles titles_;
};

}  // namespace Qarn::GameConfigs
