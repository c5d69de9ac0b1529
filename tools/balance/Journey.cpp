/*
 * Sends simulated players along the campaigns day by day and reports where they lose too often or
 * wait for a campaign to open. CheckJourney gives each player a clock, a Road for his record and a
 * Traveller. PlayDay hands out the battles of a day to PlayOn, which turns to PlayElsewhere if the
 * campaign is locked or he has lost too often. Both end in Fight, which plays the battle, books
 * its result in the current save, then takes rewards and upgrades cards, so the next battle starts
 * from what this one brought.
 */
#include "balance/Journey.h"

#include <fmt/format.h>

#include <algorithm>
#include <array>
#include <charconv>
#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "balance/DailyPlayer.h"
#include "balance/Players.h"
#include "balance/SharedOutcomes.h"
#include "balance/Trials.h"
#include "balance/Words.h"
#include "battle/deck/BattleDeckAutoPickMechanism.h"
#include "battle/states/BattleResultController.h"
#include "cards/CurrencyUtils.h"
#include "cards/avatar/AvatarUtils.h"
#include "cards/avatar/ExperienceManager.h"
#include "config/LibCampaignsData.h"
#include "config/LibraryManager.h"
#include "levels/LevelDataLoader.h"
#include "levels/locations/CampaignBattleLocation.h"
#include "map/WorldMapData.h"
#include "network/NetworkTimeManager.h"
#include "support/PlayersBattle.h"

namespace Qarn {

namespace {

using Engine::TimeSpan;
using GameConfigs::LibCampaign;

constexpr int BattlesADay = 13;  // in 40 minutes
constexpr int EnergyOfABattle = 5;
constexpr int Patience = 3;            // defeats in a row, after which he plays elsewhere
constexpr std::size_t Campaigns = 12;  // three lands at four difficulties

// What a player has met on the road. Processes share it, so it has no pointers.
struct RoadBattle {
    // Holds up to 47 characters, as the last zero ends the text.
    std::array<char, 48> name{};  // such as "first_steps normal"
    int tries = 0;
    bool won = false;
    // When he came there
    int avatarLevel = 0;
    // The sum of the card scores divided by the rating: three cards of 300 at a rating of 1000
    // give 0.9.
    double score = 0;  // of his deck, as a share of the level's rating
    double day = 0;
};
struct Lock {
    int battles = 0;  // that he played elsewhere before the campaign opened
    double days = 0;
};
struct Road {
    // One for each step, counted on through all campaigns. PlayOn uses at(), so a longer road
    // throws.
    std::array<RoadBattle, 128> battles{};
    std::array<Lock, Campaigns> locks{};
    // Counts the campaigns that he has found open. The report leaves out the locks of those who
    // didn't get that far.
    std::size_t reached = 0;  // campaigns
};

// Asks for the save each time, because the constructor of DailyPlayer begins a new one for each
// Traveller.
PlayerSaveData& Save() { return *GameManager::PlayerSave(); }
std::int32_t AvatarLevel() { return Save().GetAvatarSaveData().GetAvatarLevel(); }

// Somebody who follows the road, and plays elsewhere only when he can't go on.
class Traveller {
public:
    Traveller(PlayersBattle& battle, PlayStyle style, bool letsPick, int seed, Road& road)
        : battle_(battle),
          style_(style),
          letsPick_(letsPick),
          seed_(seed),
          road_(road),
          player_(seed, 1),
          campaigns_(AllCampaigns()) {
        player_.savesForDeck = true;
    }

    void PlayDay(int day);

private:
    static std::vector<const LibCampaign*> AllCampaigns() {
        return GameManager::Instance()->LibraryManager()->CampaignsData().GetAllCampaigns();
    }
    static WorldProgress& World(const LibCampaign& campaign) {
        return Save().GetCampaignModeProgress().GetOrCreateCampaignProgress(campaign.campaignId).worldProgress;
    }
    // Relies on the tags of the road ending with the node of the last milestone. Higher tags are
    // beside it.
    static bool IsBesideRoad(const LibCampaign& campaign, const MapNodeData& node) {
        return node.tag > campaign.milestones.back().mapNode;
    }

    void PlayOn();
    void PlayElsewhere();
    // Returns whether he has won.
    bool Fight(const LibCampaign& campaign, const MapNodeData& node, RoadBattle* noted = nullptr);
    void TakeRewards();

    // At first he takes his strongest cards. Defeats tell him what would have helped: then he alternates between what
    // the game picks, and his own deck with all three kinds of basic towers.
    std::vector<const Card*> ChooseCards(const AutoPickLevelInfo& level, std::int32_t defeats) const;

    PlayersBattle& battle_;
    const PlayStyle style_;
    const bool letsPick_;  // takes what the game picks, always
    const int seed_;
    Road& road_;
    DailyPlayer player_;
    const std::vector<const LibCampaign*> campaigns_;
    // The first is an index for the campaigns and the locks, the second for the battles of the
    // road.
    std::size_t campaign_ = 0, step_ = 0;  // where he is; steps count all battles of the road
    int fights_ = 0, defeats_ = 0;         // the latter in a row
    // From his last victory, and 0 before the first. It stands for what a battle outside the
    // campaigns brings.
    std::int32_t lastExperience_ = 0;
    double day_ = 0, arrival_ = 0;  // now, and when he won the last campaign
};

void Traveller::PlayDay(int day) {
    const std::int32_t energy = CurrencyUtils::GetMaxCurrencyForAvatarLevel(CurrencyType::Energy, AvatarLevel());
    // Fills the energy up to the maximum of his level. If he has more than that, he keeps it.
    Save().AddCurrency(CurrencyType::Energy, std::max(energy - Save().GetCurrency(CurrencyType::Energy), 0), "Night");
    bool hasBeenElsewhere = false;
    for (int number = 0; number < BattlesADay && campaign_ < Campaigns; ++number) {
        // Once a day, after 6 battles, come the other things of the day, and their battles count
        // towards the 13. If they take 3, the number goes from 6 to 9 and 4 battles are left.
        if (!hasBeenElsewhere && number >= BattlesADay / 2) {
            hasBeenElsewhere = true;
            const int battles = player_.EarnBesideCampaigns(day, AvatarLevel());
            GameManager::Instance()->ExperienceManager()->AddAvatarExperience(battles * lastExperience_, false);
            TakeRewards();
            number += battles;
            if (number >= BattlesADay) return;
        }
        day_ = day + static_cast<double>(number) / BattlesADay;
        // Without enough energy the time passes unused. The loop goes on, so that the step in the
        // middle of the day still comes.
        if (Save().IsEnoughCurrency(CurrencyType::Energy, EnergyOfABattle)) PlayOn();
    }
}

// Uses one place of the day: either the next battle of the road or one elsewhere.
void Traveller::PlayOn() {
    const LibCampaign& campaign = *campaigns_[campaign_];
    if (Save().GetCampaignModeProgress().IsCampaignLocked(campaign)) {
        ++road_.locks[campaign_].battles;
        return PlayElsewhere();
    }
    // True only the first time that he finds this campaign open, so the waiting time since his
    // last campaign is noted once.
    if (road_.reached == campaign_) {
        ++road_.reached;
        road_.locks[campaign_].days = day_ - arrival_;
    }
    if (defeats_ >= Patience) {
        // Starting again from 0 sends him back to the road after a single battle elsewhere, for
        // another three tries.
        defeats_ = 0;
        return PlayElsewhere();
    }
    const auto& nodes = WorldMapData::Get(campaign.file).MapNodes();
    // Takes the first battle without stars, so the map has to list the road in its order and
    // before what is beside it. There has to be one, as the result is used unchecked.
    // PlayElsewhere never wins a new battle of the road, so the last milestone is still open here.
    const auto next = std::ranges::find_if(nodes, [&](const MapNodeData& node) {
        return node.HasBattle() && World(campaign).GetOrCreateMapNodeProgress(node.tag).StarsEarned() == 0;
    });
    const bool isWon = Fight(campaign, *next, &road_.battles.at(step_));
    defeats_ = isWon ? 0 : defeats_ + 1;
    if (!isWon) return;
    // Goes on through all campaigns, while the campaign changes only with the node of its last
    // milestone.
    ++step_;
    if (next->tag != campaign.milestones.back().mapNode) return;
    ++campaign_;
    arrival_ = day_;
}

// Chooses an open battle where he has fought the least and has the fewest stars: first those beside the road.
void Traveller::PlayElsewhere() {
    const LibCampaign* best = nullptr;
    const MapNodeData* place = nullptr;
    int least = 0;
    // The current campaign may still be locked. Then none of its nodes has stars, and the test
    // below leaves them all out.
    for (std::size_t i = 0; i <= std::min(campaign_, campaigns_.size() - 1); ++i) {
        const WorldMapData& map = WorldMapData::Get(campaigns_[i]->file);
        WorldProgress& world = World(*campaigns_[i]);
        const auto hasStars = [&](std::int32_t tag) { return world.GetOrCreateMapNodeProgress(tag).StarsEarned() > 0; };
        const auto leadsTo = [&](const MapNodeData& node) {
            return std::ranges::any_of(map.MapEdges(), [&](const MapEdgeData& edge) {
                return edge.toTag == node.tag && hasStars(edge.fromTag);
            });
        };
        for (const MapNodeData& node : map.MapNodes()) {
            if (!node.HasBattle()) continue;
            // Battles that he has won can be repeated. A new one must be beside the road, with an
            // edge from a node that has stars.
            if (!hasStars(node.tag) && !(IsBesideRoad(*campaigns_[i], node) && leadsTo(node))) continue;
            const MapNodeProgress& progress = world.GetOrCreateMapNodeProgress(node.tag);
            // A node won once with three stars counts 4, one lost twice counts 2, and an untouched
            // one 0, so new battles come first.
            const int played = progress.StarsEarned() + progress.WonCount() + progress.LostCount();
            // With equal numbers the later node replaces the earlier one, which favours later
            // campaigns.
            if (place && played > least) continue;
            best = campaigns_[i];
            place = &node;
            least = played;
        }
    }
    if (place) Fight(*best, *place);
}

// Pays the energy, plays the battle and books the result. The caller has checked that there is
// enough energy. If a battle of the road is given, its record is filled in.
bool Traveller::Fight(const LibCampaign& campaign, const MapNodeData& node, RoadBattle* noted) {
    const auto location =
        std::make_shared<CampaignBattleLocation>(campaign, WorldMapData::Get(campaign.file), campaign.difficulty,
                                                 *GameManager::Instance()->FuseEvolveCardLibrary());
    location->SetMapNode(node);
    Save().SubtractCurrency(CurrencyType::Energy, EnergyOfABattle, "Battle");

    const MapNodeProgress& progress = World(campaign).GetOrCreateMapNodeProgress(node.tag);
    auto level = LevelDataLoader::LoadLevel(*location, LevelDataLoadMode::Battle);
    const std::int32_t rating = level->DifficultyRating();
    // The cards depend on his defeats at this node so far, so they are chosen before the result is
    // booked.
    const std::vector<const Card*> cards = ChooseCards(level->AutoPickInfo(), progress.LostCount());
    // Counts each try, but keeps level, deck and day of the first one, to show how he was when he
    // came there.
    if (noted && noted->tries++ == 0) {
        const std::string name = fmt::format("{} {}", node.levelFileName, Engine::Enum::Name(campaign.difficulty));
        name.copy(noted->name.data(), noted->name.size() - 1);
        noted->avatarLevel = AvatarLevel();
        for (const Card* card : cards) noted->score += static_cast<double>(card->Score()) / rating;
        noted->day = day_;
    }

    FightController& fight = *battle_.fight;
    // Gives each battle its own number: the 15th of player 2 has 2015. Numbers of two players
    // don't meet within 1000 battles each.
    const std::int32_t chance = 1000 * seed_ + ++fights_;
    // The level is given away here, so its rating and its hints for picking cards have to be read
    // before.
    fight.InitAndRenderLevel(std::move(level), location, chance);
    const UnitType avatar = Save().GetAvatarSaveData().GetAvatarUnitType();
    std::vector<BattleCard> deck;
    for (const Card* card : cards) deck.emplace_back(*card);
    fight.StartFight(std::move(deck), &avatar);
    const auto player = BattlePlayer::Create(style_, fight, chance);
    std::array<int, 1> livesLost{};
    PlayToEnd(battle_, *player, livesLost);
    // Has to come before the rewards, which look for milestones that this battle has completed.
    const BattleResult result = BattleResultController::ProcessResults(fight);
    TakeRewards();
    if (result.IsDefeat()) return false;
    lastExperience_ = result.experience;
    if (noted) noted->won = true;
    return true;
}

void Traveller::TakeRewards() {
    constexpr std::int32_t FirstLevelWithGoldenChests = 4;
    CampaignModeProgress& campaigns = Save().GetCampaignModeProgress();
    // Each claim has to mark its milestone as claimed, or this would find the same one again and
    // never end.
    while (const auto reached = campaigns.GetUnclaimedCompletedMilestone()) {
        campaigns.ClaimMilestoneReward(reached->campaign->campaignId, *reached->milestone);
    }
    if (AvatarLevel() >= FirstLevelWithGoldenChests) player_.OpenGoldenChests();
    // Comes last, so that what the milestones and chests brought can be spent at once.
    player_.UpgradeDeck();
}

std::vector<const Card*> Traveller::ChooseCards(const AutoPickLevelInfo& level, std::int32_t defeats) const {
    FuseEvolveCardSaveData& owned = Save().GetFuseEvolveCardSaveData();
    const std::int32_t places = AvatarUtils::GetUnlockedBattleCardSlots(AvatarLevel());
    // With defeats 0, 1, 2, 3 he takes his strongest cards, the game's pick, his own deck with
    // basic towers, and the pick again.
    if (letsPick_ || defeats % 2 == 1) {
        const std::vector<Card*> all = owned.GetAllCards();
        return BattleDeckAutoPickMechanism::AutoPick(std::vector<const Card*>(all.begin(), all.end()), level, places);
    }
    const auto isBasic = [](const Card* card) {
        const CardBaseId id = card->CardDescriptor().Ident().baseId;
        return id == CardBaseId::TOWER_ARCHER || id == CardBaseId::TOWER_ILLUMINATOR || id == CardBaseId::TOWER_MORTAR;
    };
    // With 7 places these are 4 towers and 1 hero, which leaves 2 spells.
    const std::int32_t towers = (places + 1) / 2, heroes = places / 4;
    std::vector<const Card*> deck;
    for (const auto& [group, count] : {std::pair(CardGroup::TOWER, towers), std::pair(CardGroup::UNIT, heroes),
                                       std::pair(CardGroup::SPELL, places - towers - heroes)}) {
        std::vector<Card*> cards = owned.GetAllCardsForGroups({group});
        std::ranges::stable_sort(cards, std::greater(), &Card::Score);
        // Moves the basic towers to the front and keeps the order by score on both sides. Groups
        // without such cards stay as they are.
        if (defeats > 0) std::ranges::stable_partition(cards, isBasic);
        // If he owns too few cards of a group, its places stay empty; no other group fills them.
        cards.resize(std::min(cards.size(), static_cast<std::size_t>(count)));
        deck.insert(deck.end(), cards.begin(), cards.end());
    }
    return deck;
}

// --- What it says

constexpr double MostTries = 4, MostTriesOfTenth = 10;

// Prints one line for a step of the road, from the players who have tried it. A step that nobody
// reached prints nothing and counts as fine.
bool PrintBattle(std::span<const Road> roads, std::size_t step) {
    std::vector<RoadBattle> battles;
    for (const Road& road : roads) {
        if (road.battles[step].tries > 0) battles.push_back(road.battles[step]);
    }
    if (battles.empty()) return true;
    std::ranges::sort(battles, {}, &RoadBattle::tries);
    const double tries = Average(battles, &RoadBattle::tries);
    // The battles are sorted by tries, so of 30 players this is number 27 counted from 0: three
    // players needed at least that many.
    const int triesOfTenth = battles[battles.size() * 9 / 10].tries;
    const bool isWall = tries > MostTries || triesOfTenth > MostTriesOfTenth;
    // Days are counted from 0 inside and from 1 in the table. The last number is how many have
    // won, out of those who tried.
    fmt::print("{:28}{:6.1f}{:8}{:9.1f}{:8.0f}%{:8.1f}{:9}{}\n", battles[0].name.data(), tries, triesOfTenth,
               Average(battles, &RoadBattle::avatarLevel), 100 * Average(battles, &RoadBattle::score),
               1 + Average(battles, &RoadBattle::day), std::ranges::count(battles, true, &RoadBattle::won),
               isWall ? "  <-- wall" : "");
    return !isWall;
}

}  // namespace

bool CheckJourney(std::span<char*> words) {
    std::vector<int> numbers;
    PlayStyle style = PlayStyle::GREEDY;
    const bool letsPick = std::ranges::count(words, std::string_view("picked")) > 0;
    for (const std::string_view word : words) {
        // Words may come in any order: a style, "picked" and numbers. The first number is the
        // players, the second the days; a word that names no style leaves the last one.
        style = Find<PlayStyle>(word).value_or(style);
        int number = 0;
        if (std::from_chars(word.data(), word.data() + word.size(), number).ec == std::errc())
            numbers.push_back(number);
    }
    const std::size_t players = numbers.empty() ? 30 : static_cast<std::size_t>(std::max(numbers[0], 1));
    const int days = numbers.size() < 2 ? 30 : numbers[1];
    SharedOutcomes<Road> roads(players);
    roads.Fill([&](PlayersBattle& battle, std::size_t i) {
        // Each player has his own time, which the clock reads by reference. It has to be declared
        // before the clock and moves on by a day after each PlayDay.
        TimeSpan time;
        NetworkTimeManager clock([&] { return time; });
        clock.SetNetworkTimestamp({2024, 5, 1, 18, 0, 0, Engine::DateKind::Utc});
        Road road;
        Traveller traveller(battle, style, letsPick, static_cast<int>(i) + 1, road);
        for (int day = 0; day < days; ++day) {
            traveller.PlayDay(day);
            time += TimeSpan::FromDays(1);
        }
        return road;
    });

    fmt::print("{:28}{:>6}{:>8}{:>9}{:>9}{:>8}{:>9}\n", "", "tries", "of 10%", "avatar", "deck", "day", "winners");
    bool isFine = true;
    // With &= each step is printed even after a wall was found; && would skip the rest.
    for (std::size_t step = 0; step < Road().battles.size(); ++step) isFine &= PrintBattle(roads.Get(), step);
    fmt::print("\nCampaigns that stayed locked\n");
    for (std::size_t campaign = 1; campaign < Campaigns; ++campaign) {
        std::vector<Lock> locks;
        for (const Road& road : roads.Get()) {
            // Only players who saw the campaign open count, so those still waiting at the end
            // don't show up in these averages.
            if (road.reached > campaign) locks.push_back(road.locks[campaign]);
        }
        if (locks.empty()) continue;
        fmt::print("  {}: {:.1f} battles elsewhere, {:.1f} days; at most {} battles\n", campaign + 1,
                   Average(locks, &Lock::battles), Average(locks, &Lock::days),
                   std::ranges::max(locks, {}, &Lock::battles).battles);
    }
    return isFine;
}

}  // namespace Qarn
