#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "cards/rewards/RewardItem.h"
#include "engine/base/Ref.h"
#include "save/progress/MissionsProgress.h"

namespace Qarn {

class Card;
class GameManager;
namespace GameConfigs {
class LibMissionsData;
struct LibMission;
struct LibMissionCardSlot;
struct LibMissionSlot;
}  // namespace GameConfigs

enum class MissionState {
    Unavailable,     // the slot is locked, or has no mission until the next week
    InactiveUnseen,  // there is a mission that the player hasn't seen yet
    InactiveSeen,
    Active,  // cards are on their way
    Over,    // they are back, and the player can see what they bring
};

// Missions, on which players send cards for some hours. The stronger the cards, the likelier they succeed. Each slot
// offers one mission a week, which changes on Saturday. What the slots have is in the save.
class MissionsManager final : public Engine::WeakTarget {
public:
    using CardIdents = MissionSlotProgress::Cards;

    explicit MissionsManager(GameManager& game) : game_(game) {}

    // Called with each save that has been loaded.
    void Initialize();
    // Is called each second: brings new missions when they are due, and the badge up to date.
    void CheckMissionsState();

    MissionState GetSlotState(const std::string& slotKey) const;
    // Returns null if the slot is unavailable.
    const GameConfigs::LibMission* GetMissionForSlot(const std::string& slotKey) const;
    // When the cards are back. No value if there are none on their way.
    std::optional<Engine::DateTime> GetFinishDate(const std::string& slotKey) const;
    std::optional<Engine::DateTime> GetRefreshDate() const;

    static bool CardSlotAcceptTest(const GameConfigs::LibMissionCardSlot& slot, const Card& card);
    // Returns the player's cards that can be sent, the strongest first.
    std::vector<const Card*> GetAvailableCards() const;
    // Returns the cards that are on this mission, without those that the player has lost.
    static std::vector<const Card*> GetCardsOnMission(const std::string& slotKey);

    static std::int32_t GetCumulativeScore(const std::vector<const Card*>& cards);
    // Returns the chance of cards with this score, in percent.
    std::int32_t CalculateSuccessRateForScore(const std::string& slotKey, std::int32_t score) const;
    // Returns the chance of the cards that were sent, or else of the best that the player could send, in percent.
    std::int32_t GetDifficultyNumberForSlot(const std::string& slotKey) const;
    // Returns the key of a word for this chance, such as "Easy".
    const std::string& GetDifficultyTitleForSlot(const std::string& slotKey) const;

    // Sends cards on the slot's mission. Does nothing if it isn't offered any more, or if a card isn't available.
    // Without an outcome, chance decides whether they will succeed.
    void AssignSlot(const std::string& slotKey, CardIdents cards);
    void AssignSlot(const std::string& slotKey, CardIdents cards, std::int32_t outcome);

    struct Conclusion {
        std::int32_t successRate = 0;
        bool isSuccess = false;
        RewardItemList rewards;  // what the player got, or would have got
    };
    // Ends a mission whose cards are back, and gives the rewards if they have succeeded. No value if they aren't back.
    std::optional<Conclusion> CompleteSlot(const std::string& slotKey);

    // Whether any slot is open.
    bool AreMissionsEnabled() const { return !GetAvailableMissionSlotKeys().empty(); }
    static bool IsMissionSlotLocked(const GameConfigs::LibMissionSlot& slot);
    std::vector<std::string> GetAvailableMissionSlotKeys() const;
    bool IsVipSlot(const std::string& slotKey) const;
    // Returns the number of slots that are open at this level without VIP.
    std::int32_t GetNumberOfMissionAtAvatarLevel(std::int32_t avatarLevel) const;
    // Returns the number of missions that are new or over.
    std::int32_t GetBadgeCount() const;

private:
    const GameConfigs::LibMissionsData& Data() const;
    const GameConfigs::LibMission* FindMission(const std::string& slotKey) const;
    // Whether the card is on a mission, or back from one whose end the player hasn't seen yet.
    bool IsOnMission(const FuseEvolveCardIdent& card) const;
    void RefreshMissions();
    void DrawMission(const std::string& slotKey, const GameConfigs::LibMissionSlot& slot);
    void CorrectDates();

    GameManager& game_;
    bool isRunning_ = false;
    std::int32_t currentMissionBadgeCount_ = 0;
};

}  // namespace Qarn
