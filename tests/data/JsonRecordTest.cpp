/*
 * Tests records that name their members once, in Fields, which serves both Load and Save. The
 * first tests use a plain record with nested records, lists and maps to check round trips, missing
 * members and error messages. The later ones cover objects made by factories, lenient
 * enumerations, omitted empty values and sorted output.
 */
#include "data/json/JsonFields.h"
#include "data/json/JsonRecord.h"

#include <gmock/gmock.h>

#include <memory>

#include "data/json/JsonText.h"

namespace Qarn {
namespace {

using testing::ThrowsMessage;

ENGINE_ENUM(Rarity, std::int32_t, COMMON, RARE)

struct Buff : JsonRecord {
    float multiplier = 0;
    // Stays empty when the data has no such member, and is then left out on saving.
    std::optional<Rarity> rarity;

    void Fields(JsonFields& f) override { f("Multiplier", multiplier)("Rarity", rarity); }
};

struct Offer : JsonRecord {
    std::string id = "none";
    std::int64_t amount = 5;
    bool repeatable = false;
    Buff buff;
    std::vector<Buff> buffs;
    Engine::OrderedMap<Rarity, int> prices;
    Json extra;

    void Fields(JsonFields& f) override {
        f("Id", id)("Amount", amount)("Repeatable", repeatable)
            .Required("Buff", buff)("Buffs", buffs)("Prices", prices)("Extra", extra);
    }
};
static_assert(Brimwick::ISerializable<Offer, Json>);

TEST(JsonRecord, WritesTheFieldsThatItReads) {
    // 9007199254740993 is 2^53 + 1, which a double can't hold, so the amount must travel as an
    // integer. RARE stands before COMMON to show that the map keeps the order of the data.
    const char* text = R"({"Id":"x","Amount":9007199254740993,"Repeatable":true,"Buff":{"Multiplier":0.5},)"
                       R"("Buffs":[{"Multiplier":1.25,"Rarity":"RARE"}],"Prices":{"RARE":2,"COMMON":1},"Extra":[{}]})";
    Offer offer;
    offer.Load(ParseJson(text));
    EXPECT_EQ(offer.buffs.at(0).rarity, Rarity::RARE);
    EXPECT_EQ(PrintJson(offer.Save()), text);
}

TEST(JsonRecord, LeavesFieldsWhoseMembersAreMissingOrNull) {
    Offer offer;
    offer.Load(ParseJson(R"({"Id": null, "Buff": {}})"));
    EXPECT_EQ(offer.id, "none");
    EXPECT_EQ(offer.amount, 5);
}

TEST(JsonRecord, KeepsFieldsBeforeAnErrorAndNamesItsKeys) {
    Offer offer;
    // Wraps the load in a callable, as ThrowsMessage needs one. The text is captured by value
    // because the parameter is gone when the inner lambda runs.
    const auto load = [&](const char* text) { return [&, text] { offer.Load(ParseJson(text)); }; };
    EXPECT_THAT(load(R"({"Id": "x", "Amount": "many", "Repeatable": true})"),
                ThrowsMessage<JsonError>("Amount: a text in place of a number"));
    // Fields are read in the order of Fields and nothing is rolled back: Id is already stored when
    // Amount fails, and Repeatable is never reached.
    EXPECT_EQ(offer.id, "x");
    EXPECT_FALSE(offer.repeatable);

    EXPECT_THAT(load(R"({"Buff": null})"), ThrowsMessage<JsonError>("Buff is missing"));
    EXPECT_THAT(load("[]"), ThrowsMessage<JsonError>("an array in place of an object"));
    // The message gives the path to the error, with array indices from 0, so "1" is the second
    // buff.
    EXPECT_THAT(load(R"({"Buff": {}, "Buffs": [{}, {"Rarity": "rare"}]})"),
                ThrowsMessage<JsonError>(testing::StartsWith("Buffs: 1: Rarity: \"rare\" is no ")));
}

// A class whose objects are created by the "Type" in the data. Other types are unknown.
struct Reward {
    int gold;

    static std::unique_ptr<Reward> CreateFromJson(const Json& json) {
        // The null result makes the list skip this element on loading, as the "Magic" reward below
        // shows.
        if (json["Type"].AsText() != "Gold") return nullptr;
        return std::make_unique<Reward>(json["Count"].AsInt());
    }
    Json Save() const { return Json::Object("Type", "Gold", "Count", gold); }
};

// A record in a save: it has no default constructor, and omits empty fields.
struct Play : JsonRecord {
    explicit Play(int& changes) : changes(changes) {}

    // Refers to the counter of the Progress that created the play, so that object must outlive its
    // plays and stay at its address.
    int& changes;
    int stars = 0;
    std::vector<std::string> notes;

    void Fields(JsonFields& f) override { f.OmitEmpty("Stars", stars).OmitEmpty("Notes", notes); }
};

struct Progress : JsonRecord {
    int changes = 0;
    Engine::OrderedMap<int, std::vector<Play>> plays;
    std::vector<std::unique_ptr<Reward>> rewards;
    std::optional<Rarity> latest;
    Rarity best{};
    Engine::OrderedMap<Rarity, int> shards;

    void Fields(JsonFields& f) override {
        // The lambda supplies new plays, which can't be default constructed, and binds each to
        // this object's counter.
        f("Plays", plays, [this] { return Play(changes); })("Rewards", rewards);
        // A name that is unknown becomes COMMON, while a value that was never set stays absent.
        // Best is stored as a number, so 1 is RARE.
        f.EnumOr("Latest", latest, Rarity::COMMON).EnumAsInt("Best", best);
        // "rare" matches RARE despite its case, and the unknown "MYTHIC" is filed under COMMON.
        // The sorting covers the whole output, nested objects included.
        f.IgnoreKeyCase("Shards", shards, Rarity::COMMON).SortKeys();
    }
};

TEST(JsonRecord, LoadsAndSavesSpecialFields) {
    Progress progress;
    progress.Load(ParseJson(R"({"Plays": {"7": [{"Stars": 3}, {"Notes": ["x"]}, {"Stars": 0}]},
        "Rewards": [{"Type": "Magic"}, {"Type": "Gold", "Count": 5}],
        "Latest": "MYTHIC", "Best": 1, "Shards": {"rare": 2, "MYTHIC": 1}})"));
    EXPECT_EQ(PrintJson(progress.Save()),
              R"({"Best":1,"Latest":"COMMON","Plays":{"7":[{"Stars":3},{"Notes":["x"]},{}]},)"
              R"("Rewards":[{"Count":5,"Type":"Gold"}],"Shards":{"COMMON":1,"RARE":2}})");
    ++progress.plays.At(7)[2].changes;
    EXPECT_EQ(progress.changes, 1);
    EXPECT_FALSE(Progress().Save().Has("Latest"));
}

TEST(JsonRecord, CanSkipUnknownNames) {
    Offer offer;
    // Affects the loads below merely by existing. Unknown names then leave an optional empty or
    // drop a map entry, but a value of the wrong kind still throws.
    const SkipUnknownNames skip;
    offer.Load(ParseJson(R"({"Buff": {"Rarity": "MYTHIC", "Multiplier": 2}, "Prices": {"MYTHIC": 1, "RARE": 2}})"));
    EXPECT_EQ(PrintJson(offer.Save()["Buff"]), R"({"Multiplier":2})");
    EXPECT_EQ(PrintJson(offer.Save()["Prices"]), R"({"RARE":2})");
    EXPECT_THROW(offer.Load(ParseJson(R"({"Buff": {"Multiplier": "RARE"}})")), JsonError);
}

}  // namespace
}  // namespace Qarn
