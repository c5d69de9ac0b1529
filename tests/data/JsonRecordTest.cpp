#include "data/json/JsonRecord.h"

#include <gmock/gmock.h>

#include "data/json/JsonText.h"

namespace Qarn {
namespace {

using testing::ThrowsMessage;

ENGINE_ENUM(Rarity, std::int32_t, COMMON, RARE)

struct Buff : JsonRecord {
    float multiplier = 0;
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

TEST(JsonRecord, KeepsWhatItReadBeforeAnErrorAndNamesThePlace) {
    Offer offer;
    const auto load = [&](const char* text) { return [&, text] { offer.Load(ParseJson(text)); }; };
    EXPECT_THAT(load(R"({"Id": "x", "Amount": "many", "Repeatable": true})"),
                ThrowsMessage<JsonError>("Amount: a text in place of a number"));
    EXPECT_EQ(offer.id, "x");
    EXPECT_FALSE(offer.repeatable);

    EXPECT_THAT(load(R"({"Buff": null})"), ThrowsMessage<JsonError>("Buff is missing"));
    EXPECT_THAT(load("[]"), ThrowsMessage<JsonError>("an array in place of an object"));
    EXPECT_THAT(load(R"({"Buff": {}, "Buffs": [{}, {"Rarity": "rare"}]})"),
                ThrowsMessage<JsonError>(testing::StartsWith("Buffs: 1: Rarity: \"rare\" is no ")));
}

}  // namespace
}  // namespace Qarn
