#include <algorithm>
#include <atomic>
#include <string>

#include "config/LibMissionsData.h"
#include "config/LibQuestsData.h"
#include "config/LibraryManager.h"
#include "network/NetworkTimeManager.h"
#include "quests/MissionsManager.h"
#include "quests/QuestManager.h"
#include "screens/missions/MissionItemView.h"
#include "screens/missions/MissionsClaimAllPopup.h"
#include "screens/missions/MissionsGameStateController.h"
#include "screens/missions/MissionsPopup.h"
#include "screens/quests/QuestSlotView.h"
#include "shop/VipManager.h"
#include "support/GameProcess.h"
#include "support/LobbyTest.h"
#include "support/TemporaryFolder.h"
#include "ui/messages/YesNoPopup.h"
#include "ui/rewards/RewardsPopup.h"

namespace Qarn {
namespace {

// What the games tell the test.
struct Report {
    std::atomic<int> seconds = 0;
    std::atomic<int> expectedGold = 0, gold = -1;
    std::atomic<int> expectedGems = 0, gems = -1;  // without those that were paid for skips
    std::atomic<int> cardsOnMissions = 0, cardsOnTwoMissions = 0;
};

std::int32_t CountOf(RewardItemType type, const RewardItemList& rewards) {
    std::int32_t count = 0;
    for (const RewardItem& reward : rewards) count += reward.type == type ? reward.count : 0;
    return count;
}

// Does all that the notice board and the map table offer, and taps every button three times.
class Game final : LobbyTest {
public:
    explicit Game(const std::string& folder) : LobbyTest({.playerFolder = folder}) {}

    // All quests are completed, and half of the missions.
    void Earn(Report& report) {
        Save().SetAvatarLevel(30);
        VipManager::AddCompensationPoints(1200);
        Save().AddCurrency(CurrencyType::Gems, 2000, "Test");
        Quests().Update();
        Missions().CheckMissionsState();
        report.expectedGold = Save().GetCurrency(CurrencyType::Gold);
        report.expectedGems = Save().GetCurrency(CurrencyType::Gems);
        const auto expect = [&](const RewardItemList& rewards) {
            report.expectedGold += CountOf(RewardItemType::GOLD, rewards);
            report.expectedGems += CountOf(RewardItemType::GEMS, rewards);
        };
        for (auto& [key, slot] : Save().GetQuestsProgress().SlotsProgress()) {
            if (!slot.Quest()) continue;  // the player hasn't met the enemies for it
            slot.Quest()->Complete();
            expect({Configuration().QuestsData().GetQuestSlotByKey(key)->reward});
        }
        MissionsManager::CardIdents all;
        for (const Card* card : Missions().GetAvailableCards()) all.emplace_back(card->CardDescriptor().Ident());
        const std::vector<std::string> slots = Missions().GetAvailableMissionSlotKeys();
        for (std::size_t i = 0; i < slots.size(); i += 2) {
            MissionSlotProgress back = *Save().GetMissionsProgress().GetMissionSlotProgress(slots[i]);
            back.cards = all;
            back.finishDate = NetworkTimeManager::Instance().CurrentTime();
            Save().GetMissionsProgress().SetMissionSlotProgress(slots[i], back);
            expect(Missions().GetMissionForSlot(slots[i])->rewards);
        }
        Store();
    }

    // Ends when nothing is left to do.
    void Play(Report& report) {
        for (const GameStateId screen : {GameStateId::Quests, GameStateId::Missions}) {
            Manager().GoTo(screen);
            PlayUntilIdle(report.seconds, [this] { return Act(); });
        }
        report.gold = Save().GetCurrency(CurrencyType::Gold);
        report.gems = Save().GetCurrency(CurrencyType::Gems) + GemsPaidForSkips();
        std::vector<FuseEvolveCardIdent> sent;
        for (const std::string& slot : Missions().GetAvailableMissionSlotKeys()) {
            for (const Card* card : MissionsManager::GetCardsOnMission(slot)) {
                const FuseEvolveCardIdent ident = card->CardDescriptor().Ident();
                report.cardsOnTwoMissions += std::ranges::count(sent, ident) > 0;
                sent.push_back(ident);
            }
        }
        report.cardsOnMissions = static_cast<int>(sent.size());
    }

private:
    static QuestManager& Quests() { return *GameManager::Instance()->QuestManager(); }
    static MissionsManager& Missions() { return *GameManager::Instance()->MissionsManager(); }
    static const GameConfigs::LibraryManager& Configuration() { return *GameManager::Instance()->LibraryManager(); }

    // Each skip of a slot costs more than the one before. The save knows how many there were.
    static std::int32_t GemsPaidForSkips() {
        std::int32_t gems = 0;
        for (const auto& [key, slot] : Configuration().QuestsData().QuestSlotsDictionary()) {
            const std::int32_t skips = QuestManager::GetDailyResetCountByQuestSlotKey(key);
            gems += slot.refreshGemsCost * skips * (skips + 1) / 2;
        }
        return gems;
    }

    // Returns false if there is nothing to tap now.
    bool Act() {
        if (Tap<RewardsPopup>("Claim") || Tap<UI::YesNoPopup>("Yes") || Tap<MissionsClaimAllPopup>("Close"))
            return true;
        if (auto* popup = Shown<MissionsPopup>()) return SendCards(*popup);
        if (Tap<QuestSlotView>("Claim") || Tap<QuestSlotView>("Skip") || Tap<QuestSlotView>("Abandon")) return true;
        const auto* table = Shown<MissionsGameStateController>();
        if (!table || !table->Object().IsActive()) return false;
        const bool isAnyOver = IsAnyMission(MissionState::Over);
        if (isAnyOver && random_.Next(2)) return Tap<MissionsGameStateController>("ClaimAll");
        const auto tiles = table->Object().GetAllInChildren<MissionItemView>();
        const std::size_t tile = isAnyOver ? 0 : hopeless_;
        if (tile >= tiles.size() || !(isAnyOver || IsAnyMission(MissionState::InactiveSeen))) return false;
        tiles[tile]->Object().Require<Engine::Button>().Tap();
        return true;
    }
    bool SendCards(MissionsPopup& popup) {
        if (!popup.IsOpen()) return false;
        if (popup.Part("Conclude").IsActive()) {
            return Tap<MissionsPopup>("Conclude");
        }
        Tap<MissionsPopup>(random_.Next(2) ? "AutoFill" : "SmartFill");
        if (Tap<MissionsPopup>("Deploy")) return true;
        popup.Close();  // no card is left for it
        ++hopeless_;
        return true;
    }
    static bool IsAnyMission(MissionState state) {
        return std::ranges::any_of(Missions().GetAvailableMissionSlotKeys(),
                                   [=](const std::string& key) { return Missions().GetSlotState(key) == state; });
    }
    // Returns false if there is no such button now.
    template <class Menu>
    static bool Tap(std::string_view name) {
        for (const auto& root : Engine::Scenes::Active().Roots()) {
            for (const Menu* menu : root->template GetAllInChildren<Menu>()) {
                if (LobbyTest::Tap(menu->Object(), name, 3)) return true;
            }
        }
        return false;
    }
    void TestBody() override {}

    Engine::Random random_{static_cast<int>(getpid())};
    std::size_t hopeless_ = 0;  // missions at the top of the list that the player has no cards for
};

// The game is killed again and again while the player claims, skips, gives up and sends, and opened again.
TEST(KilledQuests, EachRewardIsGivenAndEachSkipPaidOnce) {
    const SharedMemory<Report> report;
    const Engine::TemporaryFolder folder;
    ASSERT_TRUE(RunGameProcess([&] { Game(folder.Path()).Earn(*report); }));
    EXPECT_GE(KillAndRunGameProcesses([&] { Game(folder.Path()).Play(*report); }, report->seconds, 8, 4), 3);
    EXPECT_EQ(report->gold, report->expectedGold);
    EXPECT_EQ(report->gems, report->expectedGems);
    EXPECT_GT(report->cardsOnMissions, 0);  // few of a new player's cards fit the missions that they get
    EXPECT_EQ(report->cardsOnTwoMissions, 0);
}

}  // namespace
}  // namespace Qarn
