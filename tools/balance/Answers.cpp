#include "balance/Answers.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <functional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "balance/RandomDecks.h"
#include "combat/units/UnitType.h"
#include "engine/files/Assets.h"
#include "support/TestBattle.h"

namespace Qarn {

namespace {

// Returns the enemies of the bestiary.
std::vector<const UnitType*> Enemies() {
    constexpr std::string_view Folder = "unitData";
    std::vector<const UnitType*> enemies;
    for (const std::string& path : Engine::Assets::Paths(Folder)) {
        const std::string key = path.substr(Folder.size() + 1, path.rfind('.') - Folder.size() - 1);
        const UnitType* type = UnitType::GetBestiaryUnitType(key);
        if (type && !type->bestiaryIgnore) enemies.push_back(type);
    }
    return enemies;
}

// Lets a group of an enemy walk past an archer and, unless it is null, the card. Returns the health that they lose, in
// parts of a group's health.
double Hurt(TestBattle& battle, const UnitType& enemy, const Card* card) {
    constexpr float GroupToughness = 500, SecondsBetween = 0.8f, MostSeconds = 60;
    battle.StartRows();
    battle.Tower("archer", 1);
    if (card && card->GetTowerType()) battle.Tower(card->CardDescriptor().base.file, 0);
    if (card && card->GetUnitType())
        battle.fight->UnitsController().CreateHero(*card->GetUnitType(), {600, 384}, false, 0, card);
    battle.CallWave();

    const float toughness = enemy.health * enemy.velocity / 30;
    const auto count = static_cast<std::size_t>(std::clamp(std::lround(GroupToughness / toughness), 1l, 20l));
    std::vector<std::pair<const UnitModel*, float>> walkers;  // and the health that each has left
    for (float time = 0; time < MostSeconds; time += SecondsBetween) {
        if (walkers.size() < count) walkers.emplace_back(&battle.Walker(enemy), 1.0f);
        battle.Step(SecondsBetween);
        for (auto& [walker, left] : walkers) {
            if (!walker->escaped) left = std::max(walker->CurrentHealth() / walker->MaxHealth(), 0.0f);
        }
    }
    double left = 0;
    for (const auto& [walker, health] : walkers) left += health;
    return 1 - left / static_cast<double>(count);
}

}  // namespace

bool PrintAnswers() {
    constexpr double MuchBetter = 1.25;
    constexpr std::size_t FewestAnswers = 2;
    TestBattle battle;
    std::vector<const Card*> cards;
    for (const CardGroup group : {CardGroup::TOWER, CardGroup::UNIT}) {
        for (const std::string& file : FilesOf(group)) cards.push_back(&battle.NewCard(group, file));
    }
    bool isFine = true;
    fmt::print("For the same mana, these hurt the enemy more than the average card does, which is 1\n");
    for (const UnitType* enemy : Enemies()) {
        const double alone = Hurt(battle, *enemy, nullptr);
        std::vector<std::pair<double, std::string>> worths;
        double sum = 0;
        for (const Card* card : cards) {
            const double worth = (Hurt(battle, *enemy, card) - alone) / card->TypeObject().CastingCost();
            worths.emplace_back(worth, card->CardDescriptor().base.file);
            sum += std::max(worth, 0.0);
        }
        std::ranges::sort(worths, std::greater());
        const double average = sum / static_cast<double>(worths.size());
        std::string answers;
        std::size_t count = 0;
        for (const auto& [worth, card] : worths) {
            if (worth < MuchBetter * average) break;
            answers += fmt::format(" {} {:.1f}", card, worth / average);
            ++count;
        }
        isFine &= count >= FewestAnswers;
        fmt::print("{:16}{}{}\n", enemy->name, answers, count < FewestAnswers ? "  <- too few" : "");
    }
    return isFine;
}

}  // namespace Qarn
