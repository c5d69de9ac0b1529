#pragma once

#include <string>

#include "data/json/JsonRecord.h"

namespace Qarn {

// A page on the web. Some can also be shown by an app that the player may have.
struct ExternalLink final : JsonRecord {
    std::string web, app;

    bool Exists() const { return !web.empty(); }
    void Open() const;

private:
    void Fields(JsonFields& f) override;
};

// Where the game's buttons to the web lead: content/services/Links.json. Those without an address aren't shown.
struct ExternalLinks final : JsonRecord {
    static ExternalLinks Require();
    // The remote configuration can set another address than the file.
    static ExternalLink PrivacyPolicy();

    ExternalLink weibo, facebook, twitter, twitterJapan, discord;

    bool HasCommunities() const;

private:
    void Fields(JsonFields& f) override;

    ExternalLink privacyPolicy_;
};

}  // namespace Qarn
