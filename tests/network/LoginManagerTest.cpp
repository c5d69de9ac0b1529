#include "network/LoginManager.h"

#include <gmock/gmock.h>

#include "config/LibDefaultPlayerSaveData.h"
#include "engine/base/Hash.h"
#include "engine/files/PlayerFiles.h"
#include "framework/events/Slot.h"
#include "network/AccountManager.h"
#include "network/PingManager.h"
#include "network/RemotePlayerSaveManager.h"
#include "network/SignInStandIn.h"
#include "shell/GlobalNotifier.h"
#include "shop/ShopEvents.h"
#include "support/Await.h"
#include "support/CapturedLog.h"
#include "support/SaveTest.h"
#include "support/ShopTest.h"
#include "support/TestDevice.h"

namespace Qarn {
namespace {

using Engine::Promise;

// What happens to one request, given by its number.
enum class Fault { None, RequestLost, AnswerLost, SentTwice, KilledBefore, KilledAfter };

// The device has lost its power.
struct Killed {};

// Two devices of a player, of which one is used at a time, and a hosted server. Each game has its own amount of gold.
class LoginManagerTest : public SaveTest {
protected:
    enum class Device { Phone, Tablet };

    class Connection final : public IRequestExecutor {
    public:
        explicit Connection(LoginManagerTest& test) : test_(test) {}
        Promise<Engine::HttpResponse> Execute(Engine::HttpRequest request) override {
            const Fault fault = test_.requests_++ == test_.faultyRequest_ ? test_.fault_ : Fault::None;
            test_.isKilled_ |= fault == Fault::KilledBefore || fault == Fault::KilledAfter;
            Engine::HttpResponse answer;
            if (fault != Fault::RequestLost && fault != Fault::KilledBefore) answer = test_.server_->Answer(request);
            if (fault == Fault::SentTwice) answer = test_.server_->Answer(request);
            if (test_.isKilled_) return {};
            if (fault == Fault::RequestLost || fault == Fault::AnswerLost) {
                return Promise<Engine::HttpResponse>::Rejected(Engine::HttpError("no connection", false));
            }
            return Promise<Engine::HttpResponse>::Resolved(std::move(answer));
        }

    private:
        LoginManagerTest& test_;
    };

    LoginManagerTest() { BeginAnew(); }

    // Forgets all accounts and devices.
    void BeginAnew() {
        ServerSetup setup = TestSetup();
        setup.isHosted = true;
        // Each request takes minutes, because a number gets only a few codes in an hour.
        setup.deviceClock = [] {
            static Engine::DateTime now(2026, 3, 1, 12, 0, 0, Engine::DateKind::Utc);
            return now = now + Engine::TimeSpan::FromMinutes(1);
        };
        setup.sendMessage = [this](const SignInMessage& message) { lastMessage_ = message; };
        server_ = std::make_unique<Server>(std::move(setup));
        for (const std::string& folder : {std::string(), TabletFolder}) {
            for (const char* name : {"credentials", "save.pending", "save.confirmed", "save.conflict", "save.left"}) {
                for (const std::string& file : Engine::PlayerFiles::FindNumbered(folder + name + ".json")) {
                    Engine::PlayerFiles::Delete(file);
                }
            }
        }
        requests_ = 0;
        games_ = 0;
    }

    // Starts the game on a device.
    void Use(Device device) {
        device_ = device;
        GameManager& game = *GameManager::Instance();
        isKilled_ = false;
        GameManager::SetPlayerSave(nullptr);
        const char* address = device == Device::Phone ? "" : "http://server";
        game.ApiServer.Build(ServerConnection{.urls = ApiServerUrlConfig::All(address),
                                              .keys = TestKeys,
                                              .executor = std::make_unique<Connection>(*this)});
        game.PlayerSaveManager.Build(*game.ApiServer(), defaults_);
        game.PingManager.Build(*game.ApiServer(), game);
        game.AccountManager.Build(game);
        game.LoginManager.Build(game);
        Engine::SignIn::Install<SignInStandIn>(*game.ApiServer());
        Try([this] { LogIn(); }, [] { return GameManager::PlayerSave() != nullptr; });
    }
    void LogIn() {
        GameManager::SetPlayerSave(Await(GameManager::Instance()->PlayerSaveManager()->GetPlayerSave()));
        if (Gold() != 0) return;
        // A new game gets its own amount.
        GameManager::PlayerSave()->AddCurrency(CurrencyType::Gold, ++games_, "Test");
        Await(GameManager::Instance()->AccountManager()->StoreAllChanges());
    }
    static int Gold() { return GameManager::PlayerSave()->GetCurrency(CurrencyType::Gold); }
    static LoginManager& Login() { return *GameManager::Instance()->LoginManager(); }

    template <class T>
    T Await(Promise<T> promise) {
        Engine::StepWhile(app_, [&] { return !promise.IsSettled() && !isKilled_; });
        if (isKilled_) throw Killed();
        return promise.operator co_await().await_resume();
    }
    // Does something as a player would: again after an error, and after a restart if the device was off.
    template <class Action, class IsDone>
    void Try(Action action, IsDone isDone) {
        for (int tries = 0; tries < 4; ++tries) {
            try {
                // Who has left an account gets into the next one first.
                AccountManager::CanChangePlayerSave() ? action() : LogIn();
            } catch (const Killed&) {
                Use(device_);
            } catch (const std::exception&) {
            }
            if (isDone()) return;
        }
        ADD_FAILURE() << "the player can't go on";
    }

    // Each of these can fail.
    LoginManager::Link SignIn() {
        Await(Engine::SignIn::Instance().SendCode("+49123456789"));
        return Await(
            Login().ReadUserCredentials(Engine::SignIn::Instance().WithCode("+49123456789", lastMessage_.secret)));
    }
    // Keeps the game of this device.
    void Link() {
        Try(
            [this] {
                SignIn();
                Await(Login().SaveUserCredentials());
            },
            [] { return Login().IsUserLoggedIn(); });
    }
    // Takes the game that belongs to the sign-in.
    void Return(int gold) {
        Try(
            [this] {
                if (SignIn().status == DataStatus::EXISTS) Await(Login().ReloadUserCredentials());
                LogIn();
            },
            [=] { return Gold() == gold; });
    }
    void SignOut(int gold) {
        Try(
            [this] {
                if (!Await(Login().CheckLink())) return Link();
                Await(GameManager::Instance()->AccountManager()->CreateNewUser());
                LogIn();
            },
            [=] { return Gold() != gold; });
    }

    // Plays on both devices. All that the player didn't give up must be there afterwards.
    void PlayOnTwoDevices() {
        Use(Device::Phone);
        const int first = Gold();
        Link();
        EXPECT_EQ(Gold(), first);
        SignOut(first);
        EXPECT_FALSE(Login().IsUserLoggedIn());
        Return(first);
        EXPECT_TRUE(Login().IsUserLoggedIn());

        Use(Device::Tablet);
        const int second = Gold();
        EXPECT_NE(second, first);
        Link();
        EXPECT_EQ(Gold(), second);

        // The phone still has its game, though the sign-in leads to the other one.
        Use(Device::Phone);
        EXPECT_EQ(Gold(), first);
        Try([this] { EXPECT_FALSE(Await(Login().CheckLink())); }, [] { return !Login().IsUserLoggedIn(); });
        Return(second);

        const std::string deleted = GameManager::Instance()->PlayerSaveManager()->GetUserId();
        Try(
            [this] {
                Await(GameManager::Instance()->ApiServer()->DeleteUser());
                LogIn();
            },
            [&] {
                const std::string user = GameManager::Instance()->PlayerSaveManager()->GetUserId();
                return !user.empty() && user != deleted;
            });
        std::optional<DataStatus> status;
        Try([&] { status = SignIn().status; }, [&] { return status.has_value(); });
        EXPECT_EQ(status, DataStatus::NEW);
    }

    static inline const std::string TabletFolder = "server-" + Engine::ToHex(Engine::Md5(TestKeys.requestSalt)) + "/";
    const GameConfigs::LibDefaultPlayerSaveData defaults_;
    std::unique_ptr<Server> server_;
    SignInMessage lastMessage_{};
    Device device_ = Device::Phone;
    bool isKilled_ = false;
    int requests_ = 0, games_ = 0;
    int faultyRequest_ = -1;
    Fault fault_ = Fault::None;
};

class FaultyRequestTest : public LoginManagerTest, public testing::WithParamInterface<Fault> {};

// Any request is lost, answered too late, sent twice, or the last one before the device is off.
TEST_P(FaultyRequestTest, NoGameIsLostWhateverRequestFails) {
    PlayOnTwoDevices();
    const int requests = requests_;
    EXPECT_GT(requests, 40);
    const Engine::CapturedLog log;
    fault_ = GetParam();
    for (faultyRequest_ = 0; faultyRequest_ < requests; ++faultyRequest_) {
        SCOPED_TRACE(faultyRequest_);
        BeginAnew();
        PlayOnTwoDevices();
        if (HasFailure()) return;
    }
}
INSTANTIATE_TEST_SUITE_P(Faults, FaultyRequestTest,
                         testing::Values(Fault::RequestLost, Fault::AnswerLost, Fault::SentTwice, Fault::KilledBefore,
                                         Fault::KilledAfter));

// The phone was off before the server had the save with the link.
TEST_F(LoginManagerTest, TheOtherDeviceKnowsThatItIsSignedIn) {
    Use(Device::Phone);
    const int gold = Gold();
    Link();
    GameManager::PlayerSave()->GetNonFirebaseAuthSaveData().Set(std::nullopt, std::nullopt);
    Await(GameManager::Instance()->AccountManager()->StoreAllChanges());
    Use(Device::Tablet);
    Return(gold);
    EXPECT_FALSE(Login().IsUserLoggedIn());
    Login().UpdateLoginState();
    EXPECT_TRUE(Login().IsUserLoggedIn());
    EXPECT_TRUE(Await(Login().CheckLink()));
}

// The player has played on two devices at once, and bought something on the one whose document was replaced.
class KeptGamesTest : public ShopTest {
protected:
    KeptGamesTest() {
        Start();
        Document().AddCurrency(CurrencyType::Gold, 1, "Test");
        Store();
        TestDevice tablet(*server_, *Api().UserCredentials());
        EXPECT_EQ(tablet.Login(), 200);
        EXPECT_EQ(tablet.Store(tablet.Load() + " "), 200);
        Document().AddCurrency(CurrencyType::Gold, 4, "Test");
        Purchases().AwardAgain({Order(1)});
        gemsBought_ = Gems();
        EXPECT_ANY_THROW(Store());
        Start();
        EXPECT_EQ(Gold(), 1);
    }

    void Start() {
        Connect(std::make_unique<LocalRequestExecutor>(server_));
        GameManager& game = *GameManager::Instance();
        game.AccountManager.Build(game);
        game.LoginManager.Build(game);
        LogIn();
        Login().AwardKeptPurchases(Api().LoadKeptSaves());
    }
    void Store() { Await(GameManager::Instance()->PlayerSaveManager()->StorePlayerSave(Document())); }
    static PlayerSaveTracker::AwardedOrder Order(int number) {
        PlayerSaveTracker::AwardedOrder order;
        order.orderId = "order" + std::to_string(number);
        order.productId = "gems_100";
        return order;
    }
    static DefaultApiServer& Api() { return *GameManager::Instance()->ApiServer(); }
    static LoginManager& Login() { return *GameManager::Instance()->LoginManager(); }
    static int Gold() { return Document().GetCurrency(CurrencyType::Gold); }

    const std::shared_ptr<Server> server_ = std::make_shared<Server>(TestSetup());
    int gemsBought_ = 0;
};

TEST_F(KeptGamesTest, ThePlayerCanGoOnWithEitherAndHasAllPurchases) {
    EXPECT_GT(gemsBought_, 0);
    bool hasBeenOffered = false;
    for (const int gold : {5, 1, 5}) {
        auto kept = Api().LoadKeptSaves();
        ASSERT_EQ(kept.size(), 1u);
        EXPECT_EQ(kept[0].hasBeenOffered, std::exchange(hasBeenOffered, true));
        EXPECT_EQ(kept[0].save->GetCurrency(CurrencyType::Gold), gold);
        Await(Login().GoOnWith(std::move(kept[0])));
        Start();
        EXPECT_EQ(Gold(), gold);
        EXPECT_EQ(Gems(), gemsBought_);
    }
}

// A save only knows its latest orders.
TEST_F(KeptGamesTest, ForgottenPurchasesAreNotGivenAgain) {
    for (int order = 2; order < 70; ++order) Purchases().AwardAgain({Order(order)});
    const int gems = Gems();
    Login().AwardKeptPurchases(Api().LoadKeptSaves());
    EXPECT_EQ(Gems(), gems);
}

// Whoever hears of a purchase may store the save. If the game is killed then, the purchase mustn't come twice.
TEST_F(KeptGamesTest, ThePurchaseIsOnlyAnnouncedWhenTheSaveHasItsOrder) {
    bool isCounted = false;
    Brimwick::Events::Slot slot(GlobalNotifier::Instance());
    slot.SubscribeOn(PurchaseSuccessEvent::Name, [&](const Brimwick::Events::Event&) {
        isCounted = Document().GetPlayerTracker().HasAwardedOrder(Order(2).orderId, Order(2).productId);
    });
    Purchases().AwardAgain({Order(2)});
    EXPECT_TRUE(isCounted);
}

// The server has lost the first account since, so the kept game belongs to an earlier one.
TEST_F(KeptGamesTest, OnlyThePlayerWhoHadThemGetsThem) {
    const UserCredentials player = Await(GameManager::Instance()->PlayerSaveManager()->CreateNextUser());
    Api().SetUserCredentials(player);
    Start();
    EXPECT_EQ(Api().LoadKeptSaves().size(), 1u);
    Await(GameManager::Instance()->AccountManager()->CreateNewUser());
    Start();
    EXPECT_EQ(Api().LoadKeptSaves().size(), 0u);
    EXPECT_EQ(Gems(), 0);
    Await(GameManager::Instance()->AccountManager()->LeaveFor(player));
    Start();
    EXPECT_EQ(Api().LoadKeptSaves().size(), 1u);
}

}  // namespace
}  // namespace Qarn
