/*
 * Parses mail files against the loaded game configuration. The file shipped as an asset must give
 * one news item and three commands, and each of a list of slightly wrong files must make
 * PlayerMail::Parse throw. The configuration is loaded once and shared by all the calls, since
 * names such as currencies and products can't be checked without it.
 */
#include "server/PlayerMail.h"

#include <gmock/gmock.h>

#include "config/LibraryManager.h"
#include "data/json/JsonText.h"
#include "engine/files/Assets.h"
#include "support/Await.h"
#include "support/CapturedLog.h"

namespace Qarn {
namespace {

// A misspelt name would cost players a gift.
TEST(PlayerMailTest, RefusesWhatTheGameWouldNotUnderstand) {
    // Declared before everything else, so it is destroyed last and is still there while the others
    // end.
    const Engine::CapturedLog log;
    Engine::App app;
    GameConfigs::LibraryManager configuration;
    Engine::Await(app, configuration.Load());
    const auto parse = [&](const char* file) { return PlayerMail::Parse(ParseJson(file), configuration); };

    // The shipped example goes through the same check as the mistakes below, so it can't quietly
    // become a file that would be refused.
    const PlayerMail example = PlayerMail::Parse(ParseJson(Engine::Assets::RequireText("server/Mail")), configuration);
    EXPECT_EQ(example.news.size(), 1u);
    EXPECT_EQ(example.commands.size(), 3u);

    // The files are well-formed JSON, so that the refusal comes from the rules for mail and not
    // from the parser. An empty file counts as a mistake too. 99999999999 doesn't fit 32 bits,
    // while 2147483647 just does and is refused all the same: the bound for a count is lower than
    // that of its type.
    for (const char* file :
         {R"({})", R"({"News": [{"Titles": {"German": "Hallo"}, "Texts": {}}]})",
          R"({"News": [{"Titles": {"English": "Hello", "Klingon": "nuqneH"}}]})",
          R"({"News": [{"Titles": {"English": "Hello"}, "RewardItemList": {}}]})",
          R"({"Gifts": [{"Type": "GIVE_WINGS"}]})",
          R"({"Gifts": [{"Type": "GIVE_CURRENCY", "CurrencyType": "BattleTicket", "Count": 5}]})",
          R"({"Gifts": [{"Type": "GIVE_CURRENCY", "CurrencyType": "Gems", "Cuont": 5}]})",
          R"({"Gifts": [{"Type": "GIVE_CURRENCY", "CurrencyType": "Gems", "Count": -5}]})",
          R"({"Gifts": [{"Type": "GIVE_CURRENCY", "CurrencyType": "Gems", "Count": 99999999999}]})",
          R"({"Gifts": [{"Type": "GIVE_CURRENCY", "CurrencyType": "Gems", "Count": 2147483647}]})",
          R"({"News": [{"Titles": {"English": "Hello"}}], "Gitfs": []})",
          R"({"Gifts": [{"Type": "GIVE_IAP", "ProductIdentifier": "the moon"}]})",
          R"({"Gifts": [{"Type": "GIVE_IAP", "ProductIdentifier": "offer_welcome_back"}]})",
          R"({"Gifts": [{"Player": "", "Type": "GIVE_CURRENCY", "CurrencyType": "Gems", "Count": 5}]})",
          R"({"Gifts": [{"RewardItemList": {"RewardItems": [{"Type": "GOLD", "Count": 5}, {"Type": "GLOD"}]}}]})",
          R"({"Gifts": [{"RewardItemList": {"RewardItems": [{"Type": "CARD", "Params": {"Base": "TOWER_ARCHER",
                "Rarity": "MYTHIC"}}]}}]})",
          R"({"Gifts": [{"RewardItemList": {"RewardItems": [{"Type": "CARD", "Count": 5000,
                "Params": {"Base": "TOWER_ARCHER", "Rarity": "COMMON"}}]}}]})"}) {
        EXPECT_THROW(parse(file), std::exception) << file;
    }
}

}  // namespace
}  // namespace Qarn
