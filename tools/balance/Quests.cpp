/*
 * Estimates how long quests take and what a player earns, by playing battles once and replaying
 * their reports many times. For each stage, PrintQuests puts a new save in place, PlayLevels
 * records battles on suitable levels, and PrintBattles and PrintDay feed those records to quests.
 * The steps share the global player save, so the player has to be created before battles are
 * recorded, and the records point at that save's cards. Simulated time is a single TimeSpan that
 * PrintDay advances and the clock reads.
 */
#include "balance/Quests.h"

#include <fmt/format.h>

#include <algorithm>
#include <array>
#include <cstdint>
#include <limits>
#include <map>
#include <memory>
#include <span>
#include <tuple>
#include <utility>

#include "balance/Players.h"
#include "balance/Worth.h"
#include "battle/hub/BattleTimer.h"
#include "cards/Card.h"
#include "cards/library/FuseEvolveCardLibrary.h"
#include "combat/units/UnitType.h"
#include "config/LibDefaultPlayerSaveData.h"
#include "config/LibMissionsData.h"
#include "config/LibQuestsData.h"
#include "config/LibraryManager.h"
#include "network/NetworkTimeManager.h"
#include "quests/MissionCardFilling.h"
#include "quests/MissionsManager.h"
#include "quests/QuestManager.h"
#include "save/PlayerSaveData.h"
#include "support/PlayersBattle.h"

namespace Qarn {

namespace {

using Engine::TimeSpan;

// Somebody who has played up to this avatar level.
struct Stage {
    // The score is that of a whole deck; cards is the number of different cards at which
    // CreatePlayer stops adding more.
    std::int32_t avatarLevel, deckScore, cards;
};
constexpr Stage Stages[] = {{2, 480, 7}, {7, 900, 14}, {12, 1150, 20}, {20, 1800, 28}, {30, 2500, 38}};

constexpr int BattlesADay = 13;
// CountBattles gives up here, and GiveUpQuests takes this very value to mean that no level
// completes the quest in fewer battles.
constexpr int MostBattles = 99;      // for a quest
constexpr double BattleMinutes = 3;  // with its menus

// What happened in a battle.
struct Record {
    std::vector<QuestReport> reports;
    // One entry for each CardUse report, in the same order, which Replay relies on. The pointers
    // lead into the player save, or are null for a card that the player doesn't own, so a record
    // must not be used once the save is replaced.
    std::vector<const Card*> usedCards;
    std::int32_t gold = 0;
};
using Records = std::map<std::string, std::vector<Record>>;  // of each level

// --- Battles

// Finds the player's card that is the same as one of a test battle.
const Card* FindOwned(const Card* played) {
    if (!played) return nullptr;
    for (const auto& [ident, lump] : GameManager::PlayerSave()->GetFuseEvolveCardSaveData().GetAllLumps()) {
        // Only group and file are compared, so level and rank may differ.
        const FuseEvolveCardBaseDescriptor& base = lump.GetCard().CardDescriptor().base;
        const FuseEvolveCardBaseDescriptor& other = played->CardDescriptor().base;
        if (base.group == other.group && base.file == other.file) return &lump.GetCard();
    }
    return nullptr;
}

Record Play(PlayersBattle& battle, const std::string& path, LevelDifficulty difficulty, std::int32_t seed) {
    constexpr float MostSeconds = 1200;
    Record record;
    const auto handle = [&](const QuestReport& report) {
        if (report.allegiance != Allegiance::ENEMY) return;  // no quest asks for fallen allies
        QuestReport kept = report;
        // The copy must not point into the battle, which is used again for the next level, so it
        // gets the player's own card.
        kept.card = FindOwned(report.card);
        if (report.unit)
            kept.unit = UnitType::GetBestiaryUnitType(report.unit->reportType);  // the battle's own goes with it
        if (report.event == QuestEvent::CardUse) record.usedCards.push_back(kept.card);
        record.reports.push_back(kept);
    };
    battle.StartLevel(path, difficulty, seed);
    FightController& fight = *battle.fight;
    // Kept in a variable so that Add and Remove are given the same handler. It refers to the local
    // record, so it has to be removed before this method returns.
    const Engine::Event<const QuestReport&>::Handler handler = handle;
    fight.Reported.Add(handler);
    const auto player = BattlePlayer::Create(PlayStyle::CAREFUL, fight, seed);
    while (!fight.BattleEnded() && fight.BattleTimer().BattleTime() < MostSeconds) {
        player->Act();
        battle.Step(1);
    }
    fight.Reported.Remove(handler);
    record.gold = fight.Level().RewardGold();
    // These two are added by hand once the handler is gone, so a replay reports them after
    // everything that happened during the battle.
    record.reports.push_back({.event = QuestEvent::BattleWin});
    record.reports.push_back({.event = QuestEvent::BattleEnd});
    return record;
}

// Plays the levels that the player has opened, and that aren't much too easy.
Records PlayLevels(PlayersBattle& battle, const std::vector<std::string>& levels, const Stage& stage) {
    // Bounds for the level's rating divided by the deck score. A deck of 900 plays levels rated
    // from 450 to 945.
    constexpr float Easiest = 0.5f, Hardest = 1.05f;
    constexpr std::int32_t Seeds = 2;
    Records records;
    for (const std::string& name : levels) {
        for (const LevelDifficulty difficulty : Engine::Enum::Values<LevelDifficulty>()) {
            const std::string path = "level/" + name;
            const TestBattleLocation location(path, difficulty);
            const auto level = LevelDataLoader::LoadLevel(location, LevelDataLoadMode::Battle);
            const float rating = static_cast<float>(level->DifficultyRating()) / static_cast<float>(stage.deckScore);
            if (level->IsArena() || rating < Easiest || rating > Hardest) continue;
            for (std::int32_t seed = 1; seed <= Seeds; ++seed) {
                // The entry is created only when a battle is added, so no list in the result is
                // empty. CountBattles and ChooseBattle count on that when they divide by its size
                // or take its first record.
                records[fmt::format("{} {}", name, Engine::Enum::Name(difficulty))].push_back(
                    Play(battle, path, difficulty, seed));
            }
        }
    }
    return records;
}

// --- The player

void CreatePlayer(const Stage& stage) {
    GameManager& game = *GameManager::Instance();
    GameManager::SetPlayerSave(std::make_unique<PlayerSaveData>(game.LibraryManager()->DefaultPlayerSaveData()));
    PlayerSaveData& save = *GameManager::PlayerSave();
    save.SetAvatarLevel(stage.avatarLevel);
    FuseEvolveCardSaveData& cards = save.GetFuseEvolveCardSaveData();
    for (const auto* card : game.FuseEvolveCardLibrary()->GetCardsOfRarity(CardRarity::COMMON)) {
        // The cards of the default save count, too. Once the limit is reached, the loop runs on
        // but adds nothing.
        const bool isFull = std::cmp_greater_equal(cards.GetAllLumps().Size(), stage.cards);
        if (isFull || card->base.group == CardGroup::EQUIPMENT || cards.ContainsCardIdent(card->Ident())) continue;
        cards.AddFuseEvolveCard(card);
    }
    // Cards outside the deck are weaker.
    std::int32_t score = stage.deckScore / TestBattleLocation::DeckSizeFor(stage.deckScore);
    // The target starts at the average score of a card in the deck, and is applied to one card
    // after another in the order of the save.
    for (auto& [ident, lump] : cards.GetAllLumps()) {
        Card& card = lump.GetCard();
        while (card.Score() < score && !card.IsMaxed()) {
            // The level goes up while fusing is possible; then the rank goes up and the level
            // starts again at 1. The last step may pass the target, and a maxed card may stay
            // below it.
            card.IsFusePossible() ? card.SetLevel(card.Level() + 1) : (card.SetRank(card.Rank() + 1), card.SetLevel(1));
        }
        // In whole numbers, so a target of 100 goes on to 95, 91 and 87. Below 20 it no longer
        // falls.
        score -= score / 20;
    }
}

// --- Quests

// Reports a battle. Chests and cards come with time, not with battles.
void Replay(const Record& record, int number, auto&& report) {
    // Battles are numbered from 1. In a day of 13, a chest comes after the 5th and the 10th, and a
    // card after the 10th.
    constexpr int BattlesAChest = 5, BattlesACard = 10;
    std::size_t used = 0;
    for (QuestReport each : record.reports) {
        // A CardUse report shows the cards used so far, its own included: the third one sees the
        // first three. The span is set on a copy, so the record can be replayed again.
        if (each.event == QuestEvent::CardUse) each.usedCards = std::span(record.usedCards).first(++used);
        report(each);
    }
    if (number % BattlesAChest == 0) report({.event = QuestEvent::OpenChests, .chestId = ChestId::DAILY});
    if (number % BattlesACard == 0) report({.event = QuestEvent::CardObtain, .card = record.usedCards.front()});
}

// How often a card can be played in a battle.
std::int32_t CastsOf(CardBaseId id) {
    const auto* card = GameManager::Instance()->FuseEvolveCardLibrary()->GetCardDescriptor({id, CardRarity::COMMON});
    // At least 1, also for an unknown card, because AskForPlayedCard divides by it.
    return card ? std::max(Card(*card).TypeObject().CastingCount(), 1) : 1;
}

// Players take the cards along that a quest asks for. The decks of these battles have others, so the quest is changed.
void AskForPlayedCard(Quest& quest) {
    constexpr std::pair<CardGroup, CardBaseId> Played[] = {{CardGroup::TOWER, CardBaseId::TOWER_ILLUMINATOR},
                                                           {CardGroup::UNIT, CardBaseId::UNIT_TEMPLAR},
                                                           {CardGroup::SPELL, CardBaseId::SPELL_METEOR_STRIKE}};
    const auto* base = GameManager::Instance()->FuseEvolveCardLibrary()->GetCardBaseDescriptor(quest.cardBaseId);
    for (const auto& [group, card] : Played) {
        // Nothing is replaced if the card is unknown, of another group, or already the played one.
        // A second call therefore changes nothing, which PrintDay needs, as it calls this before
        // each battle.
        if (!base || base->group != group || quest.cardBaseId == card) continue;
        const std::int32_t asked = CastsOf(quest.cardBaseId), played = CastsOf(card);
        // Converts the total by the casts of both cards, rounded up. If 10 uses are asked of a
        // card with 3 casts and the played one has 1, the total becomes (10 * 1 + 3 - 1) / 3 = 4.
        if (quest.type == QuestTemplateType::UseCard) quest.total = (quest.total * played + asked - 1) / asked;
        quest.usesCount = std::min(quest.usesCount, played);
        quest.cardBaseId = card;
    }
    // Comes after the loop, so that the total of such a quest isn't converted.
    if (quest.type == QuestTemplateType::SpringTrap) quest.type = QuestTemplateType::UseCard;
}

// Returns how many battles the quest takes, if the player only plays the level that suits it best.
int CountBattles(const Quest& quest, const Records& records) {
    int fewest = MostBattles;
    for (const auto& [level, battles] : records) {
        Quest tried(quest.type);
        // Works on a copy made from the saved form, so the caller's quest makes no progress and
        // each level starts from the same state.
        tried.Load(quest.Save());
        AskForPlayedCard(tried);
        int count = 0;
        // Stops once a level can't beat the best so far: after one that took 7 battles, the next
        // is tried for 7 at most. A quest that is completed from the start takes 0.
        while (!tried.IsCompleted() && count < fewest) {
            ++count;
            // The records of a level take turns. With two, the first battle uses the second
            // record, since count is already 1.
            Replay(battles[static_cast<std::size_t>(count) % battles.size()], count,
                   [&](const QuestReport& report) { tried.Report(report); });
        }
        fewest = std::min(fewest, count);
    }
    return fewest;
}

void PrintBattles(const Records& records) {
    constexpr int Draws = 30;
    for (const auto& [key, slot] : GameManager::Instance()->LibraryManager()->QuestsData().QuestSlotsDictionary()) {
        if (GameManager::Instance()->QuestManager()->IsQuestSlotLocked(slot)) continue;
        for (const QuestTemplate& questTemplate : slot.templates) {
            int fewest = std::numeric_limits<int>::max(), most = 0, sum = 0, quests = 0;
            for (int i = 0; i < Draws; ++i) {
                const auto quest = questTemplate.CreateQuest();
                if (!quest) continue;
                const int battles = CountBattles(*quest, records);
                fewest = std::min(fewest, battles);
                most = std::max(most, battles);
                sum += battles;
                ++quests;
            }
            std::string subject;
            for (const std::string& unit : questTemplate.unitTypeKeys) subject += unit + ' ';
            for (const FactionType faction : questTemplate.factions) subject += Engine::Enum::Describe(faction) + ' ';
            const std::string name = fmt::format("{} {}", Engine::Enum::Name(questTemplate.type), subject);
            // No draw gave a quest, so there is nothing to divide by, and fewest still holds its
            // starting value.
            if (quests == 0) {
                fmt::print("  {:8} {:44}     -\n", key, name);
            } else {
                fmt::print("  {:8} {:44}{:6.1f}   {} to {}\n", key, name, static_cast<double>(sum) / quests, fewest,
                           most);
            }
        }
    }
}

// --- Days

struct Income {
    // Totals of gold, or what is worth as much, over the whole simulation; PrintDay divides them
    // by its days.
    double battles = 0, quests = 0, missions = 0;
    int questCount = 0, missionCount = 0;
};

void SendCards(Income& income) {
    constexpr std::int32_t GoodChance = 80;
    MissionsManager& missions = *GameManager::Instance()->MissionsManager();
    missions.CheckMissionsState();
    for (const std::string& key : missions.GetAvailableMissionSlotKeys()) {
        // Read before CompleteSlot, because the slot may hold another mission afterwards, and the
        // rewards to count are those of the completed one.
        const GameConfigs::LibMission* mission = missions.GetMissionForSlot(key);
        if (const auto conclusion = missions.CompleteSlot(key)) {
            // A failed mission is counted as well, but adds no worth.
            ++income.missionCount;
            if (conclusion->isSuccess) income.missions += ValueOf(mission->rewards);  // before chance has drawn them
            mission = missions.GetMissionForSlot(key);
        }
        if (!mission || missions.GetSlotState(key) == MissionState::Active) continue;
        MissionsManager::CardIdents sent;
        std::int32_t score = 0;
        for (const Card* card : MissionCardFilling::SmartFill(*mission, missions.GetAvailableCards())) {
            if (!card) continue;
            sent.emplace_back(card->CardDescriptor().Ident());
            score += card->Score();
        }
        // Below that chance the slot stays open, and the call before the next battle tries again
        // with the cards available then.
        if (missions.CalculateSuccessRateForScore(key, score) >= GoodChance) missions.AssignSlot(key, std::move(sent));
    }
}

// Quests that no battle helps with would keep their slots for ever.
void GiveUpQuests(const Records& records) {
    QuestManager& quests = *GameManager::Instance()->QuestManager();
    for (const auto& [key, slot] : GameManager::Instance()->LibraryManager()->QuestsData().QuestSlotsDictionary()) {
        // Looks up each slot by its key instead of walking the save's slots, so that abandoning a
        // quest can't disturb the loop. A completed quest takes 0 battles and so stays to be
        // claimed.
        const QuestSlotProgress* progress = GameManager::PlayerSave()->GetQuestsProgress().SlotsProgress().Find(key);
        if (progress && progress->Quest() && CountBattles(*progress->Quest(), records) == MostBattles) {
            quests.AbandonQuest(key);
        }
    }
}

// The player chooses the level that helps most with one of the quests.
const Record& ChooseBattle(const Records& records, int number) {
    std::vector<const Quest*> open;
    for (const auto& [key, slot] : GameManager::PlayerSave()->GetQuestsProgress().SlotsProgress()) {
        if (slot.Quest() && !slot.Quest()->IsCompleted()) open.push_back(slot.Quest());
    }
    // The choice when no quest is open. It needs at least one recorded level.
    const Record* best = &records.begin()->second.front();
    int fewest = std::numeric_limits<int>::max();
    if (open.empty()) return *best;
    // Open quests take turns: with three of them, battles 0 to 3 go to the first, second, third
    // and first again.
    const Quest& quest = *open[static_cast<std::size_t>(number) % open.size()];
    for (const auto& [level, battles] : records) {
        // A map of just this level makes CountBattles judge it alone. On a tie the earlier level
        // stays.
        const int count = CountBattles(quest, {{level, battles}});
        if (count >= fewest) continue;
        fewest = count;
        best = &battles[static_cast<std::size_t>(number) % battles.size()];
    }
    return *best;
}

// Goes battle by battle: missions and quests are brought up to date, one recorded battle is
// replayed into the player's quests, then finished quests are claimed and time moves on. The time
// belongs to the caller's clock, so it runs on from one stage to the next.
void PrintDay(const Records& records, TimeSpan& time) {
    constexpr int Days = 28, Replay3Stars = 40;
    QuestManager& quests = *GameManager::Instance()->QuestManager();
    Income income;
    for (int day = 0; day < Days; ++day) {
        for (int number = 0; number < BattlesADay; ++number) {
            SendCards(income);
            quests.Update();
            for (auto& [key, slot] : GameManager::PlayerSave()->GetQuestsProgress().SlotsProgress()) {
                // These are the save's own quests, not copies as in CountBattles. They have to ask
                // for cards of the recorded decks before the replay below.
                if (slot.Quest()) AskForPlayedCard(*slot.Quest());
            }
            GiveUpQuests(records);
            const Record& record = ChooseBattle(records, day * BattlesADay + number);
            Replay(record, number + 1, [](const QuestReport& report) { QuestManager::Report(report); });
            income.battles += record.gold + Replay3Stars;
            for (const auto& [key, slot] :
                 GameManager::Instance()->LibraryManager()->QuestsData().QuestSlotsDictionary()) {
                const RewardItemList rewards = quests.ClaimQuest(key);
                if (rewards.empty()) continue;
                ++income.questCount;
                // The worth comes from the slot's configured reward; the claimed list only tells
                // whether there was something to claim.
                income.quests += ValueOf(slot.reward);
            }
            time += TimeSpan::FromMinutes(BattleMinutes);
        }
        // The 13 battles took 39 minutes. The rest is added here, so that a day has exactly 24
        // hours.
        time += TimeSpan::FromDays(1) - TimeSpan::FromMinutes(BattlesADay * BattleMinutes);
    }
    fmt::print(
        "  a day: {:.1f} quests and {:.1f} missions; worth in gold: battles {:.0f}, quests {:.0f}, missions {:.0f}\n",
        static_cast<double>(income.questCount) / Days, static_cast<double>(income.missionCount) / Days,
        income.battles / Days, income.quests / Days, income.missions / Days);
}

}  // namespace

void PrintQuests(const std::vector<std::string>& levels) {
    PlayersBattle battle;
    // Declared before the clock, whose function reads it by reference, so that it outlives the
    // clock.
    TimeSpan time;
    NetworkTimeManager clock([&] { return time; });
    clock.SetNetworkTimestamp({2024, 5, 1, 18, 0, 0, Engine::DateKind::Utc});
    for (const Stage& stage : Stages) {
        CreatePlayer(stage);
        const Records records = PlayLevels(battle, levels, stage);
        // Makes the units of the recorded battles known to the player before quests are drawn.
        for (const auto& [level, battles] : records) {
            for (const Record& record : battles) {
                for (const QuestReport& report : record.reports) {
                    if (report.unit)
                        GameManager::PlayerSave()->GetBestiaryProgress().AddKnownEnemy(report.unit->reportType);
                }
            }
        }
        fmt::print("\nAvatar level {}: battles for each quest, on the level that suits it best\n", stage.avatarLevel);
        PrintBattles(records);
        PrintDay(records, time);
    }
}

}  // namespace Qarn
