#pragma once

#include <cstdint>
#include <string>

#include "data/json/JsonRecord.h"
#include "engine/base/OrderedMap.h"
#include "localization/GameLanguage.h"

namespace Qarn {

// News of the server, in several languages.
struct InboxMessageData final : JsonRecord {
    using Texts = Engine::OrderedMap<GameLanguage, std::string>;

    std::int32_t seqNumber = 0;
    Texts titles, texts;

    // These return the English text if there is none in the language, and an empty one if that is missing, too.
    std::string GetTitle(GameLanguage language) const { return In(language, titles); }
    std::string GetMessage(GameLanguage language) const { return In(language, texts); }

private:
    static std::string In(GameLanguage language, const Texts& texts);
    void Fields(JsonFields& f) override;
};

}  // namespace Qarn
