/*
 * Checks a JSON file with news and gifts and turns it into a PlayerMail. Each entry is loaded into
 * the game's own record and saved again, and the two JSON texts are compared, which finds what the
 * record would drop or change. Gifts are then checked against the shop and the cards. The result
 * keeps the JSON of the entries, not the records. The first problem throws, so a file is taken as
 * a whole or not at all.
 */
#include "server/PlayerMail.h"

#include <fmt/format.h>

#include <algorithm>
#include <cstddef>
#include <stdexcept>
#include <string_view>
#include <utility>
#include <variant>

#include "config/LibFuseEvolveCardsData.h"
#include "config/LibraryManager.h"
#include "data/json/JSONObjectUtils.h"
#include "data/json/JsonText.h"
#include "inbox/AdminCommand.h"
#include "inbox/InboxMessageData.h"
#include "shop/purchases/IAPManager.h"

namespace Qarn {

namespace {

// Throws if the file has a member that the game's record doesn't know, such as a misspelt one, or a number that it
// can't store.
void CheckMembers(const Json& file, const Json& record) {
    // Goes through the file and the saved record side by side. Members that the file leaves out
    // pass, because the loop follows the file's keys. Array elements are compared by position.
    const bool isObject = file.GetKind() == Json::Kind::Object;
    // Numbers are compared as printed: if a record stores 1.5 as 1, the texts differ and the file
    // is refused.
    if (file.GetKind() == Json::Kind::Number && PrintJson(file) != PrintJson(record)) {
        throw std::invalid_argument(PrintJson(file) + " isn't possible here");
    }
    if (!isObject && file.GetKind() != Json::Kind::Array) return;
    for (std::size_t i = 0; i < file.Values().size(); ++i) {
        if (!isObject) {
            JSONObjectUtils::ReadAt(i, [&] { CheckMembers(file.Values()[i], record[i]); });
            continue;
        }
        const std::string& key = file.Keys()[i];
        if (!record.Has(key)) throw std::invalid_argument(fmt::format("nothing has a member {}", key));
        JSONObjectUtils::ReadAt(key, [&] { CheckMembers(file.Values()[i], record[key]); });
    }
}

template <class Record>
Record ReadWhole(const Json& json) {
    Record record;
    record.Load(json);
    // Has to come after Load, since Save shows what the record has kept of the file.
    CheckMembers(json, record.Save());
    return record;
}

void CheckNews(const Json& json) {
    const auto news = ReadWhole<InboxMessageData>(json);
    if (news.GetTitle(GameLanguage::English).empty()) throw std::invalid_argument("news need an English title");
}

bool Exists(const FuseEvolveCardIdent& card, const GameConfigs::LibraryManager& configuration) {
    // A known card isn't enough: it must also come in the rarity that is asked for.
    const auto* base = configuration.FuseEvolveCardsData().GetCardBase(card.baseId);
    return base && std::ranges::count(base->DescriptorInfos(), card.rarity,
                                      &GameConfigs::LibFuseEvolveCardDescriptorInfo::Rarity) > 0;
}

void CheckGift(const Json& json, const GameConfigs::LibraryManager& configuration) {
    const auto command = ReadWhole<AdminCommand>(json);
    if (command.type == AdminCommandType::GIVE_IAP) {
        const std::string& product = command.productIdentifier;
        // This comes before the search in the shop's products, which would accept such a product
        // if it is listed there.
        for (const auto* offer : configuration.SpecialOffersData().GetItemsByPaymentType(PaymentMethodType::IAP)) {
            const bool isPersonal = offer->slot == SpecialOfferSlot::Churning;
            if (isPersonal && offer->paymentMethod.iapId == product) {
                throw std::invalid_argument("each player gets other cards for this product, so it can't be a gift");
            }
        }
        // A product ends the check here, so the limits below apply to the other kinds of gifts.
        if (std::ranges::count(IAPManager::ProductIds(configuration), product) > 0) return;
        throw std::invalid_argument(fmt::format("the shop has no product \"{}\"", product));
    }
    const RewardItemList rewards = command.Rewards();
    if (rewards.empty()) throw std::invalid_argument("it gives nothing that players can get");
    for (const RewardItem& reward : rewards) {
        if (reward.count < 1) throw std::invalid_argument("a gift needs a count above 0");
        // Null for rewards that aren't cards, which then get the higher limit and skip the search
        // for the card.
        const auto* card = std::get_if<FuseEvolveCardIdent>(&reward.id);
        // Amounts can't grow beyond two billions, and the game adds cards one by one.
        if (reward.count > (card ? 1000 : 1'000'000)) throw std::invalid_argument("that is too much for a gift");
        if (card && !Exists(*card, configuration)) throw std::invalid_argument("there is no such card");
    }
}

}  // namespace

PlayerMail PlayerMail::Parse(const Json& file, const GameConfigs::LibraryManager& configuration) {
    PlayerMail mail;
    // A misspelt key such as "Gift" is refused here, as the code below asks for the two known
    // names and would pass over it.
    for (const std::string& key : file.Keys()) {
        if (key != "News" && key != "Gifts") throw std::invalid_argument("there are only News and Gifts, no " + key);
    }
    const auto readList = [&](const char* key, auto read) {
        const std::vector<Json>& items = file[key].Values();
        for (std::size_t i = 0; i < items.size(); ++i) {
            // Entries are numbered from 1 for whoever wrote the file: the second gift is "Gifts
            // 2".
            JSONObjectUtils::ReadAt(fmt::format("{} {}", key, i + 1), [&] { read(items[i]); });
        }
    };
    readList("News", [&](const Json& json) {
        CheckNews(json);
        mail.news.push_back(json.Clone());
    });
    readList("Gifts", [&](const Json& json) {
        Command command;
        command.command = Json::Object();
        // Splits the entry in two: the name goes to the player field, and the other members become
        // the command, which is checked without the name. An entry without "Player" is for
        // everybody, so an empty name is refused rather than taken as that.
        for (std::size_t i = 0; i < json.Keys().size(); ++i) {
            if (json.Keys()[i] == "Player") {
                command.player = json.Values()[i].AsText();
                if (command.player.empty()) throw std::invalid_argument("without a name, everybody would get it");
            } else {
                command.command.Add(json.Keys()[i], json.Values()[i].Clone());
            }
        }
        CheckGift(command.command, configuration);
        mail.commands.push_back(std::move(command));
    });
    // Also refuses a file whose lists are there but empty.
    if (mail.news.empty() && mail.commands.empty()) throw std::invalid_argument("the file has neither News nor Gifts");
    return mail;
}

}  // namespace Qarn
