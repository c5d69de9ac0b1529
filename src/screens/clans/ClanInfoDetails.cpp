/*
 * Edits the settings of a clan, either new or loaded, and hands them out as one record. The text
 * fields and the emblem picture hold their own values, while the join policy, level and language
 * live in members with a Show or Cb method that draws them. Changes by the player raise Dirty, and
 * the owner then calls Info to collect the present state. The owner also decides through SetAdmin
 * who may edit, and through SetMaxAvatarLevel how high the level may go.
 */
#include "screens/clans/ClanInfoDetails.h"

#include <algorithm>

#include "config/LibDefaultPlayerSaveData.h"
#include "config/LibraryManager.h"
#include "engine/scene/SceneObject.h"
#include "engine/text/Label.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/controls/TextInput.h"
#include "localization/LocalizationManager.h"
#include "localization/LocalizationUtils.h"
#include "screens/clans/ClanEmblemConfigPopup.h"
#include "screens/settings/LanguageSelectPopup.h"
#include "shell/Game.h"
#include "ui/clans/ClanEmblem.h"

namespace Qarn {

using Engine::Button, Engine::TextInput;

ENGINE_COMPONENT(ClanInfoDetails);

static std::int64_t LowestLevel() { return Configuration().DefaultPlayerSaveData().StartAvatarLevel(); }

void ClanInfoDetails::OnCreate() {
    for (const char* field : {"Name", "Description"}) {
        Part<TextInput>(field).EditEnded.Add(this, [this](const std::string&, bool) { Dirty(); });
    }
    Part<Button>("Level/Less").Clicked.Add(this, [this] { SetAvatarLevel(currentAvatarLevel_ - 1); });
    Part<Button>("Level/More").Clicked.Add(this, [this] { SetAvatarLevel(currentAvatarLevel_ + 1); });
    // The two arrows name their target instead of stepping, as there are only two policies: Less
    // opens the clan, More closes it.
    Part<Button>("Policy/Less").Clicked.Add(this, [this] { MoveClanJoinPolicy(ClanJoinPolicy::Open); });
    Part<Button>("Policy/More").Clicked.Add(this, [this] { MoveClanJoinPolicy(ClanJoinPolicy::Closed); });
    Part<Button>("Language").Clicked.Add(this, &ClanInfoDetails::OpenLanguages);
    Part<Button>("Emblem").Clicked.Add(this, &ClanInfoDetails::OpenEmblem);
}

void ClanInfoDetails::Init() {
    Part<ClanEmblem>("Emblem/Picture").RandomizeColors();
    Part<ClanEmblem>("Emblem/Picture").RandomizeIcons();
    ShowPolicy();
    CbChangeLanguage(LocalizationManager::Instance().GetCurrentLanguage());
}

// Levels and policy are stored and drawn directly, not through SetAvatarLevel and
// MoveClanJoinPolicy. Those would raise Dirty, and the level would be cut to a maximum that may
// not be set yet.
void ClanInfoDetails::Init(const Clan& clan) {
    Part<TextInput>("Name").SetText(clan.GetLocalNiceClanName());
    Part<TextInput>("Description").SetText(clan.GetLocalNiceClanDescription());
    Part<ClanEmblem>("Emblem/Picture").InitFromString(clan.emblem);
    joinPolicy_ = clan.joinPolicy;
    ShowPolicy();
    currentAvatarLevel_ = clan.requiredAvatarLevel;
    ShowLevel();
    try {
        CbChangeLanguage(LocalizationManager::GetLanguageForLanguageCode(clan.locale));
    } catch (const std::exception&) {  // a newer game may have more languages
    }
}

// Reads the description from its field, so it has to be called after Init has filled that in.
void ClanInfoDetails::SetAdmin(bool isAdmin) const {
    for (const char* part : {"Level/Less", "Level/More", "Policy/Less", "Policy/More", "Pencil"}) {
        Part(part).SetActive(isAdmin);
    }
    for (const char* part : {"Language", "Emblem"}) Part<Button>(part).SetInteractable(isAdmin);
    for (const char* part : {"Name", "Description"}) Part<TextInput>(part).SetInteractable(isAdmin);
    // The others read the whole description. It is longer than the line in which it is written.
    const std::string& about = Part<TextInput>("Description").Text();
    // A reader of a clan with a description sees About in place of the name field. Without a
    // description the name stays, and an admin keeps both fields.
    const bool isRead = !isAdmin && !about.empty();
    Part("Name").SetActive(!isRead);
    Part("Description").SetActive(isAdmin);
    Part("About").SetActive(isRead);
    Part<Engine::Label>("About/Items/Text").SetText(about);
}

// The maximum is stored first, because SetAvatarLevel limits against it. If 30 is required and the
// maximum becomes 20, the level drops to 20 and Dirty is raised. If 10 is required, only the
// arrows are drawn anew.
void ClanInfoDetails::SetMaxAvatarLevel(std::int64_t level) {
    maxAvatarLevel_ = level;
    level < currentAvatarLevel_ ? SetAvatarLevel(level) : ShowLevel();
}

void ClanInfoDetails::SetAvatarLevel(std::int64_t level) {
    // The lower limit is applied last, so it wins over a smaller maximum. With a lowest level of 5
    // and a maximum of 3, a request for 10 becomes 3 and then 5.
    currentAvatarLevel_ = std::max(LowestLevel(), std::min(level, maxAvatarLevel_));
    ShowLevel();
    Dirty();
}

void ClanInfoDetails::ShowLevel() const {
    Part<Engine::Label>("Level/Text").SetKey({"UI_CLANLAYER_FROM_LEVEL"}, {currentAvatarLevel_});
    Part<Button>("Level/Less").SetInteractable(currentAvatarLevel_ > LowestLevel());
    Part<Button>("Level/More").SetInteractable(currentAvatarLevel_ < maxAvatarLevel_);
}

void ClanInfoDetails::MoveClanJoinPolicy(ClanJoinPolicy policy) {
    if (policy == joinPolicy_) return;
    joinPolicy_ = policy;
    ShowPolicy();
    Dirty();
}

void ClanInfoDetails::ShowPolicy() const {
    const bool isClosed = joinPolicy_ == ClanJoinPolicy::Closed;
    Part<Engine::Label>("Policy/Text").SetKey({isClosed ? "UI_CLANLAYER_CLOSED" : "UI_CLANLAYER_OPEN"});
    Part<Button>("Policy/Less").SetInteractable(isClosed);
    Part<Button>("Policy/More").SetInteractable(!isClosed);
}

// Doesn't raise Dirty, so that Init can use it as well. OpenLanguages raises it after a choice by
// the player.
void ClanInfoDetails::CbChangeLanguage(GameLanguage language) {
    language_ = language;
    Part<Engine::Label>("Language/Content/Text").SetText(LocalizationUtils::GetLanguageName(language));
}

void ClanInfoDetails::OpenLanguages() {
    LanguageSelectPopup& popup = OpenLanguageSelectPopup(language_);
    popup.LanguageSelected.Add(this, [this, &popup](GameLanguage language) {
        CbChangeLanguage(language);
        popup.Close();
        Dirty();
    });
}

void ClanInfoDetails::OpenEmblem() {
    // The popup starts from the picture's present emblem, which stays as it is until EmblemUpdated
    // arrives.
    OpenClanEmblemConfigPopup(Part<ClanEmblem>("Emblem/Picture").Info())
        .EmblemUpdated.Add(this, [this](const ClanEmblemInfo& emblem) {
            Part<ClanEmblem>("Emblem/Picture").SetInfo(emblem);
            Dirty();
        });
}

ClanCreateInfo ClanInfoDetails::Info() const {
    return {.name = Part<TextInput>("Name").Text(),
            .description = Part<TextInput>("Description").Text(),
            .joinPolicy = joinPolicy_,
            .locale = LocalizationManager::GetLanguageCodeForLanguage(language_),
            .requiredAvatarLevel = currentAvatarLevel_,
            .emblem = Part<ClanEmblem>("Emblem/Picture").Info().ToZgrBackend()};
}

}  // namespace Qarn
