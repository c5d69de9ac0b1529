/*
 * Ties the JSON names of a news record to the members that hold them.
 */
#include "screens/dashboard/DashboardNews.h"

#include "data/json/JsonFields.h"

namespace Qarn {

void DashboardNews::Fields(JsonFields& f) {
    f("IsActive", isActive)("FeatureImage", featureImage);
    f("Titles", titles)("Subtitles", subtitles)("Urls", urls);
}

}  // namespace Qarn
