/*
 * Shows a button for each community link that has an address, and opens the link on a tap.
 */
#include "screens/settings/SocialMediaLinksPopup.h"

#include "engine/ui/controls/Button.h"
#include "localization/LocalizationManager.h"
#include "screens/settings/ExternalLinks.h"
#include "ui/PopupManager.h"

namespace Qarn {

ENGINE_COMPONENT(SocialMediaLinksPopup);

void SocialMediaLinksPopup::Open() {
    CustomClosablePopup::Open();
    const ExternalLinks links = ExternalLinks::Require();
    const bool isJapanese = LocalizationManager::Instance().GetCurrentLanguage() == GameLanguage::Japanese;
    const auto bind = [this](const char* button, const ExternalLink& link) {
        Part(button).SetActive(link.Exists());
        // Captures a copy of the link, since links ends with Open while the handler stays.
        Part<Engine::Button>(button).Clicked.Add(this, [link] { link.Open(); });
    };
    bind("Weibo", links.weibo);
    bind("Facebook", links.facebook);
    // Players in Japanese get the Japanese page if there is one, otherwise the general one.
    bind("Twitter", isJapanese && links.twitterJapan.Exists() ? links.twitterJapan : links.twitter);
    bind("Discord", links.discord);
}

SocialMediaLinksPopup& OpenSocialMediaLinksPopup() { return UI::OpenPopup<SocialMediaLinksPopup>(); }

}  // namespace Qarn
