/*
 * Loads the game's web links from a JSON record and opens them: a link tries its app first, if it
 * names one, and shows the web page when that fails.
 */
#include "screens/settings/ExternalLinks.h"

#include "config/remote/RemoteConfigManager.h"
#include "data/json/JsonFields.h"
#include "data/json/JsonText.h"
#include "engine/platform/Window.h"

namespace Qarn {

void ExternalLink::Open() const {
    if (app.empty() || !Engine::Window::OpenApp(app)) Engine::Window::OpenUrl(web);
}

void ExternalLink::Fields(JsonFields& f) { f("Web", web)("App", app); }

ExternalLinks ExternalLinks::Require() {
    ExternalLinks links;
    links.Load(RequireJson("services/Links"));
    return links;
}

// A remote address that isn't empty wins, and the file isn't read. That link has no app, so Open
// goes straight to the web.
ExternalLink ExternalLinks::PrivacyPolicy() {
    ExternalLink link;
    link.web = RemoteConfigManager::Instance().VideoAdRemoteConfig().GdprPrivacyPolicyUrl();
    return link.Exists() ? link : Require().privacyPolicy_;
}

bool ExternalLinks::HasCommunities() const {
    return weibo.Exists() || facebook.Exists() || twitter.Exists() || discord.Exists();
}

void ExternalLinks::Fields(JsonFields& f) {
    f("PrivacyPolicy", privacyPolicy_)("Weibo", weibo)("Facebook", facebook);
    f("Twitter", twitter)("TwitterJapan", twitterJapan)("Discord", discord);
}

}  // namespace Qarn
