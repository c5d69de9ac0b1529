#include "balance/Clans.h"

#include <fmt/format.h>

#include <utility>
#include <vector>

#include "balance/DailyPlayer.h"
#include "cards/FindMaterial.h"
#include "cards/MaterialDescriptor.h"
#include "cards/chests/ChestOpener.h"
#include "clans/ClanGifts.h"
#include "clans/ClanRecords.h"
#include "network/NetworkTimeManager.h"
#include "screens/clans/ClanMaterialRequest.h"
#include "support/TestBattle.h"

namespace Qarn {

namespace {

constexpr int Days = 30, VisitsADay = 2;

struct Totals {
    double upgrades = 0, given = 0, gold = 0, tokens = 0, chests = 0;
};

// Somebody who looks after the clan twice a day: asks for what is missing most, and gives whatever others ask for.
class Member final : public DailyPlayer {
public:
    explicit Member(int seed) : DailyPlayer(seed, StartLevel) { Leave(); }

    // Between these calls, the game is this member's.
    void Come() {
        GameManager::SetPlayerSave(std::make_unique<PlayerSaveData>(save_));
        for (const ClanGift& gift : std::exchange(gifts_, {})) PayOrReceive(gift);
    }
    void Leave() { save_ = Save().Save(); }

    void Ask(std::int64_t identifier) {
        request_ = {};
        const MaterialDescriptor* material = GetRecommendedMaterial();
        if (!material) return;
        request_.identifier = identifier;
        request_.materialKey = material->materialKey;
        request_.max = GetRequestCount(material->materialTier);
    }
    void GiveTo(Member& other, Totals& totals) {
        ClanResourceRequest& request = other.request_;
        const MaterialDescriptor* material = FindMaterial(request.materialKey);
        const ClanDonation donation = GetDonateCount(request, material);
        if (donation.count <= 0 || Save().GetClanSaveData().GiftsHas(request.identifier)) return;
        request.count += donation.count;
        ClanGift gift;
        gift.request = request.identifier;
        gift.materialKey = request.materialKey;
        gift.count = donation.count;
        other.gifts_.push_back(gift);
        gift.isGiven = true;
        PayOrReceive(gift);
        totals.given += donation.count;
        totals.gold += donation.gold;
        totals.tokens += donation.tokens;
    }
    static void OpenClanChests(Totals& totals) {
        ChestsSaveData& chests = Save().GetChestsSaveData();
        if (chests.GetClaimableCount(ChestId::CLAN_TOKEN_1) == 0) return;
        chests.Claim(ChestId::CLAN_TOKEN_1);
        ChestOpener::Open(ChestId::CLAN_TOKEN_1, 1);
        ++totals.chests;
    }

private:
    static constexpr std::int32_t StartLevel = 5;

    Json save_;
    ClanResourceRequest request_;
    std::vector<ClanGift> gifts_;
};

// Returns what each member has after a month, on average.
Totals PlayMonth(std::size_t size, int firstSeed, Engine::TimeSpan& time) {
    std::vector<Member> clan;
    for (std::size_t i = 0; i < size; ++i) clan.emplace_back(firstSeed + static_cast<int>(i));
    Totals totals;
    std::int64_t requests = 0;
    for (int visit = 0; visit < Days * VisitsADay; ++visit) {
        for (Member& member : clan) {
            member.Come();
            if (visit % VisitsADay == 0) {
                member.Earn(visit / VisitsADay);
                member.Upgrade();
                member.OpenGoldenChests();
            }
            member.OpenClanChests(totals);
            member.Upgrade();
            GameManager::PlayerSave()->GetClanSaveData().UpdateDailyQuotas();
            for (Member& other : clan) {
                if (&other != &member) member.GiveTo(other, totals);
            }
            member.Ask(++requests);
            member.Leave();
        }
        time += Engine::TimeSpan::FromHours(24.0 / VisitsADay);
    }
    for (const Member& member : clan) totals.upgrades += member.Upgrades();
    for (double* total : {&totals.upgrades, &totals.given, &totals.gold, &totals.tokens, &totals.chests}) {
        *total /= static_cast<double>(size);
    }
    return totals;
}

}  // namespace

void PrintClans() {
    constexpr std::size_t Sizes[] = {1, 3, 20}, Players = 60;
    const TestBattle battle;  // has the game's configuration
    Engine::TimeSpan time;
    NetworkTimeManager clock([&] { return time; });
    clock.SetNetworkTimestamp({2024, 5, 1, 18, 0, 0, Engine::DateKind::Utc});
    fmt::print("members  upgrades in {} days  each day: materials given  gold  tokens  clan chests in {} days\n", Days,
               Days);
    for (const std::size_t size : Sizes) {
        Totals mean;
        const std::size_t clans = Players / size;
        for (std::size_t i = 0; i < clans; ++i) {
            const Totals totals = PlayMonth(size, static_cast<int>(i * size) + 1, time);
            mean.upgrades += totals.upgrades / static_cast<double>(clans);
            mean.given += totals.given / static_cast<double>(clans);
            mean.gold += totals.gold / static_cast<double>(clans);
            mean.tokens += totals.tokens / static_cast<double>(clans);
            mean.chests += totals.chests / static_cast<double>(clans);
        }
        fmt::print("{:7}{:21.0f}{:27.0f}{:6.0f}{:8.0f}{:24.1f}\n", size, mean.upgrades, mean.given / Days,
                   mean.gold / Days, mean.tokens / Days, mean.chests);
    }
}

}  // namespace Qarn
