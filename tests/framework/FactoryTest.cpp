/*
 * Checks the ways of looking things up by key, name or type: Factory, FactoryPart, DynamicEnum and
 * Variant. Factory maps keys to types and builds a new object per call, while the FactoryPart
 * objects at namespace scope fill one factory that is shared. DynamicEnum numbers names as they
 * are added, and Variant reports the position of the type it holds.
 */
#include "framework/Factory.h"

#include <gmock/gmock.h>

#include <stdexcept>
#include <string>

#include "framework/DynamicEnum.h"
#include "framework/FactoryPart.h"
#include "framework/Variant.h"

namespace Brimwick {
namespace {

using testing::ThrowsMessage;

struct Spell {
    virtual ~Spell() = default;
    virtual std::string Name() const = 0;
};
struct Meteor : Spell {
    std::string Name() const override { return "meteor"; }
};
struct Warcry : Spell {
    std::string Name() const override { return "warcry"; }
};

TEST(Factory, CreatesObjectsByKey) {
    Factory<std::string, Spell> factory;
    factory.RegisterType<Meteor>("meteor_strike");
    factory.RegisterType<Warcry>("warcry");
    // A taken key is refused and the first registration stays, as the "meteor" below shows.
    EXPECT_THROW(factory.RegisterType<Warcry>("meteor_strike"), std::invalid_argument);
    const auto first = factory.Create("meteor_strike"), second = factory.Create("meteor_strike");
    EXPECT_EQ(first->Name(), "meteor");
    EXPECT_NE(first, second);
    EXPECT_EQ(factory.Create("warcry")->Name(), "warcry");
    // An unknown key gives null instead of throwing.
    EXPECT_EQ(factory.Create("frost"), nullptr);
}

// No test refers to attacks or shouts: their existence is enough for the registrations to appear
// in All(). The same keys in the test above don't clash, since that factory is a local one.
const FactoryPart<std::string, Spell> attacks([](Factory<std::string, Spell>& spells) {
    spells.RegisterType<Meteor>("meteor_strike");
    spells.RegisterType<Meteor>("comet");
});
const FactoryPart<std::string, Spell> shouts([](Factory<std::string, Spell>& spells) {
    spells.RegisterType<Warcry>("warcry");
});

TEST(FactoryPart, AddsToTheSharedFactory) {
    const auto& spells = FactoryPart<std::string, Spell>::All();
    EXPECT_EQ(spells.Create("meteor_strike")->Name(), "meteor");
    EXPECT_EQ(spells.Create("comet")->Name(), "meteor");
    EXPECT_EQ(spells.Create("warcry")->Name(), "warcry");
}

struct Tag {
    void FromInt(int value) { number = value; }
    int ToInt() const { return number; }
    // Numbers start at 0, so a Tag that wasn't given one is outside the range and Get throws for
    // it.
    int number = -1;
};

TEST(DynamicEnum, NumbersNamesInTheOrderOfAdding) {
    DynamicEnum<Tag> tags;
    EXPECT_EQ(tags.MaybeAdd("a").number, 0);
    EXPECT_EQ(tags.MaybeAdd("b").number, 1);
    // Adding a known name returns its old number, so "b" keeps 1.
    EXPECT_EQ(tags.MaybeAdd("a").number, 0);
    EXPECT_EQ(tags.Get("b").number, 1);
    EXPECT_EQ(tags.Get(Tag{1}), "b");
    EXPECT_THROW(tags.Get("c"), std::out_of_range);
    EXPECT_THROW(tags.Get(Tag{2}), std::out_of_range);
    EXPECT_THROW(tags.Get(Tag{}), std::out_of_range);
}

TEST(Variant, KnowsWhichTypeItHolds) {
    using Prize = Variant<int, std::string>;
    const auto describe = [](const Prize& prize) {
        return prize.Match([](int gold) { return std::to_string(gold) + " gold"; },
                           [](const std::string& card) { return "card " + card; });
    };
    // Which() counts the types from 1 and 0 means empty: gold is 1, card is 2 and none is 0, as in
    // "Invalid idx 0" below.
    const Prize gold = 5, card = std::string("archer"), none;
    EXPECT_EQ(describe(gold), "5 gold");
    EXPECT_EQ(describe(card), "card archer");
    EXPECT_EQ(card.Which(), 2);
    EXPECT_TRUE(card.Is<std::string>());
    EXPECT_FALSE(card.Is<int>() || none.Is<int>() || none.Is<std::string>());
    EXPECT_EQ(std::any_cast<std::string>(card.Get()), "archer");
    EXPECT_THAT([&] { card.First(); }, ThrowsMessage<std::logic_error>("Variant: Object is of type: 2"));
    EXPECT_THAT([&] { none.Get(); }, ThrowsMessage<std::logic_error>("Invalid idx 0"));
    // Asking for a type that isn't among the alternatives throws at run time, whereas a listed
    // type that isn't held just gives false.
    EXPECT_THAT([&] { gold.Is<Tag>(); },
                ThrowsMessage<std::logic_error>("Invalid type Brimwick::(anonymous namespace)::Tag"));
}

}  // namespace
}  // namespace Brimwick
