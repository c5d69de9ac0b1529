#include "shop/purchases/IAPManager.h"

#include <gmock/gmock.h>

#include <atomic>
#include <future>
#include <optional>
#include <utility>

#include "engine/async/Workers.h"
#include "shell/GlobalNotifier.h"
#include "shell/input/WaitingForNetworkManager.h"
#include "shop/ShopEvents.h"
#include "support/ShopTest.h"

namespace Qarn {
namespace {

using Engine::HttpRequest, Engine::HttpResponse, Engine::StoreStandIn;
using State = StoreStandIn::State;
using testing::ElementsAre, testing::IsEmpty;

// Lets a test change what happens on the way to the server and back.
using Network = std::function<HttpResponse(const HttpRequest&)>;

class TestExecutor final : public IRequestExecutor {
public:
    explicit TestExecutor(const Network& network) : network_(network) {}
    Engine::Promise<HttpResponse> Execute(HttpRequest request) override {
        // The function is copied here, on the calling thread, so a test can replace `network`
        // while a worker still runs the old one. A request under way keeps the behaviour it
        // started with.
        return Engine::Workers::Run([network = network_, request = std::move(request)] { return network(request); });
    }

private:
    // A reference to the fixture's member, so that assigning `network` changes the next request
    // without connecting again.
    const Network& network_;
};

class IAPManagerTest : public ShopTest {
protected:
    IAPManagerTest() {
        Configure(Configuration::SPECIAL_OFFERS_DATA_FILE, R"({"Items": [
            {"Id": "back", "Slot": "Churning", "PaymentMethod": {"Type": "IAP", "IAPId": "offer_welcome_back"},
             "ExpirationDuration": 100000000, "Goods": {"Currencies": {"Gems": 5}}}]})");
        Connect(std::make_unique<TestExecutor>(network));
        GameManager& game = *GameManager::Instance();
        game.WaitingForNetworkManager.Build(Engine::Template::Require("ui/WaitingForNetwork"), *game.EscManager(),
                                            []() -> Engine::SceneObject& { return Engine::SceneObject::Create(); });
        LogIn();
        Await(Purchases().Start());
        // Added after Start(), so the lists hold only what is reported from here on.
        Purchases().Failed.Add([this](PurchaseProblem problem) { problems_.push_back(problem); });
        Purchases().Awarded.Add([this](const Rewardable& product) { awarded_.push_back(product.productId); });
    }

    // Requests to this path are answered with this response, or not at all.
    void Block(std::string path, std::optional<HttpResponse> answer = {}) {
        // Builds on `working`, not on the current `network`, so a second Block() replaces the
        // first. The captures are copies because a worker may still call this after the fixture is
        // gone.
        network = [working = working, path = std::move(path), answer](const HttpRequest& request) {
            if (!request.url.ends_with(path)) return working(request);
            if (!answer) throw Engine::HttpError("no connection", false);
            return *answer;
        };
    }
    void Buy(const std::string& product) { Await(Purchases().Purchase(product)); }
    // Lets the time pass after which the game tries again by itself.
    void Retry() {
        PassSeconds(31);
        // Looks at the latest order only and needs at least one, as back() on an empty list is
        // undefined.
        Engine::StepWhile(app_, [] { return Orders().back() == State::Open; });
    }
    static std::vector<State> Orders() {
        std::vector<State> states;
        for (const auto& order : StoreStandIn::LoadOrders()) states.push_back(order.state);
        return states;
    }
    // Empties the list as well, so the next check sees only newer problems.
    std::vector<PurchaseProblem> TakeProblems() { return std::exchange(problems_, {}); }

    // Requests can still be under way when the test ends.
    const std::shared_ptr<Server> server_ = std::make_shared<Server>(TestSetup());
    // Shares ownership of the server, and `network` starts as a copy of this function. The three
    // members must therefore stay in this order.
    const Network working = [server = server_](const HttpRequest& request) { return server->Answer(request); };
    Network network = working;
    std::vector<PurchaseProblem> problems_;
    std::vector<std::string> awarded_;
};

TEST_F(IAPManagerTest, BuysAndConfirms) {
    for (const char* product : {"gems_100", "gems_550", "gems_100"}) Buy(product);
    EXPECT_THAT(awarded_, ElementsAre("gems_100", "gems_550", "gems_100"));
    EXPECT_THAT(Orders(), ElementsAre(State::Confirmed, State::Confirmed, State::Confirmed));
    EXPECT_THAT(problems_, IsEmpty());
    LogIn();
    EXPECT_EQ(Gems(), 3);
    EXPECT_EQ(Document().GetPlayerTracker().PurchaseCount("gems_100"), 2);
}

// The player has paid, but the server can't say what for.
TEST_F(IAPManagerTest, WhatIsPaidArrivesLaterAndIsNotSoldAgain) {
    const std::optional<HttpResponse> answers[] = {
        std::nullopt,
        HttpResponse{.status = 500, .headers = {}, .body = ""},
        // The login pages of public networks.
        HttpResponse{.status = 200, .headers = {}, .body = "<html>"},
        HttpResponse{.status = 200, .headers = {}, .body = "{}"},
        // A product that this version of the game doesn't have.
        HttpResponse{.status = 200, .headers = {}, .body = R"({"AddTheseIaps": [{"ProductId": "new"}]})"},
    };
    int gems = 0;
    for (const auto& answer : answers) {
        SCOPED_TRACE(gems);
        Block("/payment/validate", answer);
        Buy("gems_100");
        // The second attempt finds the first order still open. It is reported as delayed too but
        // adds no order: the size check below expects one order per round, not two.
        Buy("gems_100");
        EXPECT_THAT(TakeProblems(), ElementsAre(PurchaseProblem::Delayed, PurchaseProblem::Delayed));
        // Compares with the count before this round, then raises it for the checks after the
        // retry. In the first round that is 0 gems here and 1 below.
        EXPECT_EQ(Gems(), gems++);
        network = working;
        Retry();
        EXPECT_EQ(Orders().size(), gems);
        EXPECT_EQ(Gems(), gems);
        EXPECT_EQ(Document().GetPlayerTracker().PurchaseCount("gems_100"), gems);
    }
    EXPECT_THAT(problems_, IsEmpty()) << "it arrives quietly";
}

TEST_F(IAPManagerTest, ConfirmsWhenTheSaveIsStored) {
    // Validation still works here, so the gem arrives, but the order stays open until the server
    // has stored the save that contains it.
    Block("/save");
    Buy("gems_100");
    EXPECT_EQ(Gems(), 1);
    EXPECT_THAT(problems_, IsEmpty()) << "the player has got it";
    EXPECT_THAT(Orders(), ElementsAre(State::Open));
    Buy("gems_100");
    EXPECT_THAT(TakeProblems(), ElementsAre(PurchaseProblem::NotPossible));

    network = working;
    // Stores the save directly instead of letting 31 seconds pass, so it is the stored save that
    // leads to the confirmation. The gem count must stay at 1, as confirming awards nothing.
    Await(GameManager::Instance()->PlayerSaveManager()->StorePlayerSave(Document()));
    Engine::StepWhile(app_, [] { return Orders().back() == State::Open; });
    EXPECT_EQ(Gems(), 1);
}

TEST_F(IAPManagerTest, ALostAnswerOfTheStoreIsNoProblem) {
    store_.SetPaymentSheet([this](const Engine::Store::Product&) {
        // Called while the payment sheet is up, so that the answer to this very payment gets lost.
        store_.LoseNextAnswer();
        return Engine::Promise<bool>::Resolved(true);
    });
    Buy("gems_100");
    EXPECT_EQ(Gems(), 1);
    EXPECT_THAT(problems_, IsEmpty());
}

TEST_F(IAPManagerTest, ADoubleTapBuysOnce) {
    // Both calls are made before the app is stepped, so the second one meets a purchase under way.
    // Its promise has to complete as well.
    const Engine::Promise<> first = Purchases().Purchase("gems_100"), second = Purchases().Purchase("gems_100");
    Await(first);
    Await(second);
    EXPECT_EQ(Gems(), 1);
    EXPECT_EQ(Orders().size(), 1u);
}

TEST_F(IAPManagerTest, WithoutAConnectionNothingIsSoldNorLater) {
    Block("/ping");
    Buy("gems_100");
    network = working;
    Await(GameManager::Instance()->ApiServer()->ForcePing());  // such as that of a battle
    // Long enough for the game's own retry. Retry() can't be used, since there is no order to look
    // at.
    PassSeconds(31);
    EXPECT_THAT(Orders(), IsEmpty());
}

// Meanwhile the player logs in again, or another device takes over.
TEST_F(IAPManagerTest, ASaveThatWasReplacedGetsNothing) {
    for (const bool isLocked : {true, false}) {
        std::promise<void> canAnswer;
        std::atomic<bool> isAsked = false;
        network = [&](const HttpRequest& request) {
            // Only the first validation waits, on its worker thread. The exchange also protects
            // get_future(), which throws when called twice on one promise.
            if (request.url.ends_with("/payment/validate") && !isAsked.exchange(true)) canAnswer.get_future().wait();
            return working(request);
        };
        const int gems = Gems();
        const Engine::Promise<> purchase = Purchases().Purchase("gems_100");
        // The save may be replaced only once the request is under way; otherwise the purchase
        // would simply start with the new one.
        Engine::StepWhile(app_, [&] { return !isAsked; });
        if (isLocked) {
            Document().LockSaveData();
        } else {
            // The copy has the same content, so the award must be refused because the save is
            // another object, not because its data differ.
            GameManager::SetPlayerSave(std::make_unique<PlayerSaveData>(Document().Save()));
        }
        // Has to come before Await(), which would otherwise wait for a worker that waits for this.
        canAnswer.set_value();
        Await(purchase);
        EXPECT_THAT(TakeProblems(), ElementsAre(PurchaseProblem::Delayed));
        EXPECT_EQ(Gems(), gems);
        LogIn();
        Retry();
        EXPECT_EQ(Gems(), gems + 1);
    }
}

TEST_F(IAPManagerTest, ARefundBeforeTheAwardGivesNothing) {
    Block("/payment/validate");
    Buy("gems_100");
    store_.RefundLatest();
    network = working;
    Buy("gems_550");
    // The one gem is that of gems_550; an award for the refunded order would make it 2.
    EXPECT_EQ(Gems(), 1);
    Buy("gems_100");
    EXPECT_EQ(Gems(), 2) << "it can be bought again";
    EXPECT_THAT(Orders(), ElementsAre(State::Refunded, State::Confirmed, State::Confirmed));
}

TEST_F(IAPManagerTest, GivesWhatTheServerLists) {
    // Order "a" lists gems_550 twice, which counts once, while gems_100 of the same order is
    // awarded too: a repeat is the same order with the same product. Order "b" names no product,
    // so nothing is awarded, but it is still recorded and logged.
    Block("/payment/validate", HttpResponse{.status = 200, .headers = {}, .body = R"({"AddTheseIaps": [
        {"ProductId": "gems_100", "OrderId": "a", "PackageId": "package"}, {"ProductId": "gems_550", "OrderId": "a"},
        {"ProductId": "gems_550", "OrderId": "a"}, {"ProductId": "", "OrderId": "b"}]})"});
    // Adds a second fault on top of the first: the capture copies the function that Block() has
    // just set, before the assignment replaces it.
    network = [listing = network](const HttpRequest& request) {
        if (request.url.ends_with("/save")) throw Engine::HttpError("no connection", false);
        return listing(request);
    };
    Buy("gems_100");
    EXPECT_THAT(Orders(), ElementsAre(State::Open)) << "the server doesn't have the save yet";
    EXPECT_THAT(awarded_, ElementsAre("gems_100", "gems_550"));
    EXPECT_EQ(Document().GetPlayerTracker().PurchaseCount("package"), 1);
    EXPECT_TRUE(Document().GetPlayerTracker().HasAwardedOrder("b"));
    std::vector<std::string> logged;
    for (const PlayerLogEntry& entry : Document().GetPlayerLogEntries()) {
        if (entry.command == "IapBought") logged.push_back(entry.target1);
    }
    EXPECT_THAT(logged, ElementsAre("gems_100", "gems_550", ""));
}

// A listener may store the save at once, and the game may end then.
TEST_F(IAPManagerTest, GoodsAndOrderEnterTheSaveTogether) {
    Json seen;
    // Takes a snapshot at the moment the gems change. If the order were recorded only after that,
    // a save stored here would have the gems without the order, which could then be awarded again.
    const auto subscription = GlobalNotifier::Instance().SubscribeOn(
        "GemsUpdated", [&](const Brimwick::Events::Event&) { seen = Document().Save(); });
    Buy("gems_100");
    EXPECT_EQ(seen["Tracker"]["AwardedOrders"].Values().size(), 1u);
    EXPECT_EQ(seen["Tracker"]["Purchases"]["gems_100"].AsInt(), 1);
}

TEST_F(IAPManagerTest, AnOfferWithADrawnCardArrivesAlthoughItsSlotHasAnother) {
    Configure(Configuration::FUSE_EVOLVE_CARDS_DATA_FILE, R"({"CardBases": {
        "TOWER_ARCHER": {"BaseDescriptor": {"BaseId": "TOWER_ARCHER", "Group": "TOWER"},
                         "DescriptorInfos": [{"Rarity": "COMMON"}, {"Rarity": "RARE"}]}}})");
    SpecialOffersSaveData& offers = Document().GetSpecialOffersSaveData();
    // Same card base, different rarity, so the checks can tell which of the two offers was
    // delivered.
    const FuseEvolveCardIdent common{CardBaseId::TOWER_ARCHER, CardRarity::COMMON},
        rare{CardBaseId::TOWER_ARCHER, CardRarity::RARE};
    const auto offer = [&](const FuseEvolveCardIdent& card) {
        offers.AddSlot(SpecialOfferSlot::Churning,
                       *SpecialOffersSaveData::CreateSlot(SpecialOfferContent::Churning("back", card)));
    };
    Buy("offer_welcome_back");
    EXPECT_THAT(TakeProblems(), ElementsAre(PurchaseProblem::NotPossible)) << "it hasn't been offered";

    offer(common);
    Block("/payment/validate");
    Buy("offer_welcome_back");
    // The paid offer leaves its slot before the award, and one with the same id but the rare card
    // moves in. The common card must still arrive, so it can't be taken from what the slot holds
    // by then.
    offers.RemoveSlot(SpecialOfferSlot::Churning);
    offer(rare);
    network = working;
    Retry();
    EXPECT_EQ(Gems(), 5);
    EXPECT_TRUE(Document().GetFuseEvolveCardSaveData().ContainsCardIdent(common));
    EXPECT_FALSE(Document().GetFuseEvolveCardSaveData().ContainsCardIdent(rare));
    EXPECT_TRUE(offers.IsSlotBusy(SpecialOfferSlot::Churning)) << "the new offer stays";
    // Buying the offer that is in the slot does empty it, unlike the late award above.
    Buy("offer_welcome_back");
    EXPECT_TRUE(Document().GetFuseEvolveCardSaveData().ContainsCardIdent(rare));
    EXPECT_FALSE(offers.IsSlotBusy(SpecialOfferSlot::Churning));
}

}  // namespace
}  // namespace Qarn
