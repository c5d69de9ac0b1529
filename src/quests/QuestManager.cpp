/*
 * Runs the player's quests from slot to reward. While the update loop is registered, each tick
 * fills open slots whose wait is over. Report passes the player's deeds to the slot quests and the
 * milestone quests, and a slot quest that this completes is announced. Claiming or abandoning
 * consumes the quest with the slot's delay, and a paid skip spawns the next one at once. All
 * progress is in the player's save, so the manager itself only remembers whether its loop runs.
 * Call GetSkipCost before SkipQuest, which checks nothing itself.
 */
#include "quests/QuestManager.h"

#include <algorithm>

#include "analytics/AnalyticsManager.h"
#include "cards/rewards/RewardsGiver.h"
#include "config/LibQuestsData.h"
#include "config/LibVIPData.h"
#include "config/LibraryManager.h"
#include "framework/Logging.h"
#include "network/AccountManager.h"
#include "quests/QuestConstants.h"
#include "quests/QuestEvents.h"
#include "save/PlayerSaveData.h"
#include "shell/Game.h"
#include "shell/GameManager.h"
#include "shell/GlobalNotifier.h"
#include "shell/timing/CoroutinesManager.h"
#include "shop/VipManager.h"

namespace Qarn {

using GameConfigs::LibQuestSlot, GameConfigs::LibVIP;

namespace {

// How often each slot can be skipped in a day.
constexpr std::pair<std::string_view, std::int32_t LibVIP::*> Allowances[] = {
    {Constants::QuestSlotKeys::BEGINNER, &LibVIP::beginnerQuestRefreshCount},
    {Constants::QuestSlotKeys::EASY, &LibVIP::easyQuestRefreshCount},
    {Constants::QuestSlotKeys::MEDIUM, &LibVIP::mediumQuestRefreshCount},
    {Constants::QuestSlotKeys::HARD, &LibVIP::hardQuestRefreshCount},
    {Constants::QuestSlotKeys::EXPERT, &LibVIP::expertQuestRefreshCount},
    {Constants::QuestSlotKeys::NIGHTMARE, &LibVIP::nightmareQuestRefreshCount},
    {Constants::QuestSlotKeys::VIP, &LibVIP::vipQuestRefreshCount},
};

// Returns null for an unknown slot.
std::int32_t LibVIP::* AllowanceOf(std::string_view slotKey) {
    for (const auto& [key, allowance] : Allowances) {
        if (key == slotKey) return allowance;
    }
    return nullptr;
}

// SkipQuest raises the daily count under this key and GetDailyResetCountByQuestSlotKey reads it,
// so both must build it here. The slot "x" gives "quest_refresh_x".
std::string DailyQuotaKeyOf(std::string_view slotKey) { return "quest_refresh_" + std::string(slotKey); }

// Called once for a quest, at the report that completes it, because Report passes over quests that
// are already completed.
void Announce(const std::string& slotKey, Quest& quest) {
    PlayerSave().SetDirty();  // the player sees a banner
    GameManager::Instance()->AnalyticsManager()->SendEvent(
        "QuestCompleted", {{"SlotKey", slotKey}, {"TemplateType", std::string(quest.Id())}}, ProviderId::AnalyticsSdk);
    PlayerLogEntries::Add({.command = "QuestCompleted", .target1 = quest.LogName()});
    GlobalNotifier::Instance().TriggerAndReport(QuestCompletedEvent(quest));
    GlobalNotifier::Instance().TriggerAndReport(QuestCountChangedEvent());
}

}  // namespace

const GameConfigs::LibQuestsData& QuestManager::Data() const { return game_.LibraryManager()->QuestsData(); }

void QuestManager::Initialize() {
    QuestsProgress& quests = PlayerSave().GetQuestsProgress();
    quests.AddMissingMilestones();
    if (quests.NewMilestoneAdded()) quests.UpdateMilestoneProgress();
    RunUpdateLoop(true);
}

void QuestManager::RunUpdateLoop(bool start) {
    // Makes repeated calls harmless: Initialize runs for each loaded save, and the callback must
    // not be registered twice.
    if (start == isRunning_) return;
    isRunning_ = start;
    const CoroutinesManager::Callback update{this, &QuestManager::Update};
    start ? game_.CoroutinesManager()->Register(CoroutineIntervalId::OneSecond, update)
          : game_.CoroutinesManager()->Unregister(CoroutineIntervalId::OneSecond, update);
}

void QuestManager::Update() {
    if (!AccountManager::CanChangePlayerSave()) return;
    const Engine::DateTime now = Now();
    for (const auto& [key, slot] : Data().QuestSlotsDictionary()) {
        // A locked slot is passed over before its progress is fetched, so Update creates no
        // progress entry for it.
        if (IsQuestSlotLocked(slot)) continue;
        QuestSlotProgress& progress = PlayerSave().GetQuestsProgress().GetOrCreateQuestSlotProgress(key);
        progress.LimitWait(slot.delay);
        // With a date, the slot is due from that very second on: a wait until 12:00:00 ends at
        // 12:00:00. Without a date, it is due only if it has no quest.
        const bool isDue = progress.Date() ? *progress.Date() <= now : !progress.Quest();
        if (isDue && progress.SpawnQuest(slot)) GlobalNotifier::Instance().TriggerAndReport(QuestCountChangedEvent());
    }
}

void QuestManager::Report(const QuestReport& report) {
    if (!GameManager::PlayerSave()) return Brimwick::Logging::LogError("Reporting quest too soon!");
    QuestsProgress& quests = PlayerSave().GetQuestsProgress();
    for (auto& [key, slot] : quests.SlotsProgress()) {
        Quest* quest = slot.Quest();
        // Completed quests stay in their slots until they are claimed, but they count no further.
        if (!quest || quest->IsCompleted()) continue;
        quest->Report(report);
        if (quest->IsCompleted()) Announce(key, *quest);
    }
    // Milestone quests count the same reports, but their completion isn't announced here.
    for (auto& [eventName, milestone] : quests.MilestonesProgress()) {
        if (milestone.Quest() && !milestone.IsReported()) milestone.Quest()->Report(report);
    }
}

bool QuestManager::IsQuestSlotLocked(const LibQuestSlot& slot) const {
    // The VIP check holds for every slot, the level check only if the difficulty is known. With
    // one VIP slot, a slot that requires two stays locked at any avatar level.
    const GameConfigs::LibQuestDifficultyInfo* difficulty = Data().GetQuestDifficultyInfo(slot.difficulty);
    return (difficulty && AvatarLevel() < difficulty->requiredAvatarLevel) ||
           VipManager::CurrentVip().questSlots < slot.requiredVipSlots;
}

bool QuestManager::AreQuestsEnabled() const {
    return std::ranges::any_of(Data().QuestSlotsDictionary(),
                               [this](const auto& entry) { return !IsQuestSlotLocked(entry.second); });
}

std::int32_t QuestManager::GetBadgeCount() const {
    return static_cast<std::int32_t>(std::ranges::count_if(Data().QuestSlotsDictionary(), [this](const auto& entry) {
        // The progress is null for a slot that has none yet. A quest that is both unseen and
        // completed counts once, and one in a locked slot doesn't count.
        const QuestSlotProgress* progress = PlayerSave().GetQuestsProgress().GetQuestSlotProgress(entry.first);
        return progress && progress->Quest() && !IsQuestSlotLocked(entry.second) &&
               (progress->unseen || progress->Quest()->IsCompleted());
    }));
}

std::vector<std::string> QuestManager::GetIncompleteMilestoneQuests() const {
    std::vector<std::string> names;
    for (const auto& [eventName, milestone] : PlayerSave().GetQuestsProgress().MilestonesProgress()) {
        if (milestone.Quest() && !milestone.Quest()->IsCompleted()) names.push_back(eventName);
    }
    return names;
}

QuestSlotProgress* QuestManager::FindSlotWithQuest(const std::string& slotKey) const {
    // Since the key is checked against the configuration here, ClaimQuest and AbandonQuest can
    // dereference GetQuestSlotByKey without a test of their own.
    if (!AccountManager::CanChangePlayerSave() || !Data().GetQuestSlotByKey(slotKey)) return nullptr;
    QuestSlotProgress* progress = PlayerSave().GetQuestsProgress().GetQuestSlotProgress(slotKey);
    return progress && progress->Quest() ? progress : nullptr;
}

RewardItemList QuestManager::ClaimQuest(const std::string& slotKey) {
    QuestSlotProgress* progress = FindSlotWithQuest(slotKey);
    if (!progress || !progress->Quest()->IsCompleted()) return {};
    // Lives until the method returns, so it spans the end of the quest, the rewards and the event.
    const GlobalNotifier::Hold hold;
    // The entry needs the quest's name, so it is written before the quest is consumed.
    PlayerLogEntries::Add({.command = "QuestClaim", .target1 = progress->Quest()->LogName()});
    const LibQuestSlot& slot = *Data().GetQuestSlotByKey(slotKey);
    progress->ConsumeQuest(slot.delay);
    RewardItemList given = RewardsGiver::GiveRewards({slot.reward});
    GlobalNotifier::Instance().TriggerAndReport(QuestCountChangedEvent());
    return given;
}

bool QuestManager::AbandonQuest(const std::string& slotKey) {
    QuestSlotProgress* progress = FindSlotWithQuest(slotKey);
    // A completed quest is refused, so that its reward can't be lost by abandoning it.
    if (!progress || progress->Quest()->IsCompleted()) return false;
    PlayerLogEntries::Add({.command = "QuestAbandon", .target1 = progress->Quest()->LogName()});
    progress->ConsumeQuest(Data().GetQuestSlotByKey(slotKey)->delay);
    GlobalNotifier::Instance().TriggerAndReport(QuestCountChangedEvent());
    return true;
}

std::optional<std::int32_t> QuestManager::GetSkipCost(const std::string& slotKey) const {
    const LibQuestSlot* slot = Data().GetQuestSlotByKey(slotKey);
    const QuestSlotProgress* progress = PlayerSave().GetQuestsProgress().GetQuestSlotProgress(slotKey);
    const std::int32_t skipped = GetDailyResetCountByQuestSlotKey(slotKey);
    // Without a date this is false, because an empty optional is less than any value.
    const bool waits = progress && progress->Date() > Now();
    // The order matters: slot is tested before it is dereferenced, and the trial quest is made
    // last, only if all else allows a skip. Its result is just tested for null, so that no gems
    // are asked for when the slot can't get a quest.
    const bool canSkip = slot && waits && !IsQuestSlotLocked(*slot) &&
                         skipped < GetDailyResetQuotaByQuestSlotKey(slotKey) && slot->CreateQuestAvoid({});
    // The price grows by the base cost with each skip of the day: at 10 gems, after two skips, the
    // third costs 10 * (2 + 1) = 30.
    return canSkip ? std::optional(slot->refreshGemsCost * (skipped + 1)) : std::nullopt;
}

void QuestManager::SkipQuest(const std::string& slotKey) {
    PlayerLogEntries::Add({.command = "QuestSkip"});
    // Raising today's count makes the next skip dearer and uses up the quota. The key must be that
    // of a configured slot, as it is dereferenced below.
    PlayerSave().GetQuotaSaveData().IncreaseQuestRefreshDailyCount(DailyQuotaKeyOf(slotKey), Today());
    PlayerSave().GetQuestsProgress().GetOrCreateQuestSlotProgress(slotKey).SpawnQuest(
        *Data().GetQuestSlotByKey(slotKey));
    GlobalNotifier::Instance().TriggerAndReport(QuestCountChangedEvent());
}

std::int32_t QuestManager::GetDailyResetCountByQuestSlotKey(std::string_view slotKey) {
    return PlayerSave().GetQuotaSaveData().GetQuestRefreshDailyCount(DailyQuotaKeyOf(slotKey), Today());
}

std::int32_t QuestManager::GetDailyResetQuotaByQuestSlotKey(std::string_view slotKey) {
    const auto allowance = AllowanceOf(slotKey);
    // With 0 for an unknown slot, GetSkipCost offers no skip, since a count of 0 isn't below a
    // quota of 0.
    return allowance ? VipManager::CurrentVip().*allowance : 0;
}

std::int32_t QuestManager::GetVipResetLevelByQuestSlotKey(std::string_view slotKey, std::int32_t refreshCount) {
    const auto allowance = AllowanceOf(slotKey);
    // Passes on which allowance is meant rather than its value, so that it can be read for other
    // VIP levels than the current one.
    return allowance ? VipManager::LevelWith(allowance, refreshCount) : 0;
}

}  // namespace Qarn
