#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>

#include "clans/ClanEnums.h"
#include "clans/ClanQuests.h"
#include "clans/ClanQuestsSetupData.h"
#include "engine/async/Promise.h"
#include "engine/async/Routine.h"
#include "engine/base/DateTime.h"
#include "engine/base/Event.h"
#include "engine/base/OrderedMap.h"
#include "engine/base/Ref.h"

namespace Qarn {

class ClanSummary;
class GameManager;

// What the clan server says to the player's progress.
struct ClanQuestsAnswer {
    ClanResult result = ClanResult::Undefined;
    ClanQuestsBoard board;  // what has counted
};

// The clan's quests: which board the clan plays, and the player's way through seasons and stages.
//
// A player stays on the board on which they have fought, to claim its rewards, until they go on to the clan's next
// stage or season. So there can be two boards: that of ActiveHeader is the clan's, that of CurrentClanQuests the
// player's. Who leaves the clan, or is removed, finds the rewards in the inbox.
class ClanQuestsManager final : public Engine::WeakTarget {
public:
    explicit ClanQuestsManager(GameManager& game) : game_(game) {}
    ~ClanQuestsManager();

    // Loads the setup file. Nothing else works before.
    Engine::Promise<> Init();
    const ClanQuestsSetupData& SetupData() const { return setupData_; }

    // The board that the clan plays now. Without a clan, only the season is known. Null before the first answer.
    const ClanQuestsHeader* ActiveHeader() const { return activeHeader_ ? &*activeHeader_ : nullptr; }
    // Raised for the first ActiveHeader, and when another season or stage has begun.
    Engine::Event<> ActiveHeaderChanged;
    // The player's board as the server has sent it, or null. Who needs it for longer keeps the pointer.
    const std::shared_ptr<const ClanQuests>& CurrentClanQuests() const { return currentClanQuests_; }
    // Raised when there is a new CurrentClanQuests, or none any more.
    Engine::Event<> ClanQuestsForceUpdateBoard;

    // The board on which the player has fought. Its season is 0 for none, and its stage is 0 until the player has
    // joined one.
    static ClanQuestsAddress GetSaveDataClanQuestsAddress();
    // Whether the clan plays another board than the one on which the player has fought.
    static bool HasMovedOn(const ClanQuestsAddress& saved, const ClanQuestsAddress& active);
    bool IsPlayerInWaitingPeriod() const;

    // Registers the player for the current board, so that others see who takes part.
    Engine::Promise<ClanResult> ParticipateInClanQuests();
    // Marks that the player fights on the board of this stage.
    static void JoinStage(std::int64_t stage);
    // The player leaves the finished stage, with its rewards.
    void TransitionToNewStage();
    // The same for a season, whose credits become gold. Does nothing if the player has come to the new one already.
    void TransitionToNewSeasonYes(const ClanQuestsAddress& address);
    static std::int32_t ConvertClanQuestsCreditToGold(std::int32_t credits);

    // Adds what a battle has done to the board for which it was fought, also if the player has left that clan
    // meanwhile. The save keeps it until the server has it, even if the game ends. Then the promise resolves.
    Engine::Promise<ClanQuestsAnswer> ClanQuestsTransmitIncrement(const ClanQuests& quests,
                                                                  const ClanQuestsBoard& increment);

    // --- The clan's clock. The arenas change with each shift of half an hour. Times are in nanoseconds.
    // The number of the shift, from 0 when the stage began.
    std::int32_t CurrentShift() const;
    // Until the shift begins, and so much longer. 0 if that is over.
    std::int64_t ShiftRemainingTime(std::int32_t shift, std::int64_t additionalNanoStamp = 0) const;
    static std::int64_t GetClanNanostampFrom(Engine::DateTime time);
    // The seconds until a time on this clock. Negative if it is over.
    static std::int64_t GetClanDateFromTime(std::int64_t clanNanoStamp);

    // Finds out which board the player should see, and fetches it if it is new. Happens with each summary of the clan.
    void TryPollClanQuests();
    // Forgets the boards. To be called before a login.
    void Reset();

private:
    void PollClanQuests(const ClanSummary& summary);
    void PollClanQuestsApi(const ClanQuestsAddress& address, std::int64_t version);
    void SetClanQuestsSetupAsHeader();
    // Gets the rewards of the last clan's board for a player who has no clan any more.
    void LeaveLastBoard();
    void SetActiveHeader(const ClanQuestsHeader& header);
    void SetCurrentClanQuests(std::shared_ptr<const ClanQuests> quests);
    static void ActivateSeason(const ClanQuestsAddress& address);
    void StartSending();
    Engine::Routine SendProgress();

    GameManager& game_;
    ClanQuestsSetupData setupData_;
    std::string clan_;  // whose boards these are
    std::optional<ClanQuestsHeader> activeHeader_;
    std::shared_ptr<const ClanQuests> currentClanQuests_;
    std::int64_t version_ = 0;  // of the current board
    ClanQuestsAddress wanted_;  // which the server was asked for last
    Engine::Ref<Engine::RoutineRun> sending_;
    Engine::OrderedMap<std::string, Engine::Promise<ClanQuestsAnswer>> waiting_;  // by battle
};

}  // namespace Qarn
