#pragma once

#include <cstdint>
#include <string>

#include "data/json/JsonRecord.h"
#include "localization/LanguageTexts.h"

namespace Qarn {

// News of the server, in several languages.
struct InboxMessageData final : JsonRecord {
    std::int32_t seqNumber = 0;
    LanguageTexts titles, texts;

    // These return the English text if there is none in the language, and an empty one if that is missing, too.
    std::string GetTitle(GameLanguage language) const { return TextIn(language, titles); }
    std::string GetMessage(GameLanguage language) const { return TextIn(language, texts); }

private:
    void Fields(JsonFields& f) override;
};

}  // namespace Qarn
