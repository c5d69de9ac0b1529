/*
 * Offers missions in slots, sends cards on them and settles how they end. What is stored lies in
 * the save's MissionsProgress; the state of a slot is worked out from it, the config and the clock
 * whenever it is asked for. Initialize starts a check that runs every second, corrects dates,
 * draws new missions once the refresh date has passed and reports changes of the badge. AssignSlot
 * turns an offered mission into a running one. CompleteSlot ends it when its time is over and
 * leaves the slot empty until the next refresh.
 */
#include "quests/MissionsManager.h"

#include <algorithm>
#include <tuple>
#include <utility>

#include "analytics/AnalyticsManager.h"
#include "cards/Card.h"
#include "cards/equipment/EquipmentType.h"
#include "cards/rewards/RewardsGiver.h"
#include "config/LibMissionsData.h"
#include "config/LibVIPData.h"
#include "config/LibraryManager.h"
#include "framework/Logging.h"
#include "network/AccountManager.h"
#include "quests/MissionCardFilling.h"
#include "quests/QuestConstants.h"
#include "quests/QuestEvents.h"
#include "save/PlayerSaveData.h"
#include "shell/Game.h"
#include "shell/GameManager.h"
#include "shell/GlobalNotifier.h"
#include "shell/timing/CoroutinesManager.h"
#include "shell/utils/RandomUtils.h"
#include "shop/VipManager.h"

namespace Qarn {

using Engine::DateTime, Engine::TimeSpan;
using GameConfigs::LibMission, GameConfigs::LibMissionSlot;

namespace {

MissionsProgress& Progress() { return PlayerSave().GetMissionsProgress(); }

DateTime NextSaturday() {
    constexpr int Saturday = 6, DaysOfWeek = 7;
    // Gives 1 to 7, never 0, so a refresh on a Saturday leads to the next one. Friday (5) gives 7
    // % 7 + 1 = 1, Saturday (6) gives 6 % 7 + 1 = 7, and Sunday (0) gives 12 % 7 + 1 = 6.
    const int days = (Saturday - Now().DayOfWeek() + DaysOfWeek - 1) % DaysOfWeek + 1;
    return Now().Date() + TimeSpan::FromDays(days);
}

void Log(const char* command, const char* event, const std::string& slotKey) {
    PlayerLogEntries::Add({.command = command, .target1 = slotKey});
    GameManager::Instance()->AnalyticsManager()->SendEvent(event, {{"SlotKey", slotKey}}, ProviderId::AnalyticsSdk);
}

}  // namespace

const GameConfigs::LibMissionsData& MissionsManager::Data() const { return game_.LibraryManager()->MissionsData(); }

void MissionsManager::Initialize() {
    // Starting from 0 makes the next check report any badge again, even if the count is the same
    // as before.
    currentMissionBadgeCount_ = 0;
    // Initialize may be called again. The check is registered the first time only, or it would run
    // several times a second.
    if (!std::exchange(isRunning_, true)) {
        game_.CoroutinesManager()->Register(CoroutineIntervalId::OneSecond,
                                            {this, &MissionsManager::CheckMissionsState});
    }
    CheckMissionsState();
}

void MissionsManager::CheckMissionsState() {
    if (!AccountManager::CanChangePlayerSave() || !AreMissionsEnabled()) return;
    // Has to come before the refresh is tested: a refresh date too far ahead would otherwise hold
    // back new missions until then.
    CorrectDates();
    // A save without a refresh date gets its missions at once.
    if (!Progress().RefreshDate() || Now() > *Progress().RefreshDate()) RefreshMissions();
    const std::int32_t count = GetBadgeCount();
    // Stores the new count and compares it with the old one in a single step, so the event is sent
    // just when the number changes.
    if (std::exchange(currentMissionBadgeCount_, count) == count) return;
    GlobalNotifier::Instance().TriggerAndReport(MissionsBadgeCountUpdated());
}

// --- Missions

// A date can come from a clock that was wrong. Nobody waits for longer than the rules say from now on.
void MissionsManager::CorrectDates() {
    for (const auto& [key, slot] : Data().MissionSlots()) {
        const MissionSlotProgress* progress = Progress().GetMissionSlotProgress(key);
        const LibMission* mission = FindMission(key);
        // If there is a mission, there is progress too, as FindMission needs it; that is why
        // `progress` isn't tested. A mission of 4 hours that would end in 10 hours is set to end
        // in 4.
        if (!mission || !progress->IsDeployed() || *progress->finishDate - Now() <= mission->duration) continue;
        MissionSlotProgress corrected = *progress;
        corrected.finishDate = Now() + mission->duration;
        Progress().SetMissionSlotProgress(key, std::move(corrected));
    }
    // An empty date compares as less than any other, so it stays empty here.
    if (Progress().RefreshDate() > NextSaturday()) Progress().SetRefreshDate(NextSaturday());
}

// Missions on which cards have been sent stay until the player has seen how they ended.
void MissionsManager::RefreshMissions() {
    for (const auto& [key, slot] : Data().MissionSlots()) {
        const MissionSlotProgress* progress = Progress().GetMissionSlotProgress(key);
        // A slot also gets a new mission if the config no longer has its old one, even with cards
        // on it, and those cards are free again. Locked slots are filled as well; GetSlotState
        // hides their missions until they open.
        if (!progress || !progress->IsDeployed() || !FindMission(key)) DrawMission(key, slot);
    }
    Progress().SetRefreshDate(NextSaturday());
    GlobalNotifier::Instance().TriggerAndReport(MissionsRefreshedEvent());
}

void MissionsManager::DrawMission(const std::string& slotKey, const LibMissionSlot& slot) {
    // A slot without missions to draw from keeps the progress it has.
    if (slot.missions.IsEmpty()) return;
    const auto drawn = RandomUtils::RandomNonNegativeInt(static_cast<std::int32_t>(slot.missions.Size()));
    MissionSlotProgress offered;
    // The drawn number must be below the number of missions, because this steps that many entries
    // from the first one. The new progress replaces the old one as a whole, including its cards
    // and finish date.
    offered.missionId = std::next(slot.missions.begin(), drawn)->first;
    Progress().SetMissionSlotProgress(slotKey, std::move(offered));
}

// Looks at config and progress but not at locks. GetMissionForSlot is the one to use for what the
// player may see.
const LibMission* MissionsManager::FindMission(const std::string& slotKey) const {
    const LibMissionSlot* slot = Data().GetMissionSlot(slotKey);
    const MissionSlotProgress* progress = Progress().GetMissionSlotProgress(slotKey);
    return slot && progress ? slot->GetMission(progress->missionId) : nullptr;
}

MissionState MissionsManager::GetSlotState(const std::string& slotKey) const {
    const LibMissionSlot* slot = Data().GetMissionSlot(slotKey);
    if (!slot) {
        Brimwick::Logging::LogErrorFormat(
            "Failed to return slot state for {0}, which config data for this key doesn't exist.", slotKey);
        return MissionState::Unavailable;
    }
    // The lock comes first, so a locked slot is unavailable even while a mission runs in it. A
    // mission found here also means that the progress read below exists.
    if (IsMissionSlotLocked(*slot) || !FindMission(slotKey)) return MissionState::Unavailable;
    const MissionSlotProgress& progress = *Progress().GetMissionSlotProgress(slotKey);
    // A mission is over from the very second of its finish date.
    if (progress.IsDeployed()) return Now() < *progress.finishDate ? MissionState::Active : MissionState::Over;
    return progress.seen ? MissionState::InactiveSeen : MissionState::InactiveUnseen;
}

const LibMission* MissionsManager::GetMissionForSlot(const std::string& slotKey) const {
    return GetSlotState(slotKey) == MissionState::Unavailable ? nullptr : FindMission(slotKey);
}

std::optional<DateTime> MissionsManager::GetFinishDate(const std::string& slotKey) const {
    const MissionSlotProgress* progress = Progress().GetMissionSlotProgress(slotKey);
    return progress ? progress->finishDate : std::nullopt;
}

std::optional<DateTime> MissionsManager::GetRefreshDate() const { return Progress().RefreshDate(); }

void MissionsManager::AssignSlot(const std::string& slotKey, CardIdents cards) {
    // The outcome is drawn when the cards leave and stored with them. CompleteSlot compares it
    // with the success rate later.
    AssignSlot(slotKey, std::move(cards), RandomUtils::RandomNonNegativeInt(Constants::Missions::MAX_OUTCOME));
}

void MissionsManager::AssignSlot(const std::string& slotKey, CardIdents cards, std::int32_t outcome) {
    const MissionState state = GetSlotState(slotKey);
    const bool isOffered = state == MissionState::InactiveUnseen || state == MissionState::InactiveSeen;
    if (!isOffered || cards.empty() || !AccountManager::CanChangePlayerSave()) return;
    const FuseEvolveCardSaveData& owned = SavedCards();
    const auto canGo = [&](const FuseEvolveCardIdent& card) {
        // The player must own the card, it mustn't be on another mission, and it may appear just
        // once in the list.
        return owned.ContainsCardIdent(card) && !IsOnMission(card) &&
               std::ranges::count(cards, card, &FuseEvolveCardIdentSaveLump::CardIdent) == 1;
    };
    // One card that can't go stops the whole assignment, and the save stays as it was.
    if (!std::ranges::all_of(cards, canGo, &FuseEvolveCardIdentSaveLump::CardIdent)) return;
    // Works on a copy, which keeps the id of the offered mission while cards, outcome and finish
    // date are filled in.
    MissionSlotProgress progress = *Progress().GetMissionSlotProgress(slotKey);
    progress.cards = std::move(cards);
    progress.outcome = outcome;
    progress.finishDate = Now() + FindMission(slotKey)->duration;
    Progress().SetMissionSlotProgress(slotKey, std::move(progress));
    Log("MissionStart", "MissionStarted", slotKey);
}

std::optional<MissionsManager::Conclusion> MissionsManager::CompleteSlot(const std::string& slotKey) {
    if (GetSlotState(slotKey) != MissionState::Over || !AccountManager::CanChangePlayerSave()) return std::nullopt;
    const GlobalNotifier::Hold hold;
    Conclusion conclusion;
    // Cards that were improved in the meantime have better chances.
    conclusion.successRate = CalculateSuccessRateForScore(slotKey, GetCumulativeScore(GetCardsOnMission(slotKey)));
    // With a rate of 66, an outcome of 65 succeeds and one of 66 fails.
    conclusion.isSuccess = Progress().GetMissionSlotProgress(slotKey)->outcome < conclusion.successRate;
    conclusion.rewards = FindMission(slotKey)->rewards;
    Progress().RemoveMissionSlotProgress(slotKey);  // until all slots get new missions
    // After a failure nothing is given, and the conclusion still lists the rewards of the mission.
    if (conclusion.isSuccess) conclusion.rewards = RewardsGiver::GiveRewards(conclusion.rewards);
    conclusion.isSuccess ? Log("MissionSucceeded", "MissionWon", slotKey)
                         : Log("MissionFailed", "MissionLost", slotKey);
    return conclusion;
}

// --- Cards

bool MissionsManager::CardSlotAcceptTest(const GameConfigs::LibMissionCardSlot& slot, const Card& card) {
    const CardGroup group = card.CardDescriptor().base.group;
    // Just equipment has a slot to compare. For other groups the equipment type isn't read at all.
    return slot.Accepts(group,
                        group == CardGroup::EQUIPMENT ? std::optional(card.GetEquipmentType()->slot) : std::nullopt);
}

// Only missions that the player can still end keep their cards. An update may have removed others.
bool MissionsManager::IsOnMission(const FuseEvolveCardIdent& card) const {
    return std::ranges::any_of(Data().MissionSlots(), [&](const auto& entry) {
        // A mission that is over still holds its cards until CompleteSlot removes its progress.
        const MissionSlotProgress* progress = Progress().GetMissionSlotProgress(entry.first);
        return progress && progress->IsDeployed() && FindMission(entry.first) &&
               std::ranges::count(progress->cards, card, &FuseEvolveCardIdentSaveLump::CardIdent) > 0;
    });
}

std::vector<const Card*> MissionsManager::GetAvailableCards() const {
    std::vector<std::pair<std::int32_t, const Card*>> cards;  // reading the scores once is faster
    for (const auto& [ident, lump] : SavedCards().GetAllLumps()) {
        if (!IsOnMission(ident)) cards.emplace_back(lump.GetCard().Score(), &lump.GetCard());
    }
    // Sorts by the highest score, then the lowest baseId, then the highest rarity; the minus signs
    // turn the order round. MissionCardFilling relies on the strongest card being first. The
    // pointers lead to the cards of the save's lumps, and the list doesn't own them.
    std::ranges::sort(cards, {}, [](const auto& entry) {
        const FuseEvolveCardIdent ident = entry.second->CardDescriptor().Ident();
        return std::tuple(-entry.first, ident.baseId, -static_cast<std::int32_t>(ident.rarity));
    });
    std::vector<const Card*> sorted;
    for (const auto& [score, card] : cards) sorted.push_back(card);
    return sorted;
}

std::vector<const Card*> MissionsManager::GetCardsOnMission(const std::string& slotKey) {
    std::vector<const Card*> cards;
    const MissionSlotProgress* progress = Progress().GetMissionSlotProgress(slotKey);
    if (!progress) return cards;
    for (const FuseEvolveCardIdentSaveLump& sent : progress->cards) {
        const auto* lump = SavedCards().GetLumpByCardId(sent.CardIdent());
        // A card that was sent but is no longer in the collection is left out, and so adds nothing
        // to the score.
        if (lump) cards.push_back(&lump->GetCard());
    }
    return cards;
}

std::int32_t MissionsManager::GetCumulativeScore(const std::vector<const Card*>& cards) {
    std::int32_t score = 0;
    for (const Card* card : cards) score += card->Score();
    return score;
}

std::int32_t MissionsManager::CalculateSuccessRateForScore(const std::string& slotKey, std::int32_t score) const {
    const LibMission* mission = GetMissionForSlot(slotKey);
    // Rounds down and stops at 100: of a score of 120, 80 gives 66, 119 gives 99 and 150 gives
    // 100. A mission without a positive score gives 0, which also avoids a division by zero.
    return mission && mission->score > 0 ? std::min(score * 100 / mission->score, 100) : 0;
}

std::int32_t MissionsManager::GetDifficultyNumberForSlot(const std::string& slotKey) const {
    const LibMission* mission = GetMissionForSlot(slotKey);
    if (!mission) return 0;
    std::vector<const Card*> cards = GetCardsOnMission(slotKey);
    // Before the start, the number tells what the player's strongest free cards would reach;
    // afterwards, what the cards sent reach. A higher number means an easier mission.
    if (!GetFinishDate(slotKey)) {
        const MissionCardFilling::Cards empty(mission->cardSlots.size());
        cards = MissionCardFilling::AutoFill(*mission, empty, GetAvailableCards());
        // AutoFill leaves null in slots that it can't fill or doesn't need, and GetCumulativeScore
        // reads every card without a test.
        std::erase(cards, nullptr);
    }
    return CalculateSuccessRateForScore(slotKey, GetCumulativeScore(cards));
}

const std::string& MissionsManager::GetDifficultyTitleForSlot(const std::string& slotKey) const {
    // Converted before dividing, so that 66 becomes 0.66. Whole numbers would give 0 for
    // everything below 100.
    return Data().LibMissionDifficultyTitles().GetTitle(static_cast<float>(GetDifficultyNumberForSlot(slotKey)) / 100);
}

// --- Slots

bool MissionsManager::IsMissionSlotLocked(const LibMissionSlot& slot) {
    // A slot can ask for an avatar level and for VIP slots. Missing either one locks it.
    return AvatarLevel() < slot.requiredAvatarLevel || VipManager::CurrentVip().missionSlots < slot.requiredVipSlots;
}

std::vector<std::string> MissionsManager::GetAvailableMissionSlotKeys() const {
    std::vector<std::string> keys;
    for (const auto& [key, slot] : Data().MissionSlots()) {
        if (!IsMissionSlotLocked(slot)) keys.push_back(key);
    }
    return keys;
}

bool MissionsManager::IsVipSlot(const std::string& slotKey) const {
    const LibMissionSlot* slot = Data().GetMissionSlot(slotKey);
    return slot && slot->requiredVipSlots > 0;
}

// Counts slots for the given level, which needn't be the player's own. Slots that need VIP are
// left out.
std::int32_t MissionsManager::GetNumberOfMissionAtAvatarLevel(std::int32_t avatarLevel) const {
    return static_cast<std::int32_t>(std::ranges::count_if(Data().MissionSlots(), [&](const auto& entry) {
        return entry.second.requiredAvatarLevel <= avatarLevel && entry.second.requiredVipSlots == 0;
    }));
}

// The count can rise without the player doing anything, as a running mission becomes over with
// time. CheckMissionsState therefore asks for it again and again.
std::int32_t MissionsManager::GetBadgeCount() const {
    const auto waits = [this](const std::string& key) {
        const MissionState state = GetSlotState(key);
        return state == MissionState::InactiveUnseen || state == MissionState::Over;
    };
    return static_cast<std::int32_t>(std::ranges::count_if(GetAvailableMissionSlotKeys(), waits));
}

}  // namespace Qarn
