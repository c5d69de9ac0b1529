#pragma once

#include <algorithm>
#include <cmath>
#include <memory>
#include <ranges>
#include <span>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "battle/deck/BattleDeckAutoPickMechanism.h"
#include "battle/deck/ReadyDeck.h"
#include "cards/avatar/AvatarUtils.h"
#include "cards/equipment/EquipmentType.h"
#include "config/LibDefaultPlayerSaveData.h"
#include "config/LibraryManager.h"
#include "support/CampaignLevels.h"
#include "support/TestBattle.h"

namespace Qarn {

// A battle of players who come to a level, with the cards and the avatar that they have by then.
class PlayersBattle : public TestBattle {
public:
    // Has just begun to play, and has won each battle before this one once.
    bool isBeginner = false;
    // Lets auto-play pick the deck, out of all cards of the game or of a new player.
    bool picksDeck = false;
    // Plays with these cards, unless there are none.
    std::vector<std::pair<CardGroup, std::string>> chosenCards;
    // What the avatar wears in StartLocation, such as "sword". Each piece is as strong as the cards.
    std::vector<std::string> equipment;

    using TestBattle::StartLevel;
    // Starts the fight on a level of the game. A power level above 0 replaces the level's own.
    void StartLevel(const std::string& path, LevelDifficulty difficulty, std::int32_t seed = 1,
                    std::string_view withoutCards = "", bool hasAvatar = true, std::int32_t powerLevel = 0) {
        victories_ = static_cast<std::int32_t>(VictoriesBefore(std::string_view(path).substr(path.find('/') + 1)));
        const auto location =
            isBeginner ? std::make_shared<TestBattleLocation>(path, difficulty, seed, BeginnersAvatarLevel(victories_))
                       : std::make_shared<TestBattleLocation>(path, difficulty, seed);
        auto level = LevelDataLoader::LoadLevel(*location, LevelDataLoadMode::Battle);
        const std::int32_t difficultyRating = level->DifficultyRating();
        const float strength =
            powerLevel > 0 ? UnitType::PowerOfLevel(powerLevel) / UnitType::PowerOfLevel(level->PowerLevel()) : 1;
        fight->InitAndRenderLevel(std::move(level), location, seed,
                                  static_cast<std::int32_t>(std::lround(100 * strength)));
        ForgetCards();
        avatar_ = isBeginner ? UnitType::CreateAvatarUnit(BeginnersAvatarLevel(victories_), {})
                             : TestBattleLocation::AvatarFor(difficultyRating);
        fight->StartFight(picksDeck ? PickDeck() : DeckFor(difficultyRating, withoutCards),
                          hasAvatar ? &avatar_ : nullptr);
    }
    // The same at any location, with a deck of this score.
    void StartLocation(const std::shared_ptr<const BattleLocation>& location, std::int32_t deckScore, std::int32_t seed,
                       std::string_view withoutCards = "") {
        auto level = LevelDataLoader::LoadLevel(*location, LevelDataLoadMode::Battle);
        const std::int32_t difficultyRating = level->DifficultyRating();
        fight->InitAndRenderLevel(std::move(level), location, seed);
        ForgetCards();
        EquipmentSetup worn;
        for (const std::string& file : equipment) {
            const Card& card = ImprovedCard(CardGroup::EQUIPMENT, file,
                                            difficultyRating / TestBattleLocation::DeckSizeFor(difficultyRating));
            worn.Add(card.GetEquipmentType()->slot, &card);
        }
        avatar_ = TestBattleLocation::AvatarFor(difficultyRating, worn);
        fight->StartFight(DeckFor(deckScore, withoutCards), &avatar_);
    }

    // The player's own hero, since the last start.
    const UnitType& Avatar() const { return avatar_; }

    // Returns a card that is improved until it has this score, or can't get better.
    const Card& ImprovedCard(CardGroup group, const std::string& file, std::int32_t score) {
        constexpr std::int32_t LastRank = 3;
        std::int32_t rank = 1, level = 1;
        while (true) {
            const Card& card = NewCard(group, file, rank, level);
            const std::int32_t lastLevel = 10 * rank;
            if (card.Score() >= score || (rank == LastRank && level == lastLevel)) return card;
            level < lastLevel ? ++level : (level = 1, ++rank);
        }
    }

    // Returns the cards that players have room for when they come to a level with this rating: more with time.
    static auto CardsFor(std::int32_t difficultyRating) {
        static constexpr std::pair<CardGroup, std::string_view> Cards[] = {
            {CardGroup::TOWER, "archer"}, {CardGroup::TOWER, "mage"},   {CardGroup::UNIT, "templar"},
            {CardGroup::SPELL, "meteor"}, {CardGroup::TOWER, "cannon"}, {CardGroup::SPELL, "freeze"},
            {CardGroup::UNIT, "ranger"},
        };
        return std::span(Cards).first(static_cast<std::size_t>(TestBattleLocation::DeckSizeFor(difficultyRating)));
    }

    // Returns these cards or the chosen ones, improved until their scores add up to the rating, or those of a beginner.
    // The cards that the text names are left out.
    std::vector<BattleCard> DeckFor(std::int32_t difficultyRating, std::string_view withoutCards = "") {
        const auto isLeftOut = [&](std::string_view file) { return withoutCards.find(file) != withoutCards.npos; };
        std::vector<BattleCard> deck;
        if (isBeginner) {
            for (const Card& card : FirstCards(victories_)) {
                const bool isFull = std::cmp_equal(deck.size(), BeginnersDeckSize(victories_));
                if (!isFull && !isLeftOut(card.CardDescriptor().base.file)) deck.emplace_back(card);
            }
            return deck;
        }
        std::vector<std::pair<CardGroup, std::string>> cards = chosenCards;
        if (cards.empty()) {
            for (const auto& [group, file] : CardsFor(difficultyRating)) cards.emplace_back(group, file);
        }
        const std::int32_t score = difficultyRating / static_cast<std::int32_t>(cards.size());
        for (const auto& [group, file] : cards) {
            if (!isLeftOut(file)) deck.emplace_back(ImprovedCard(group, file, score));
        }
        return deck;
    }

    // Returns the score of a beginner's deck once he has won this level and each one before it.
    static std::int32_t BeginnersDeckScoreAfter(std::string_view level) {
        const auto victories = static_cast<std::int32_t>(VictoriesBefore(level)) + 1;
        std::int32_t score = 0;
        for (const Card& card : FirstCards(victories) | std::views::take(BeginnersDeckSize(victories))) {
            score += card.Score();
        }
        return score;
    }

    // Returns the deck that auto-play picks for the level.
    std::vector<BattleCard> PickDeck() const {
        const std::int32_t difficultyRating = fight->Level().DifficultyRating();
        const std::vector<Card> cards = isBeginner ? FirstCards(victories_) : ReadyCardsFor(difficultyRating);
        std::vector<const Card*> choice;
        for (const Card& card : cards) choice.push_back(&card);
        std::vector<BattleCard> deck;
        for (const Card* card : BattleDeckAutoPickMechanism::AutoPick(
                 choice, fight->Level().AutoPickInfo(),
                 isBeginner ? BeginnersDeckSize(victories_) : TestBattleLocation::DeckSizeFor(difficultyRating))) {
            deck.emplace_back(*card);
        }
        return deck;
    }

private:
    // Returns the cards of a new player after so many victories, in the order in which they fill his deck. He can
    // improve them after the third victory, and then once after each: that is what the first victories pay for.
    static std::vector<Card> FirstCards(std::int32_t victories) {
        constexpr std::int32_t VictoriesBeforeUpgrades = 3;
        const GameConfigs::LibraryManager& library = *GameManager::Instance()->LibraryManager();
        std::vector<Card> cards;
        for (const auto& card : library.DefaultPlayerSaveData().StartCards()) {
            cards.push_back(*Card::GetCard(*GameManager::Instance()->FuseEvolveCardLibrary(), card.CardIdent()));
        }
        const std::int32_t upgrades = victories < VictoriesBeforeUpgrades ? 0 : victories - 1;
        // In the end he has more places than cards.
        const auto improved = std::min(static_cast<std::size_t>(BeginnersDeckSize(victories)), cards.size());
        for (std::int32_t i = 0; i < upgrades; ++i) {
            Card& card = cards[static_cast<std::size_t>(i) % improved];
            if (card.IsFusePossible()) card.SetLevel(card.Level() + 1);
        }
        return cards;
    }
    // Three victories bring a new player to the second level, and then about six to each other one: `balance journey`.
    static std::int32_t BeginnersAvatarLevel(std::int32_t victories) { return victories < 3 ? 1 : 2 + victories / 6; }
    static std::int32_t BeginnersDeckSize(std::int32_t victories) {
        return AvatarUtils::GetUnlockedBattleCardSlots(BeginnersAvatarLevel(victories));
    }

    std::int32_t victories_ = 0;  // before the level of the last StartLevel
    UnitType avatar_;
};

}  // namespace Qarn
