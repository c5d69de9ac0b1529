#include <fmt/format.h>
#include <sys/mman.h>
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <array>
#include <atomic>
#include <charconv>
#include <cstdio>
#include <exception>
#include <filesystem>
#include <fstream>
#include <functional>
#include <limits>
#include <new>
#include <optional>
#include <span>
#include <stdexcept>
#include <string>
#include <string_view>
#include <thread>
#include <vector>

#include "balance/Players.h"
#include "battle/hub/BattleTimer.h"
#include "battle/hub/LifeController.h"
#include "battle/hub/ManaController.h"
#include "battle/units/UnitModel.h"
#include "engine/base/Text.h"
#include "engine/files/Log.h"
#include "support/TestBattle.h"

namespace {

using namespace Qarn;

constexpr std::string_view Help = R"(Plays levels without a display, and tells how hard they are.

    balance [LEVEL...] [DIFFICULTY...] [PLAYER...] [SEEDS] [cards] [alone]

    balance                          all levels at all difficulties, by all players, 20 times each
    balance thin_ice normal 100      one level at one difficulty, 100 times
    balance careful cards            also without each card, and with a single kind of tower: how much does each matter?
    balance alone                    without the player's avatar

Difficulties are normal, hard, vorrel and nightmare. Players are
    idle       who only watches,
    greedy     who spends all mana at once, on whatever there is,
    hasty      who does the same, and calls each wave as soon as he can,
    careful    who looks at what is coming, and saves for what helps most.
)";

// What to play. An empty list means everything.
struct Options {
    std::vector<std::string> levels;
    std::vector<LevelDifficulty> difficulties;
    std::vector<PlayStyle> players;
    int seeds = 20;
    bool comparesCards = false, hasAvatar = true;
};

// A level that one player plays with each seed.
struct Trial {
    std::string level;
    LevelDifficulty difficulty;
    PlayStyle player;
    std::string label;
    // Names of cards that the deck lacks. If it doesn't have the first one anyway, nothing is played.
    std::string withoutCards;
};

// Processes share it, so it has no pointers.
struct Outcome {
    bool won = false;
    int mana = 0;  // that is left over
    float seconds = 0;
    int purchases = 0;
    float builtSlots = 0;  // share of the places for towers
    int waves = 0;
    std::array<int, 32> livesLost{};  // in each wave
};

// Returns the value of an enumeration that is written in lower case.
template <class E>
std::optional<E> Find(std::string_view word) {
    for (const E value : Engine::Enum::Values<E>()) {
        if (Engine::ToLower(Engine::Enum::Name(value)) == word) return value;
    }
    return {};
}

// Returns the levels of the game, in the order in which players meet them. Those of arenas come last.
std::vector<std::string> LevelNames() {
    std::vector<std::pair<int, std::string>> levels;
    for (const auto& file : std::filesystem::directory_iterator("content/level")) {
        if (file.path().extension() != ".txt") continue;
        std::ifstream text(file.path());
        for (std::string word; text >> word;) {
            if (int id = 0; word == "level_id_normal" && text >> id) levels.emplace_back(id, file.path().stem());
        }
    }
    std::ranges::sort(levels);
    std::vector<std::string> names;
    for (auto& [id, name] : levels) names.push_back(std::move(name));
    return names;
}

Options Read(std::span<char*> words) {
    Options options;
    for (const std::string_view word : words) {
        int number = 0;
        if (const auto difficulty = Find<LevelDifficulty>(word)) {
            options.difficulties.push_back(*difficulty);
        } else if (const auto player = Find<PlayStyle>(word)) {
            options.players.push_back(*player);
        } else if (word == "cards") {
            options.comparesCards = true;
        } else if (word == "alone") {
            options.hasAvatar = false;
        } else if (std::from_chars(word.data(), word.data() + word.size(), number).ptr == word.data() + word.size()) {
            options.seeds = std::max(number, 1);
        } else if (std::filesystem::exists(fmt::format("content/level/{}.txt", word))) {
            options.levels.emplace_back(word);
        } else {
            throw std::runtime_error(fmt::format("there is no level {}\n\n{}", word, Help));
        }
    }
    const auto fill = [](auto& chosen, auto&& all) {
        if (chosen.empty()) chosen.assign(all.begin(), all.end());
    };
    fill(options.levels, LevelNames());
    fill(options.difficulties, Engine::Enum::Values<LevelDifficulty>());
    fill(options.players, Engine::Enum::Values<PlayStyle>());
    return options;
}

Outcome Play(TestBattle& battle, const Trial& trial, int seed, bool hasAvatar) {
    constexpr float MostSeconds = 1200;
    battle.StartLevel("level/" + trial.level, trial.difficulty, seed, trial.withoutCards, hasAvatar);
    FightController& fight = *battle.fight;
    const auto cards = TestBattle::CardsFor(fight.Level().DifficultyRating());
    const std::string_view first = std::string_view(trial.withoutCards).substr(0, trial.withoutCards.find(' '));
    if (!first.empty() && !std::ranges::count(cards, first, [](auto& card) { return card.second; })) return {};

    const auto player = BattlePlayer::Create(trial.player, fight, seed);
    Outcome outcome{.waves = static_cast<int>(fight.Level().Waves().size())};
    while (!fight.BattleEnded() && fight.BattleTimer().BattleTime() < MostSeconds) {
        player->Act();
        const std::int32_t lives = fight.LifeController().CurrentLife();
        const auto wave = static_cast<std::size_t>(fight.WaveController().CurrentWaveIndex());
        battle.Step(1);
        outcome.livesLost.at(wave) += lives - fight.LifeController().CurrentLife();
    }
    outcome.won = fight.BattleEnded() && fight.LifeController().CurrentLife() > 0;
    outcome.mana = fight.ManaController().CurrentMana();
    outcome.seconds = fight.BattleTimer().BattleTime();
    outcome.purchases = player->Purchases();
    const auto towers = static_cast<float>(fight.TowersController().Towers().size());
    outcome.builtSlots = towers / (towers + static_cast<float>(fight.TowerSlotsController().TowerSlots().size()));
    return outcome;
}

std::vector<Trial> TrialsFor(const Options& options) {
    std::vector<Trial> trials;
    for (const std::string& level : options.levels) {
        for (const LevelDifficulty difficulty : options.difficulties) {
            for (const PlayStyle player : options.players) {
                trials.push_back({level, difficulty, player, Engine::ToLower(Engine::Enum::Name(player)), ""});
                if (!options.comparesCards || player == PlayStyle::IDLE) continue;
                const auto cards = TestBattle::CardsFor(std::numeric_limits<std::int32_t>::max());
                for (const auto& [group, card] : cards) {
                    trials.push_back({level, difficulty, player, fmt::format("  without {}", card), std::string(card)});
                }
                for (const auto& [group, card] : cards) {
                    if (group != CardGroup::TOWER) continue;
                    std::string others;
                    for (const auto& [otherGroup, other] : cards) {
                        if (otherGroup == group && other != card) others += fmt::format("{} ", other);
                    }
                    trials.push_back({level, difficulty, player, fmt::format("  only {}", card), others});
                }
            }
        }
    }
    return trials;
}

// Results that several processes write. There can be only one app in a process, so each plays its own battles.
class SharedOutcomes {
public:
    explicit SharedOutcomes(std::size_t count)
        : size_(sizeof(std::atomic<std::size_t>) + count * sizeof(Outcome)),
          memory_(mmap(nullptr, size_, PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0)) {
        if (memory_ == MAP_FAILED) throw std::runtime_error("there is too little memory");
        next_ = new (memory_) std::atomic<std::size_t>(0);
        outcomes_ = {new (next_ + 1) Outcome[count], count};
    }
    ~SharedOutcomes() { munmap(memory_, size_); }
    SharedOutcomes(const SharedOutcomes&) = delete;

    // Calls `play` for each result, in as many processes as there are cores.
    void Fill(auto&& play) {
        std::vector<pid_t> processes(std::max(std::thread::hardware_concurrency(), 1u));
        for (pid_t& process : processes) {
            process = fork();
            if (process == 0) _exit(Work(play));
        }
        bool failed = false;
        for (const pid_t process : processes) {
            int status = 0;
            failed |= waitpid(process, &status, 0) < 0 || status != 0;
        }
        if (failed) throw std::runtime_error("not all battles could be played");
    }
    std::span<const Outcome> Get() const { return outcomes_; }

private:
    int Work(auto&& play) {
        try {
            Engine::Log::SetWriter([](Engine::LogLevel level, std::string_view line) {
                if (level != Engine::LogLevel::Info) fmt::print(stderr, "{}\n", line);
            });
            TestBattle battle;
            for (std::size_t i; (i = (*next_)++) < outcomes_.size();) outcomes_[i] = play(battle, i);
            return 0;
        } catch (const std::exception& error) {
            fmt::print(stderr, "{}\n", error.what());
            return 1;
        }
    }

    std::size_t size_;
    void* memory_;
    std::atomic<std::size_t>* next_;
    std::span<Outcome> outcomes_;
};

void Print(const Trial& trial, std::span<const Outcome> outcomes) {
    const auto average = [&](auto&& value) {
        double sum = 0;
        for (const Outcome& outcome : outcomes) sum += std::invoke(value, outcome);
        return sum / static_cast<double>(outcomes.size());
    };
    double lost = 0;
    std::string waves;
    for (int wave = 0; wave < outcomes[0].waves; ++wave) {
        const double livesLost = average([&](const Outcome& outcome) { return outcome.livesLost[wave]; });
        lost += livesLost;
        waves += fmt::format("{:5.1f}", livesLost);
    }
    fmt::print("  {:18}{:4.0f}%{:6.1f} {:5.0f}{:6.0f} {:5.1f} {:5.0f}% {}\n", trial.label, 100 * average(&Outcome::won),
               lost, average(&Outcome::mana), average(&Outcome::seconds),
               60 * average(&Outcome::purchases) / average(&Outcome::seconds), 100 * average(&Outcome::builtSlots),
               waves);
}

}  // namespace

int main(int count, char** arguments) {
    const std::span words(arguments + 1, static_cast<std::size_t>(count - 1));
    if (std::ranges::count(words, std::string_view("--help"))) {
        fmt::print("{}", Help);
        return 0;
    }
    try {
        const Options options = Read(words);
        const std::vector<Trial> trials = TrialsFor(options);
        const auto seeds = static_cast<std::size_t>(options.seeds);
        SharedOutcomes outcomes(trials.size() * seeds);
        outcomes.Fill([&](TestBattle& battle, std::size_t i) {
            return Play(battle, trials[i / seeds], static_cast<int>(i % seeds) + 1, options.hasAvatar);
        });
        for (std::size_t i = 0; i < trials.size(); ++i) {
            const Trial& trial = trials[i];
            if (i == 0 || trial.level != trials[i - 1].level || trial.difficulty != trials[i - 1].difficulty) {
                fmt::print("{:21}won  lost  mana  time  buys slots  lives lost in each wave\n",
                           fmt::format("{} {}", trial.level, Engine::ToLower(Engine::Enum::Name(trial.difficulty))));
            }
            const auto results = outcomes.Get().subspan(i * seeds, seeds);
            if (results[0].waves > 0) Print(trial, results);
        }
    } catch (const std::exception& error) {
        fmt::print(stderr, "{}\n", error.what());
        return 1;
    }
}
