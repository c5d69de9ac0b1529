/*
 * Runs the game's managers against real content and the game's own server, from loading the
 * configuration to logging in, storing, paying and ending the game. Loading the scene "Bootstrap"
 * creates the managers, and the tests then reach them through GameManager::Instance(). LoadPlayer
 * must have finished before a test uses the player's save. Nothing moves by itself: promises,
 * timers and requests advance only while a test steps the app, through Step, Await or StepWhile.
 */
#include "shell/GameManager.h"

#include <gmock/gmock.h>

#include <algorithm>
#include <filesystem>
#include <stdexcept>
#include <utility>

#include "cards/Card.h"
#include "cards/avatar/ExperienceManager.h"
#include "cards/library/FuseEvolveCardLibrary.h"
#include "config/LibConstantsData.h"
#include "config/LibDefaultPlayerSaveData.h"
#include "config/LibShopItemsData.h"
#include "config/LibraryManager.h"
#include "config/remote/RemoteConfigManager.h"
#include "engine/App.h"
#include "engine/Time.h"
#include "engine/async/Workers.h"
#include "engine/files/PlayerFiles.h"
#include "engine/services/AdsStandIn.h"
#include "engine/text/Label.h"
#include "framework/tasks/EngineMainScheduler.h"
#include "inbox/InboxManager.h"
#include "localization/LocalizationManager.h"
#include "network/AccountManager.h"
#include "network/DefaultApiServer.h"
#include "network/NetworkTimeManager.h"
#include "network/PingManager.h"
#include "network/RemotePlayerSaveManager.h"
#include "network/ServerConnection.h"
#include "save/PlayerSaveData.h"
#include "shell/GlobalNotifier.h"
#include "shell/ScreenEvents.h"
#include "shell/input/EscManager.h"
#include "shell/input/WaitingForNetworkManager.h"
#include "shell/pooling/PoolingManager.h"
#include "shell/timing/DelayedExecutionManager.h"
#include "shop/ads/VideoAdManager.h"
#include "shop/purchases/IAPManager.h"
#include "support/Await.h"
#include "support/CapturedLog.h"
#include "support/TemporaryFolder.h"
#include "ui/PopupManager.h"
#include "ui/purchases/Purchase.h"

namespace Qarn {
namespace {

using namespace Engine;

// Tests of the managers in the scene "Bootstrap".
class GameManagerTest : public testing::Test {
protected:
    // The app is a member, so it exists before this body runs. The scene must be loaded before a
    // test asks for GameManager::Instance().
    GameManagerTest() { Await(app_, Scenes::Load("Bootstrap")); }

    App app_;
};

TEST_F(GameManagerTest, LoadsTheConfigurationAndAllCards) {
    GameManager& game = *GameManager::Instance();
    Await(app_, game.ConfigurationLoaded());
    // Each start card must be known to the library and have upgrade materials, as a missing
    // upgrade file would otherwise show only as an empty cost.
    for (const auto& card : game.LibraryManager()->DefaultPlayerSaveData().StartCards()) {
        const FuseEvolveCardDescriptor* descriptor = game.FuseEvolveCardLibrary()->GetCardDescriptor(card.CardIdent());
        ASSERT_TRUE(descriptor) << card.CardIdent().GetLoggingString();
        EXPECT_FALSE(Card(*descriptor).GetUpgradeCost().materials.empty()) << "the upgrade file is missing";
    }
    // A save made straight from the default data, without a login or a server.
    PlayerSaveData newPlayer(game.LibraryManager()->DefaultPlayerSaveData());
    FuseEvolveCardSaveData& cards = newPlayer.GetFuseEvolveCardSaveData();
    EXPECT_EQ(cards.GetAllCards().size(), 6u);
    EXPECT_EQ(cards.GetBattleDeckCards(BattleDeckIndex::Neutral).size(), 4u) << "as many as there are open slots";
    EXPECT_GT(RemoteConfigManager::Instance().EnergyRegenRemoteConfig().EnergyRechargeSeconds(), 0);
    EXPECT_FALSE(LocalizationManager::GetLanguageInfo(GameLanguage::English).LanguageName().empty());
}

// The game must not log in then.
TEST(GameManager, TellsIfTheConfigurationHasAnError) {
    const TemporaryFolder content;
    std::filesystem::copy("content", content.Path(), std::filesystem::copy_options::recursive);
    // A word where a number belongs. The rest of the copied content stays intact, so the message
    // must name just this file.
    content.Write("GameConfigs/GameConfigDefaultPlayerSave.json", R"({"StartAvatarLevel": "one"})");
    App app({.contentFolder = content.Path()});
    const CapturedLog log;
    // The scene itself still loads; the error comes only from the promise of ConfigurationLoaded.
    Await(app, Scenes::Load("Bootstrap"));
    EXPECT_THAT(
        [&] { Await(app, GameManager::Instance()->ConfigurationLoaded()); },
        testing::ThrowsMessage<std::runtime_error>("the configuration has errors: GameConfigDefaultPlayerSave"));
}

// The player ends the game at once, each time, and some files are damaged or lost meanwhile.
TEST(GameManager, KeepsThePlayerFromRunToRun) {
    const TemporaryFolder folder;
    std::int32_t gold = 0;
    std::string user;
    // Run 0 makes the player and run 1 must find the same one. Run 2 starts with broken
    // credentials and must still keep the user and the gold. Run 3 starts without the server's
    // database: the gold must survive, but the user id is not compared, as it may be a new one.
    for (int run = 0; run < 4; ++run) {
        if (run == 2) folder.Write("new/credentials.json", "{");
        if (run == 3) {
            for (const char* file : {"server.db", "server.db-wal", "server.db-shm"}) {
                std::filesystem::remove(folder.Path() + "/new/" + file);
            }
        }
        // The app lives for one pass of the loop, so its destruction ends the run and only the
        // files in the folder reach the next one.
        App app({.playerFolder = folder.Path() + "/new"});
        Await(app, Scenes::Load("Bootstrap"));
        Await(app, GameManager::Instance()->LoadPlayer());
        PlayerSaveData& save = *GameManager::PlayerSave();
        if (run > 0) EXPECT_EQ(save.GetCurrency(CurrencyType::Gold), gold);
        // Puts the current id into user and returns the one of the run before.
        const std::string lastUser = std::exchange(user, GameManager::Instance()->PlayerSaveManager()->GetUserId());
        if (run == 1 || run == 2) EXPECT_EQ(user, lastUser);
        save.AddCurrency(CurrencyType::Gold, 1, "Test");
        gold = save.GetCurrency(CurrencyType::Gold);
        // No frame is stepped after the coin was added, so the pause alone must get it to disk for
        // the next run.
        app.SetPaused(true);
    }
}

TEST_F(GameManagerTest, WaitingForTheNetworkCoversTheScreenAndBlocksTheBackKey) {
    // Stands for a screen below the waiting screen and counts the presses of the back key that get
    // through to it.
    struct : Engine::WeakTarget, IEscProcessor {
        void HandleEscKey() override { ++presses; }
        int presses = 0;
    } screen;
    EscManager& escManager = *GameManager::Instance()->EscManager();
    escManager.PushProcessor(screen);
    WaitingForNetworkManager& manager = *GameManager::Instance()->WaitingForNetworkManager();
    const SceneObject& popups = UI::PopupManager::Instance()->GetPopupsHolder();

    // Hiding when nothing is shown must change nothing, or a counter below zero could swallow the
    // next show.
    manager.HideWaitingScreen();
    manager.ShowWaitingScreen();
    // Shows are not counted: the second adds no second screen, and a single hide below ends both.
    manager.ShowWaitingScreen();
    EXPECT_EQ(popups.Children().size(), 1u);
    escManager.ProcessEsc();
    EXPECT_EQ(screen.presses, 0);
    manager.HideWaitingScreen();
    // The children are counted after a frame, so the screen need not vanish within the call that
    // hides it.
    app_.Step(0.01f);
    EXPECT_EQ(popups.Children().size(), 0u);
    escManager.ProcessEsc();
    EXPECT_EQ(screen.presses, 1);

    // The menu with the waiting screen is destroyed before the server answers.
    SceneObject& menu = SceneObject::Create("menu");
    UI::PopupManager::Instance()->SetPopupsHolder(menu);
    manager.ShowWaitingScreen();
    EXPECT_EQ(menu.Children().size(), 1u);
    // Takes the waiting screen along with its parent. HideWaitingScreen must cope with that and
    // still give the back key back to the screen below, which makes the second press.
    DestroyNow(menu);
    manager.HideWaitingScreen();
    escManager.ProcessEsc();
    EXPECT_EQ(screen.presses, 2);
    // Once the menu is gone, the manager falls back to the holder it had before.
    EXPECT_EQ(&UI::PopupManager::Instance()->GetPopupsHolder(), &popups);
}

TEST_F(GameManagerTest, LoadsThePlayerFromItsOwnServer) {
    GameManager& game = *GameManager::Instance();
    Await(app_, game.LoadPlayer());
    ASSERT_TRUE(GameManager::PlayerSave());
    // StepWhile steps frames as long as the condition holds, so this waits until the server's
    // answer has turned IsInChina to false.
    StepWhile(app_, [&] { return game.ApiServer()->IsInChina(); });
    const Json news = Await(app_, game.ApiServer()->GetInboxMessages(0));
    EXPECT_TRUE(news[0]["Titles"].Has("English"));
    EXPECT_TRUE(Await(app_, game.ApiServer()->GetInvasions()).Has("UpcomingInvasion"));
    StepWhile(app_, [&] { return !game.PingManager()->IsLastPingSucceeded(); });
}

TEST_F(GameManagerTest, StoresWhatThePlayerGets) {
    GameManager& game = *GameManager::Instance();
    Await(app_, game.LoadPlayer());
    int stores = 0;
    // Other requests succeed too, such as pings; only those that store the save are counted.
    game.ApiServer()->NetworkRequestSucceeded.Add(
        &game, [&](NetworkRequestType type) { stores += type == NetworkRequestType::Save; });
    const auto earn = [] { GameManager::PlayerSave()->AddCurrency(CurrencyType::Gold, 1, "Test"); };
    // Lets the given time pass in steps of 0.1 seconds and returns how many stores succeeded in
    // it, setting the count back to zero. Workers::Finish waits for background work in each step,
    // so the result does not depend on the speed of the machine. The last step of length zero lets
    // the app handle what the final work has left, without moving time on.
    const auto storesAfter = [&](float seconds) {
        for (float time = 0; time < seconds; time += 0.1f) {
            app_.Step(0.1f);
            Workers::Finish();
        }
        app_.Step(0);
        return std::exchange(stores, 0);
    };
    storesAfter(6);  // the energy of a new player
    const std::int32_t gold = GameManager::PlayerSave()->GetCurrency(CurrencyType::Gold);
    earn();
    // A change waits before it is stored: nothing happens in the first 4 seconds, then one store
    // follows within the next 2. The second coin neither starts the wait anew nor causes a store
    // of its own, and the wait goes on although the game time stands still.
    EXPECT_EQ(storesAfter(4), 0);
    Engine::Time::SetScale(0);  // a battle is paused
    earn();
    EXPECT_EQ(storesAfter(2), 1);
    // Without a new change there is nothing to store.
    EXPECT_EQ(storesAfter(6), 0);
    // This level of dirtiness skips the wait of several seconds.
    GameManager::PlayerSave()->SetDataDirtiness(PlayerSaveData::Dirtiness::DirtyForceSaveAtEndOfFrame);
    EXPECT_EQ(storesAfter(1), 1);

    // The pause must write the file both when no store is under way and when one has just begun,
    // whose success is not yet known.
    for (const bool isStoring : {false, true}) {
        earn();
        if (isStoring) game.AccountManager()->StorePlayerSave();
        app_.SetPaused(true);
        EXPECT_TRUE(PlayerFiles::Exists("save.pending.json")) << "the system may end a paused app";
        app_.SetPaused(false);
        EXPECT_GT(storesAfter(1), 0);
    }
    earn();
    Await(app_, game.AccountManager()->LogIn());
    // Five coins were earned since gold was read: two before the loop, two in it and one just
    // before this login, which must not replace the save before that coin is stored.
    EXPECT_EQ(GameManager::PlayerSave()->GetCurrency(CurrencyType::Gold), gold + 5);

    // Somebody whose account is gone can still play.
    const std::string oldUser = game.PlayerSaveManager()->GetUserId();
    Await(app_, game.ApiServer()->DeleteUser());
    earn();
    Await(app_, game.AccountManager()->LogIn());
    EXPECT_TRUE(PlayerFiles::Exists("save.left.json")) << "what could not be stored is kept";
    EXPECT_NE(game.PlayerSaveManager()->GetUserId(), oldUser);
    // The new account starts with the same gold as the first one did, so the coin earned after the
    // deletion is not carried over.
    EXPECT_EQ(GameManager::PlayerSave()->GetCurrency(CurrencyType::Gold), gold);
}

TEST_F(GameManagerTest, KeepsChangesOnTheDeviceWhileTheServerDoesNotAnswer) {
    struct SlowServer final : IRequestExecutor {
        Promise<HttpResponse> Execute(HttpRequest request) override {
            // While answers is false, the caller gets a promise that is never settled, like a
            // request without a reply or an error.
            return answers ? server->Execute(std::move(request)) : Promise<HttpResponse>();
        }
        std::unique_ptr<IRequestExecutor> server;
        bool answers = true;
    };
    GameManager& game = *GameManager::Instance();
    Await(app_, game.ConfigurationLoaded());
    ServerConnection connection = ServerConnection::To("", *game.LibraryManager());
    auto executor = std::make_unique<SlowServer>();
    // The reference is taken before the ownership moves into the connection, so that the test can
    // still switch the answers off.
    SlowServer& server = *executor;
    // Wraps the executor: the connection now owns the SlowServer, which in turn owns the executor
    // that was there before.
    server.server = std::exchange(connection.executor, std::move(executor));
    // Must come before LoadPlayer, so that the login already goes through the wrapper.
    game.ConnectTo(std::move(connection));
    Await(app_, game.LoadPlayer());

    server.answers = false;
    // Each round lasts longer than the wait before a store. The first store never ends, yet the
    // coins of the later rounds must reach the file as well.
    for (int i = 0; i < 3; ++i) {
        GameManager::PlayerSave()->AddCurrency(CurrencyType::Gold, 1, "Test");
        for (float time = 0; time < 6; time += 0.1f) app_.Step(0.1f);
        Workers::Finish();
        const int gold = GameManager::PlayerSave()->GetCurrency(CurrencyType::Gold);
        // The save sits in the file as a string within JSON, so its quotes are escaped. If there
        // is no file, the empty text makes the check fail with a readable message.
        EXPECT_THAT(PlayerFiles::Read("save.pending.json").value_or(""),
                    testing::HasSubstr("\\\"Gold\\\":" + std::to_string(gold)));
    }
}

// What the player pays or gets while they log in again would be lost with the old save.
TEST_F(GameManagerTest, NothingEntersTheOldSaveDuringALogin) {
    GameManager& game = *GameManager::Instance();
    Await(app_, game.LoadPlayer());
    // The video counts as watched to the end at once, so the reward is due as soon as PlayAd has
    // run.
    dynamic_cast<AdsStandIn&>(Ads::Instance()).SetVideo([] { return Promise<AdResult>::Resolved(AdResult::Finished); });
    VideoAdManager& ads = VideoAdManager::Instance();
    StepWhile(app_, [&] { return !ads.IsAdsReady(VideoAdType::ENERGY); });
    const auto& [id, annuity] = *game.LibraryManager()->AnnuitiesData().GemsAnnuities().begin();
    const DateTime yesterday = NetworkTimeManager::Instance().CurrentTime() - TimeSpan::FromDays(1);
    const auto amounts = [] {
        PlayerSaveData& save = *GameManager::PlayerSave();
        return std::pair(save.GetCurrency(CurrencyType::Energy), save.GetCurrency(CurrencyType::Gems));
    };
    // Dated one day back, so that the gems of one day are due.
    GameManager::PlayerSave()->GetAnnuitiesSaveData().AddGemsAnnuity(id, {annuity, yesterday});
    // Enough for the price of 10 below, so a refused payment cannot be due to a lack of gems.
    GameManager::PlayerSave()->AddCurrency(CurrencyType::Gems, 100, "Test");
    const auto [energy, gems] = amounts();

    // Not awaited yet: the payment, the annuity and the ad must all happen while this login is
    // running.
    const Promise<> login = game.LoadPlayer();
    // Steps until the login has locked the save.
    StepWhile(app_, [] { return AccountManager::CanChangePlayerSave(); });
    Pay({.price = {RewardItemType::GEMS, 10, {}}, .logContext = "Test", .onSucceeded = [] { FAIL(); }});
    GlobalNotifier::Instance().Trigger(GameStateSceneLoadedEvent("Lobby"));
    Await(app_, ads.PlayAd(VideoAdType::ENERGY));
    EXPECT_EQ(amounts(), std::pair(energy, gems));
    // Shows that the amounts above were really compared during the login and not after it.
    EXPECT_FALSE(login.IsSettled());

    Await(app_, login);
    // The energy of the ad was held back and is now in the new save. The gems are unchanged, as
    // the payment was dropped and not postponed.
    EXPECT_EQ(
        amounts(),
        std::pair(energy + game.LibraryManager()->ConstantsData().LibVideoAdData().EnergyVideoAdRewardAmount(), gems))
        << "the reward of the ad comes later";
    // The event during the login gave nothing and used nothing up, so the same event now still
    // makes the gems of that day claimable.
    GlobalNotifier::Instance().Trigger(GameStateSceneLoadedEvent("Lobby"));
    InboxManager::ClaimRewards(InboxManager::ClaimableMessages());
    EXPECT_EQ(amounts().second, gems + annuity.gemsPerDay);
}

TEST_F(GameManagerTest, TheStoreSellsAllProducts) {
    GameManager& game = *GameManager::Instance();
    Await(app_, game.LoadPlayer());
    Await(app_, game.IAPManager()->Start());
    const std::vector<std::string> ids = IAPManager::ProductIds(*game.LibraryManager());
    // An empty list would let the loop below pass without checking anything.
    EXPECT_GT(ids.size(), 20u);
    for (const std::string& id : ids) {
        EXPECT_TRUE(game.IAPManager()->GetProduct(id)) << id << " has no price";
        const auto* offer = game.LibraryManager()->SpecialOffersData().GetItemForIapId(id);
        // Churning offers are the one exception: Rewardable::Of must have no fixed reward for
        // their ids, while every other product needs one.
        const bool hasDrawnCard = offer && offer->slot == SpecialOfferSlot::Churning;
        EXPECT_EQ(Rewardable::Of(id).has_value(), !hasDrawnCard) << id;
    }
}

TEST_F(GameManagerTest, LearnsTheExperienceOfTheMonth) {
    GameManager& game = *GameManager::Instance();
    Await(app_, game.LoadPlayer());
    ExperienceManager& manager = *game.ExperienceManager();
    // Waits for zero first, so that the 500 at the end can only come from the experience added
    // here.
    StepWhile(app_, [&] { return manager.MonthlyXp() != 0; });
    manager.AddAvatarExperience(500, true);
    // A login stores pending changes first, so the total that UpdateMonthlyXp asks for afterwards
    // includes the 500.
    Await(app_, game.AccountManager()->LogIn());
    manager.UpdateMonthlyXp();
    StepWhile(app_, [&] { return manager.MonthlyXp() == 0; });
    EXPECT_EQ(manager.MonthlyXp(), 500);
}

TEST_F(GameManagerTest, TasksAndPoolsExist) {
    EXPECT_TRUE(Brimwick::EngineMainScheduler::Instance());
    EXPECT_TRUE(PoolingManager::IsInstanceValid());
}

// Neither the configuration nor the player is awaited here: the translations must be there as soon
// as the scene has loaded.
TEST_F(GameManagerTest, LabelsAreTranslatedFromTheStart) {
    auto& label = SceneObject::Create().Add<Label>();
    label.SetKey({"UI_YES"});
    EXPECT_EQ(label.Text(), "Yes");
}

TEST_F(GameManagerTest, CallsDelayedFunctionsOnce) {
    DelayedExecutionManager& manager = *GameManager::Instance()->DelayedExecutionManager();
    std::string calls;
    manager.ExecuteAfterSeconds([&] { calls += "later "; }, 0.25f);
    manager.ExecuteEndOfFrame([&] { calls += "now "; });
    app_.Step(0.1f);
    // The function for the end of the frame was added second but runs first, as the other still
    // has 0.15 seconds to wait.
    EXPECT_EQ(calls, "now ");
    app_.Step(0.1f);
    app_.Step(0.1f);
    // The delay of 0.25 seconds ended in the step before, at 0.3. This step is longer than the
    // whole delay, so a function that was not removed would be called again.
    app_.Step(0.3f);
    EXPECT_EQ(calls, "now later ");
}

}  // namespace
}  // namespace Qarn
