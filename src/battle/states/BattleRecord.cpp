#include "battle/states/BattleRecord.h"

#include <utility>

#include "battle/hub/BattleTimer.h"
#include "battle/hub/FightController.h"
#include "battle/states/BattleAnalyticsUtil.h"
#include "battle/units/UnitModel.h"
#include "combat/BattleEvents.h"
#include "combat/units/UnitType.h"
#include "engine/base/Errors.h"
#include "engine/base/Numbers.h"
#include "levels/locations/BattleLocation.h"
#include "quests/QuestManager.h"
#include "save/PlayerSaveData.h"
#include "shell/GameManager.h"
#include "shell/GlobalNotifier.h"
#include "ui/purchases/NotEnoughEnergyPopup.h"

namespace Qarn {

BattleRecord::BattleRecord(FightController& fight) : fight_(fight), evtSlot_(GlobalNotifier::Instance()) {
    evtSlot_.SubscribeOn(BattleLoadEvent::Name, {this, [this](const auto&) { AddLogEntry("BattleEnter"); }});
    evtSlot_.SubscribeOn(BattleRestartEvent::Name, {this, [this](const auto&) { AddLogEntry("BattleEnter"); }});
    evtSlot_.SubscribeOn(BattleStartEvent::Name, {this, &BattleRecord::HandleBattleStarted});
    evtSlot_.SubscribeOn(WavePreparedEvent::Name,
                         {this, [](const auto&) { GameManager::PlayerSave()->GetPlayerTracker().SetRoundId(); }});
    fight.Reported.Add(this, [this](const QuestReport& report) {
        if (!fight_.Level().CutScene()) QuestManager::Report(report);
    });
    fight.FightStarted.Add(
        this, [this] { BattleAnalyticsUtil::HandleLevelStarted(fight_.BattleLocation(), fight_.Level().LevelId()); });
    fight.UnitKilled.Add(this, [this](const UnitModel& unit) {
        if (fight_.Level().CutScene()) return;
        const UnitType& type = unit.Type();
        GameManager::PlayerSave()->GetPlayerTracker().UnitKillsReport(type.reportType.empty() ? type.name
                                                                                              : type.reportType);
    });
}

bool BattleRecord::CheckEnergy(const BattleLocation& location, Engine::Delegate<void()> retry) {
    if (GameManager::PlayerSave()->IsEnoughCurrency(CurrencyType::Energy, location.EnergyCost())) return true;
    OpenNotEnoughEnergyPopup(std::move(retry));
    return false;
}

void BattleRecord::HandleBattleStarted() {
    PlayerSaveData& save = *GameManager::PlayerSave();
    if (MapNodeProgress* node = fight_.BattleLocation().GetMapNodeProgress()) node->IncrementPlayCount();
    save.GetPlayerTracker().StartPlayReport();
    save.SubtractCurrency(CurrencyType::Energy, fight_.BattleLocation().EnergyCost(), "StartBattle");
    FuseEvolveCardSaveData& cards = save.GetFuseEvolveCardSaveData();
    if (cards.VideoAdSlot() && cards.VideoAdSlotCard()) {  // the ad has opened it for one battle
        cards.SetVideoAdSlot(false);
        cards.SetVideoAdSlotCard({});
    }
    AddLogEntry("BattleBegin");
}

BattleResult BattleRecord::KeepResult() {
    BattleResult result = BattleResultController::ProcessResults(fight_);
    AddLogEntry("BattleEnd", result.stars);
    GameManager::PlayerSave()->GetPlayerTracker().GameTimeReport(Engine::ToInt(fight_.BattleTimer().BattleTime()));
    Engine::CatchAndReport([&] {
        if (result.stars > 0) QuestManager::Report({.event = QuestEvent::BattleWin});
        QuestManager::Report({.event = QuestEvent::BattleEnd});
    });
    const WaveController& waves = fight_.WaveController();
    Engine::CatchAndReport([&] {
        BattleAnalyticsUtil::HandleLevelCompleted(
            fight_.BattleLocation(), fight_.Level().LevelId(), result.stars,
            {waves.CurrentWaveIndex() + waves.CurrentWaveStarted(), fight_.Level().Waves().size()});
    });
    return result;
}

void BattleRecord::Abandon() {
    AddLogEntry("BattleAbandon");
    BreakOff();
}

void BattleRecord::BreakOff() {
    if (!fight_.BattleStarted()) return;
    QuestManager::Report({.event = QuestEvent::BattleEnd});
    GameManager::PlayerSave()->SetDirty();  // with all that quests have counted in the battle
}

void BattleRecord::AddLogEntry(std::string command, std::int32_t amount) const {
    PlayerLogEntries::Add(
        {.command = std::move(command), .target1 = fight_.BattleLocation().LevelFilePath(), .amount = amount});
}

}  // namespace Qarn
