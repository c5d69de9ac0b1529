/*
 * Reads a dictionary from a template attribute and looks its entries up. The text goes from an XML
 * file through Shop::Fields into the dictionary of a new component, which the test then queries by
 * iteration, by index and by TryGetValue.
 */
#include <gmock/gmock.h>

#include <string>

#include "engine/App.h"
#include "engine/templates/FieldReader.h"
#include "engine/templates/Template.h"
#include "framework/collections/SerializableDictionaryBase.h"
#include "support/TemporaryFolder.h"

namespace Brimwick::Collections {
namespace {

using testing::ElementsAre;
using testing::Pair;

struct Shop : Engine::Component {
    struct PriceDictionary : SerializableDictionaryBase<std::string, int> {};

    // The string is the attribute name in the template, so the two must match.
    void Fields(Engine::FieldReader& f) override { f("prices", prices); }
    PriceDictionary prices;
};
ENGINE_COMPONENT(Shop);

TEST(SerializableDictionary, IsReadFromATemplate) {
    Engine::TemporaryFolder content;
    content.Write("templates/Shop.xml", R"(<template><Shop prices="tea: 3, bun: 2, ale: 5"/></template>)");
    Engine::App app({.contentFolder = content.Path()});
    const auto& prices = Instantiate(Engine::Template::Require("Shop")).Get<Shop>()->prices;

    // Entries keep the order of the text: bun stays between tea and ale, unsorted.
    EXPECT_THAT(prices, ElementsAre(Pair("tea", 3), Pair("bun", 2), Pair("ale", 5)));
    EXPECT_EQ(prices["bun"], 2);
    EXPECT_THROW(prices["gem"], std::out_of_range);
    // Starts at a value that is neither a price nor 0, so both lookups visibly write to it. A
    // failed TryGetValue resets it to 0, whereas the index operator throws for the same key.
    int price = 7;
    EXPECT_TRUE(prices.TryGetValue("ale", price));
    EXPECT_EQ(price, 5);
    EXPECT_FALSE(prices.TryGetValue("gem", price));
    EXPECT_EQ(price, 0);
}

}  // namespace
}  // namespace Brimwick::Collections
