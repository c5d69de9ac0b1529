/*
 * Listens to a battle's events and turns them into log entries, payments, quest reports and
 * statistics. Loading or restarting begins a new count for the clan, and the start of the battle
 * takes the entry cost and notes the level as running. After that the battle ends either through
 * KeepResult, which hands out what it brought, or through BreakOff, which only counts it as
 * fought. Both remove the note, so one that is still there at a later start of the game means that
 * the battle was interrupted.
 */
#include "battle/states/BattleRecord.h"

#include <algorithm>
#include <utility>

#include "battle/ClanQuestsBattleLocation.h"
#include "battle/hub/BattleTimer.h"
#include "battle/hub/FightController.h"
#include "battle/states/BattleAnalyticsUtil.h"
#include "battle/units/UnitModel.h"
#include "combat/BattleEvents.h"
#include "combat/units/UnitType.h"
#include "engine/base/Errors.h"
#include "engine/base/Numbers.h"
#include "engine/files/Settings.h"
#include "quests/QuestManager.h"
#include "save/PlayerSaveData.h"
#include "shell/Game.h"
#include "shell/GlobalNotifier.h"
#include "ui/messages/TextMessagePopup.h"
#include "ui/purchases/NotEnoughEnergyPopup.h"

namespace Qarn {

// The title of the level whose battle has begun and not ended yet.
static constexpr const char* RUNNING_LEVEL_KEY = "Qarn.BattleRecord.RunningLevel";

// Null for a battle at any other kind of location, which is how the callers tell whether it is
// about the clan's quests.
static const ClanQuestsBattleLocation* ClanArenaOf(const FightController& fight) {
    return dynamic_cast<const ClanQuestsBattleLocation*>(&fight.BattleLocation());
}

BattleRecord::BattleRecord(FightController& fight) : fight_(fight), evtSlot_(GlobalNotifier::Instance()) {
    // A restart is treated like a load: it gets its own log entry and a new clan reporter, so
    // nothing from the attempt before is carried over.
    for (const auto& begun : {BattleLoadEvent::Name, BattleRestartEvent::Name}) {
        evtSlot_.SubscribeOn(begun, {this, [this](const auto&) {
                                         AddLogEntry("BattleEnter");
                                         CountForClan();
                                     }});
    }
    evtSlot_.SubscribeOn(BattleStartEvent::Name, {this, &BattleRecord::HandleBattleStarted});
    evtSlot_.SubscribeOn(WavePreparedEvent::Name,
                         {this, [](const auto&) { PlayerSave().GetPlayerTracker().SetRoundId(); }});
    fight.Reported.Add(this, [this](const QuestReport& report) {
        // What happens in a cut scene doesn't count for the player's own quests.
        if (!fight_.Level().CutScene()) QuestManager::Report(report);
        if (clanReporter_) clanReporter_->Report(report);
    });
    fight.FightStarted.Add(
        this, [this] { BattleAnalyticsUtil::HandleLevelStarted(fight_.BattleLocation(), fight_.Level().LevelId()); });
    fight.UnitKilled.Add(this, [this](const UnitModel& unit) {
        if (fight_.Level().CutScene()) return;
        const UnitType& type = unit.Type();
        // Types that share a reportType are counted together under it; a type without one is
        // counted under its name.
        PlayerSave().GetPlayerTracker().UnitKillsReport(type.reportType.empty() ? type.name : type.reportType);
    });
}

// This only checks. The cost is subtracted in HandleBattleStarted, so a player who leaves before
// that has paid nothing. `retry` is used only where the entry costs energy; for another currency
// the popup just tells what is lacking.
bool BattleRecord::CheckEnergy(const BattleLocation& location, Engine::Delegate<void()> retry) {
    if (PlayerSave().IsEnoughCurrency(location.EntryCurrency(), location.EnergyCost())) return true;
    if (location.EntryCurrency() == CurrencyType::Energy) {
        OpenNotEnoughEnergyPopup(std::move(retry));
    } else {
        UI::OpenTextMessagePopup(UI::TextMessageConfig{{"UI_CLAN_QUESTS_NOT_ENOUGH_ENERGY_TITLE"},
                                                       {"UI_CLAN_QUESTS_NOT_ENOUGH_ENERGY_TEXT"}});
    }
    return false;
}

std::optional<std::string> BattleRecord::TakeInterruptedLevel() {
    if (!Engine::Settings::Has(RUNNING_LEVEL_KEY)) return std::nullopt;
    std::string title = Engine::Settings::GetText(RUNNING_LEVEL_KEY);
    // Deleted as it is read, so the next call returns nothing until another battle has begun.
    Engine::Settings::Delete(RUNNING_LEVEL_KEY);
    return title;
}

void BattleRecord::CountForClan() {
    const ClanQuestsBattleLocation* arena = ClanArenaOf(fight_);
    clanReporter_ = arena ? std::make_unique<ClanQuestsBattleReporter>(arena->ClanQuestsSetup().board) : nullptr;
}

std::optional<ClanQuestsBattleResultConfig> BattleRecord::ReportToClan() {
    if (!clanReporter_) return std::nullopt;
    // The exchange empties clanReporter_ first, so the same battle can't be calculated twice: a
    // second call returns nullopt. The arena isn't null here, because CountForClan creates a
    // reporter only if the location is one.
    return std::exchange(clanReporter_, nullptr)->CalculateClanQuestsIncrements(ClanArenaOf(fight_)->ClanQuestsState());
}

void BattleRecord::HandleBattleStarted() {
    const GlobalNotifier::Hold hold;  // nobody stores the ticket without the arena
    PlayerSaveData& save = PlayerSave();
    // Otherwise whoever closes the game early fights for nothing.
    save.SetDataDirtiness(PlayerSaveData::Dirtiness::DirtyForceSaveAtEndOfFrame);
    if (const ClanQuestsBattleLocation* arena = ClanArenaOf(fight_)) arena->MarkAsPlayed();
    if (MapNodeProgress* node = fight_.BattleLocation().GetMapNodeProgress()) node->IncrementPlayCount();
    save.GetPlayerTracker().StartPlayReport();
    save.SubtractCurrency(fight_.BattleLocation().EntryCurrency(), fight_.BattleLocation().EnergyCost(), "StartBattle");
    FuseEvolveCardSaveData& cards = save.GetFuseEvolveCardSaveData();
    if (cards.VideoAdSlot() && cards.VideoAdSlotCard()) {  // the ad has opened it for one battle
        cards.SetVideoAdSlot(false);
        cards.SetVideoAdSlotCard({});
    }
    AddLogEntry("BattleBegin");
    // KeepResult and BreakOff delete this again. A cut scene leaves no note, so closing the game
    // during one doesn't count as an interruption.
    if (!fight_.Level().CutScene()) Engine::Settings::SetText(RUNNING_LEVEL_KEY, fight_.Level().TitleKey());
}

BattleResult BattleRecord::KeepResult() {
    Engine::Settings::Delete(RUNNING_LEVEL_KEY);
    const BattleLocation& location = fight_.BattleLocation();
    const std::optional<RaidGradeKey> raidGrade = location.RaidGrade();
    // Has to be read before ProcessResults changes the player's progress, because the loop below
    // finds the new goals by comparing with this list.
    const std::vector<QuestEvent> goalsBefore = location.CompletedGoals();
    BattleResult result = BattleResultController::ProcessResults(fight_);
    result.clanQuests = ReportToClan();
    AddLogEntry("BattleEnd", result.stars);
    PlayerSave().GetPlayerTracker().GameTimeReport(Engine::ToInt(fight_.BattleTimer().BattleTime()));
    // Reporting is wrapped, here and below, so that an exception in it doesn't keep the caller
    // from getting the result, which the player has already been given.
    Engine::CatchAndReport([&] {
        if (result.stars > 0) QuestManager::Report({.event = QuestEvent::BattleWin, .raidGrade = raidGrade});
        QuestManager::Report({.event = QuestEvent::BattleEnd, .raidGrade = raidGrade});
        for (const QuestEvent goal : location.CompletedGoals()) {
            // Only goals that this battle completed are reported: with A before and A and B now,
            // just B.
            if (std::ranges::count(goalsBefore, goal) == 0) {
                QuestManager::Report({.event = goal, .raidGrade = raidGrade});
            }
        }
    });
    const WaveController& waves = fight_.WaveController();
    Engine::CatchAndReport([&] {
        // A wave that has started adds one to the index: index 2 gives 3 once that wave runs, and
        // 2 while it is still awaited.
        BattleAnalyticsUtil::HandleLevelCompleted(
            fight_.BattleLocation(), fight_.Level().LevelId(), result.stars,
            {waves.CurrentWaveIndex() + waves.CurrentWaveStarted(), waves.WaveCount()});
    });
    return result;
}

void BattleRecord::Abandon() {
    // Logged even if the fight hasn't begun, in which case BreakOff does nothing more.
    AddLogEntry("BattleAbandon");
    BreakOff();
}

void BattleRecord::BreakOff() {
    // Before the start nothing was paid and no level was noted, so there is nothing to settle.
    if (!fight_.BattleStarted()) return;
    Engine::Settings::Delete(RUNNING_LEVEL_KEY);
    ReportToClan();
    QuestManager::Report({.event = QuestEvent::BattleEnd, .raidGrade = fight_.BattleLocation().RaidGrade()});
    PlayerSave().SetDirty();  // with all that quests have counted in the battle
}

void BattleRecord::AddLogEntry(std::string command, std::int32_t amount) const {
    PlayerLogEntries::Add(
        {.command = std::move(command), .target1 = fight_.BattleLocation().LevelFilePath(), .amount = amount});
}

}  // namespace Qarn
