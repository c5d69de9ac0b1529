#pragma once

#include "data/json/JsonRecord.h"
#include "localization/LanguageTexts.h"

namespace Qarn {

// What the makers of the game want to tell everybody on the home screen. It comes as an asset, so that it can change
// without a new version of the game.
struct DashboardNews final : JsonRecord {
    bool isActive = false;
    std::string featureImage;
    LanguageTexts titles, subtitles;
    LanguageTexts urls;  // pages to read more; empty if there is none

private:
    void Fields(JsonFields& f) override;
};

}  // namespace Qarn
