/*
 * Lists clans to join, either those offered for the player's level or those found by name. Both
 * ways meet in ListClans, which asks the server, and UpdateClanList then builds the rows from the
 * answer. Two members keep late events in order: search_ holds a search that is about to start,
 * and question_ numbers the requests so that only the latest answer is shown. A tap on a row sends
 * the request to join.
 */
#include "screens/clans/ClanListPanel.h"

#include <fmt/format.h>

#include "engine/base/Text.h"
#include "engine/templates/FieldReader.h"
#include "engine/text/Label.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/controls/TextInput.h"
#include "framework/extensions/EngineExtensions.h"
#include "localization/LocalizationManager.h"
#include "localization/LocalizationUtils.h"
#include "save/PlayerSaveData.h"
#include "shell/Game.h"
#include "ui/clans/ClanEmblem.h"

namespace Qarn {

using Engine::Label;

ENGINE_COMPONENT(ClanListPanel);

// Falls back to the bare language code, so that one unknown language doesn't stop the whole list
// from being drawn.
static std::string LanguageOf(const Clan& clan) {
    try {
        return LocalizationUtils::GetLanguageName(LocalizationManager::GetLanguageForLanguageCode(clan.locale));
    } catch (const std::exception&) {  // a newer game may have more languages
        return clan.locale;
    }
}

void ClanListPanel::OnCreate() {
    Part<Engine::Button>("Found").Clicked.Add(this, [this] { SwitchView(View::CREATE_CLAN); });
    Part<Engine::Button>("ShowAll").Clicked.Add(this, &ClanListPanel::ListAllClans);
    Part<Engine::TextInput>("Search").EditEnded.Add(this, [this](const std::string& text, bool isCancelled) {
        const std::string_view name = Engine::Trim(text);
        if (isCancelled || name.empty()) return;
        // A tap on a button ends the edit, too, and has to reach it before the search blocks the screen.
        constexpr float TapSeconds = 0.3f;
        // The name is copied, since the trimmed view points into a text that may be gone when the
        // delay ends.
        search_ = Engine::Tween::Call(TapSeconds, this, [this, name = std::string(name)] {
            if (Object().IsActive()) ListClans(name);
        });
    });
}

void ClanListPanel::OnEnable() {
    if (GameManager::PlayerSave()) ListAllClans();  // there is none where all templates are shown
}

void ClanListPanel::ListAllClans() {
    // Drops a search still in its delay. It would otherwise start after this request and replace
    // the full list.
    search_.Kill();
    Part<Engine::TextInput>("Search").SetText("");
    ListClans("");
}

void ClanListPanel::ListClans(std::string name) {
    // A name is looked for among all clans.
    const std::int32_t level = name.empty() ? AvatarLevel() : 0;
    // Each request captures its own number. If request 2 is sent before the answer to 1 arrives,
    // question_ is 2 and the answer to 1 is ignored, whichever comes first.
    Server()
        .ClanFind({.clanName = std::move(name), .avatarLevel = level, .locale = {}})
        .Then(this,
              [this, question = ++question_](const std::vector<Clan>& clans) {
                  if (question == question_) UpdateClanList(clans);
              })
        .Catch([](std::exception_ptr) {});
}

// Builds all rows anew, so the old ones are removed first. An empty result leaves just the notice.
void ClanListPanel::UpdateClanList(const std::vector<Clan>& clans) {
    Engine::SceneObject& list = Part("Clans");
    Brimwick::Extensions::DestroyChildrenImmediate(list);
    for (const Clan& clan : clans) {
        const Engine::SceneObject& row = Instantiate(itemPrefab_, &list);
        row.Part<ClanEmblem>("Emblem").InitFromString(clan.emblem);
        row.Part<Label>("Name").SetText(clan.Name());
        row.Part<Label>("Description").SetText(clan.Description());
        row.Part("Description").SetActive(!clan.Description().empty());
        row.Part<Label>("Facts").SetKey({"UI_CLANLAYER_LEVEL_AND_LANGUAGE"},
                                        {clan.requiredAvatarLevel, LanguageOf(clan)});
        row.Part<Label>("Members/Number").SetText(fmt::format("{}/{}", clan.playerCount, clan.playerMaxCount));
        row.Part<Label>("Join/Content/Text")
            .SetKey({clan.joinPolicy == ClanJoinPolicy::Closed ? "UI_CLANLAYER_APPLY" : "UI_CLANLAYER_JOIN"});
        // The button keeps its own copy of the clan, because the list of results doesn't last
        // until the tap.
        row.Part<Engine::Button>("Join").Clicked.Add(this, [this, clan] { ApplyToClan(clan); });
    }
    Part("Empty").SetActive(clans.empty());
    // Whoever plays on a server of their own is alone there.
    const bool isAlone = clans.empty() && Server().IsOwnServer();
    Part<Label>("Empty/Text").SetKey({isAlone ? "UI_CLANLAYER_ALONE" : "UI_CLANLAYER_NO_CLANS"});
}

void ClanListPanel::ApplyToClan(const Clan& clan) {
    // A search that is still waiting would otherwise go out after the request to join.
    search_.Kill();
    Server().ClanJoin(clan).Catch([](std::exception_ptr) {});
}

void ClanListPanel::Fields(Engine::FieldReader& f) { f("itemPrefab", itemPrefab_); }

}  // namespace Qarn
