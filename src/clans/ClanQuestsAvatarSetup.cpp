/*
 * Rebuilds the worn cards from tokens separated by spaces: a version, a count, then six tokens for
 * each card, beginning with its slot. A card that can't be made is skipped without losing the
 * others, and ranks and levels are brought into range. An empty text or another version leaves the
 * avatar without cards.
 */
#include "clans/ClanQuestsAvatarSetup.h"

#include <algorithm>
#include <utility>
#include <vector>

#include "cards/equipment/EquipmentTypeUtils.h"
#include "cards/library/FuseEvolveCardLibrary.h"
#include "engine/base/Numbers.h"
#include "engine/base/Text.h"
#include "framework/Logging.h"
#include "shell/Game.h"

namespace Qarn {

ClanQuestsAvatarSetup::ClanQuestsAvatarSetup(std::string_view text) {
    constexpr std::size_t Version = 0, Count = 1, FirstCard = 2, TokensPerCard = 6;
    if (text.empty()) return;
    const std::vector<std::string_view> tokens = Engine::Split(text, ' ');
    const auto number = [&](std::size_t i) {
        return i < tokens.size() ? Engine::ParseNumber<std::int32_t>(tokens[i]).value_or(0) : 0;
    };
    if (number(Version) != 1) {
        Brimwick::Logging::LogErrorFormat("Not supported version for avatar setup parsing: {0}", number(Version));
        return;
    }
    // The numbers come from another player's device, and can be anything.
    const auto count = static_cast<std::size_t>(std::max(number(Count), 0));
    for (std::size_t card = 0; card < count; ++card) {
        const std::size_t first = FirstCard + card * TokensPerCard;
        // The tokens limit the loop, whatever the count says: 14 tokens hold two cards (2 + 2 *
        // 6), even if 1000 are announced. An incomplete last card is dropped.
        if (first + TokensPerCard > tokens.size()) break;
        const auto slot = EquipmentTypeUtils::GetEquipmentSlotForString(tokens[first]);
        const FuseEvolveCardIdent ident{static_cast<CardBaseId>(number(first + 1)),
                                        static_cast<CardRarity>(number(first + 2))};
        auto worn = Card::GetCard(CardLibrary(), ident, Card::MINIMUM_RANK, Card::MINIMUM_LEVEL,
                                  std::max(number(first + 5), 0));
        if (!slot || !worn) continue;
        // The limits are known only from the card itself, so it is made at the minimum and raised
        // here. A limit of 0 counts as 1, since std::clamp needs its bounds in order.
        worn->SetRank(std::clamp(number(first + 3), Card::MINIMUM_RANK, std::max(worn->GetMaxRank(), 1)));
        worn->SetLevel(std::clamp(number(first + 4), Card::MINIMUM_LEVEL, std::max(worn->GetMaxLevel(), 1)));
        cards_.Set(*slot, std::move(worn));
    }
}

}  // namespace Qarn
