#include "balance/Trials.h"

#include <fmt/format.h>
#include <sched.h>
#include <sys/mman.h>
#include <sys/wait.h>
#include <unistd.h>

#include <atomic>
#include <cstdio>
#include <exception>
#include <filesystem>
#include <fstream>
#include <new>
#include <stdexcept>
#include <string_view>

#include "battle/deck/ReadyDeck.h"
#include "battle/hub/BattleTimer.h"
#include "battle/hub/LifeController.h"
#include "battle/hub/ManaController.h"
#include "engine/files/Log.h"
#include "support/CampaignLevels.h"
#include "support/TestBattle.h"

namespace Qarn {

namespace {

Outcome Play(TestBattle& battle, const Trial& trial, int seed) {
    constexpr float MostSeconds = 1200;
    const std::string path = "level/" + trial.level;
    battle.picksDeck = trial.player == PlayStyle::AUTOPLAY;
    battle.isBeginner = trial.isBeginner;
    battle.chosenCards = trial.deck;
    battle.StartLevel(path, trial.difficulty, seed, trial.withoutCards, trial.hasAvatar, trial.powerLevel);
    FightController& fight = *battle.fight;
    std::vector<Card> readyDeck;
    if (trial.hasReadyDeck) {
        readyDeck = ReadyDeckFor(path, fight.Level().DifficultyRating());
        fight.ResetLevelForBattleRestart();
        fight.StartFight({readyDeck.begin(), readyDeck.end()}, trial.hasAvatar ? &battle.Avatar() : nullptr);
    }
    const auto cards = TestBattle::CardsFor(trial.isBeginner ? 1000 : fight.Level().DifficultyRating());
    const std::string_view first = std::string_view(trial.withoutCards).substr(0, trial.withoutCards.find(' '));
    if (!first.empty() && !std::ranges::count(cards, first, [](auto& card) { return card.second; })) return {};

    const auto player = BattlePlayer::Create(trial.player, fight, seed);
    Outcome outcome{.lives = fight.LifeController().CurrentLife(),
                    .waves = static_cast<int>(fight.Level().Waves().size()),
                    .isArena = fight.Level().IsArena()};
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

    // Calls `play` for each result, in as many processes as there are cores that it may use.
    void Fill(auto&& play) {
        cpu_set_t cores;
        CPU_ZERO(&cores);
        sched_getaffinity(0, sizeof(cores), &cores);
        std::vector<pid_t> processes(static_cast<std::size_t>(std::max(CPU_COUNT(&cores), 1)));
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
            LogOnlyErrors();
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

}  // namespace

std::vector<Outcome> PlayAll(std::span<const Trial> trials, int seeds) {
    const auto count = static_cast<std::size_t>(seeds);
    SharedOutcomes outcomes(trials.size() * count);
    outcomes.Fill([&](TestBattle& battle, std::size_t i) {
        return Play(battle, trials[i / count], static_cast<int>(i % count) + 1);
    });
    return {outcomes.Get().begin(), outcomes.Get().end()};
}

std::vector<std::string> LevelNames() {
    std::vector<std::pair<std::size_t, std::string>> levels;
    for (const auto& file : std::filesystem::directory_iterator("content/level")) {
        if (file.path().extension() != ".txt") continue;
        std::ifstream text(file.path());
        const std::string name = file.path().stem();
        for (std::string word; text >> word;) {
            if (word == "level_id_normal") levels.emplace_back(VictoriesBefore(name), name);
        }
    }
    std::ranges::sort(levels);
    std::vector<std::string> names;
    for (auto& [victories, name] : levels) names.push_back(std::move(name));
    return names;
}

void LogOnlyErrors() {
    Engine::Log::SetWriter([](Engine::LogLevel level, std::string_view line) {
        if (level != Engine::LogLevel::Info) fmt::print(stderr, "{}\n", line);
    });
}

}  // namespace Qarn
