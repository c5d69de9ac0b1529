#include <gtest/gtest.h>
#include <sys/mman.h>
#include <sys/wait.h>
#include <unistd.h>

#include <atomic>
#include <new>
#include <string>

#include "audio/AudioManager.h"
#include "config/LibMissionsData.h"
#include "config/LibQuestsData.h"
#include "config/LibraryManager.h"
#include "engine/App.h"
#include "engine/base/Random.h"
#include "engine/scene/Scene.h"
#include "engine/ui/controls/Button.h"
#include "framework/extensions/EngineExtensions.h"
#include "network/AccountManager.h"
#include "network/NetworkTimeManager.h"
#include "quests/MissionsManager.h"
#include "quests/QuestManager.h"
#include "save/PlayerSaveData.h"
#include "screens/GameStateManager.h"
#include "screens/missions/MissionItemView.h"
#include "screens/missions/MissionsPopup.h"
#include "screens/quests/QuestSlotView.h"
#include "shell/GameManager.h"
#include "support/Await.h"
#include "support/GameProcess.h"
#include "support/TemporaryFolder.h"
#include "ui/rewards/RewardsPopup.h"

namespace Qarn {
namespace {

// What the games tell the test, in memory that all share.
struct Report {
    std::atomic<int> claims = 0;
    std::atomic<int> expected = 0, gold = -1;
};

std::int32_t GoldIn(const RewardItemList& rewards) {
    std::int32_t gold = 0;
    for (const RewardItem& reward : rewards) gold += reward.type == RewardItemType::GOLD ? reward.count : 0;
    return gold;
}

// Claims completed quests and missions on their screens.
class Game {
public:
    explicit Game(const std::string& folder) : app_({.playerFolder = folder}) {
        Engine::Await(app_, Engine::Scenes::Load("Bootstrap"));
        game_ = GameManager::Instance();
        game_->AudioManager()->ToggleMusic(false);
        game_->AudioManager()->ToggleSfx(false);
        Engine::Await(app_, game_->LoadPlayer());
    }

    // All quests are completed, and all cards are back.
    void Earn(Report& report) {
        PlayerSaveData& save = *GameManager::PlayerSave();
        save.SetAvatarLevel(30);
        game_->QuestManager()->Update();
        game_->MissionsManager()->CheckMissionsState();
        report.expected = save.GetCurrency(CurrencyType::Gold);
        for (auto& [key, slot] : save.GetQuestsProgress().SlotsProgress()) {
            if (!slot.Quest()) continue;  // the player hasn't met the enemies for it
            slot.Quest()->Complete();
            report.expected += GoldIn({game_->LibraryManager()->QuestsData().GetQuestSlotByKey(key)->reward});
        }
        MissionsManager::CardIdents all;
        for (const Card* card : MissionsManager::GetAvailableCards()) all.emplace_back(card->CardDescriptor().Ident());
        for (const std::string& key : game_->MissionsManager()->GetAvailableMissionSlotKeys()) {
            MissionSlotProgress back = *save.GetMissionsProgress().GetMissionSlotProgress(key);
            back.cards = all;
            back.finishDate = NetworkTimeManager::Instance().CurrentTime();
            save.GetMissionsProgress().SetMissionSlotProgress(key, back);
            report.expected += GoldIn(game_->MissionsManager()->GetMissionForSlot(key)->rewards);
        }
        game_->AccountManager()->StorePlayerSave();
        // The server answers on another thread.
        for (int i = 0; i < 200; ++i) {
            usleep(10'000);
            app_.Step(0.01f);
        }
    }

    // Ends when nothing is left to claim.
    void Play(Report& report) {
        game_->ChangeGameState(GameStateId::Quests);
        for (int idle = 0; idle < 60; ++idle) {
            app_.Step(0.05f);
            if (TapTwice<RewardsPopup>("Claim")) {
                idle = 0;
            } else if (TapTwice<MissionsPopup>("Conclude")) {
                ++report.claims;
                idle = 0;
            } else if (TapTwice<QuestSlotView>("Claim")) {
                ++report.claims;
                idle = 0;
            } else if (idle == 20) {
                game_->ChangeGameState(GameStateId::Missions);
            } else if (idle > 30 && !Engine::Scenes::FindComponent<MissionsPopup>() && IsAnyMissionOver()) {
                Engine::Scenes::FindComponent<MissionItemView>()->Object().Require<Engine::Button>().Tap();
                idle = 0;
            }
        }
        report.gold = GameManager::PlayerSave()->GetCurrency(CurrencyType::Gold);
    }

private:
    // Returns false if there is no such button now.
    template <class Menu>
    bool TapTwice(std::string_view name) {
        for (const auto& root : Engine::Scenes::Active().Roots()) {
            for (const Menu* menu : root->template GetAllInChildren<Menu>()) {
                auto& button =
                    Brimwick::Extensions::RequireBelow(menu->Object(), name).template Require<Engine::Button>();
                if (!button.Object().IsActive() || !button.IsInteractable()) continue;
                button.Tap();
                button.Tap();
                return true;
            }
        }
        return false;
    }
    bool IsAnyMissionOver() const {
        const MissionsManager& missions = *game_->MissionsManager();
        return std::ranges::any_of(missions.GetAvailableMissionSlotKeys(), [&](const std::string& key) {
            return missions.GetSlotState(key) == MissionState::Over;
        });
    }

    Engine::App app_;
    GameManager* game_ = nullptr;
};

// The game is killed again and again while the player claims rewards, and opened again.
TEST(KilledQuests, EachRewardIsGivenOnce) {
    void* memory = mmap(nullptr, sizeof(Report), PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0);
    Report& report = *new (memory) Report;
    const Engine::TemporaryFolder folder;
    const auto finish = [](pid_t game) {
        int status = 0;
        waitpid(game, &status, 0);
        return status;
    };
    ASSERT_EQ(finish(StartGameProcess([&] {
                  Game(folder.Path()).Earn(report);
                  _exit(0);
              })),
              0);
    const auto play = [&] {
        return StartGameProcess([&] {
            Game(folder.Path()).Play(report);
            _exit(0);
        });
    };
    Engine::Random random(static_cast<int>(getpid()));
    for (int i = 0; i < 6; ++i) {
        const int claims = report.claims;
        if (!KillGameProcess(play(), report.claims, claims + 1 + random.Next(3), random)) break;
    }
    ASSERT_EQ(finish(play()), 0);
    EXPECT_GE(report.claims, 6);
    EXPECT_EQ(report.gold, report.expected);
    munmap(memory, sizeof(Report));
}

}  // namespace
}  // namespace Qarn
