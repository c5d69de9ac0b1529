/*
 * Fills a popup about one clan member with the actions open to the viewer. Choices pairs each
 * button with the rank it gives, IsAllowed decides which buttons show, and QuestionAbout words the
 * confirmation. After a yes, the popup raises Kick or ChangeRank and closes. It sends nothing to
 * the server itself.
 */
#include "screens/clans/ClanManagePlayerPopup.h"

#include "clans/ClanManager.h"
#include "engine/text/Label.h"
#include "engine/ui/controls/Button.h"
#include "localization/LocalizationManager.h"
#include "screens/clans/ClanInfoPanel.h"
#include "shell/Game.h"
#include "ui/PopupManager.h"
#include "ui/kit/FitWindow.h"
#include "ui/messages/YesNoPopup.h"

namespace Qarn {

using enum ClanPlayerRank;

ENGINE_COMPONENT(ClanManagePlayerPopup);

namespace {

struct Choice {
    const char* button;
    ClanPlayerRank rank;      // Undefined removes the member
    // Also tells promotions from demotions: PromoteElder and DemoteElder both lead to Elder and
    // differ here alone.
    const char* explanation;  // what the rank means; null for a demotion
};
constexpr Choice Choices[] = {
    {"Abdicate", Owner, "APP_UI_CLAN_ROLE_EXPLANATION_LEADER"},
    {"PromoteOfficer", Officer, "APP_UI_CLAN_ROLE_EXPLANATION_OFFICER"},
    {"PromoteElder", Elder, "APP_UI_CLAN_ROLE_EXPLANATION_ELDER"},
    {"DemoteElder", Elder, nullptr},
    {"DemoteMember", Initiate, nullptr},
    {"Kick", Undefined, nullptr},
};

// Handing over the lead depends on the viewer's rank alone. Everything else needs a viewer who
// ranks above the member. An officer looking at an initiate gets PromoteElder, since initiate is
// below elder, but not PromoteOfficer, which needs the owner.
bool IsAllowed(const Choice& choice, ClanPlayerRank me, ClanPlayerRank member) {
    if (choice.rank == Owner) return me == Owner;
    if (!IsHigherThan(me, member)) return false;
    if (choice.rank == Undefined) return true;
    // Only the leader appoints officers, and removes them.
    const bool isAboutOfficers = choice.rank == Officer || (choice.rank == Elder && !choice.explanation);
    if (isAboutOfficers && me != Owner) return false;
    return choice.explanation ? IsLowerThan(member, choice.rank) : IsHigherThan(member, choice.rank);
}

Engine::Markup NameOf(ClanPlayerRank rank) {
    return LocalizationManager::Instance().Translate(ToLocalizationKey(rank));
}

UI::YesNoPopupConfig QuestionAbout(const Choice& choice, const ClanManagePlayerConfig& config) {
    const LocalizationManager& texts = LocalizationManager::Instance();
    UI::YesNoPopupConfig question;
    // Removal has no target rank to name, and its null explanation would otherwise word it as a
    // demotion.
    if (choice.rank == Undefined) {
        question.titleConfig = {"UI_CLANLAYER_REMOVE_TITLE"};
        question.messageConfig = {"UI_CLANLAYER_REMOVE_TEXT_%@", {config.userName}};
        return question;
    }
    const bool isPromotion = choice.explanation;
    question.titleConfig = {isPromotion ? "APP_UI_CLAN_PROMOTION" : "APP_UI_CLAN_DEMOTION"};
    Engine::Markup message =
        texts.Translate(isPromotion ? "APP_UI_CLAN_REALLY_PROMOTE_TO" : "APP_UI_CLAN_REALLY_DEMOTE_TO",
                        {config.userName, NameOf(config.userRank), NameOf(choice.rank)});
    if (isPromotion) message.text += "<br><br>" + texts.Translate(choice.explanation).text;
    question.rawMessage = message;
    return question;
}

}  // namespace

void ClanManagePlayerPopup::Init(const ClanManagePlayerConfig& config) {
    Part<Engine::Label>("Who").SetText(config.userName);
    Part<Engine::Label>("Rank").SetKey({ToLocalizationKey(config.userRank)});
    const ClanPlayer* player = Clans().FindPlayer(config.userId);
    // The member may no longer be found in the clan; the portrait is hidden then, while name and
    // rank still come from the config.
    Part("Portrait").SetActive(player);
    if (player) ShowPortrait(Part("Portrait"), *player);
    for (const Choice& choice : Choices) {
        Part(choice.button).SetActive(IsAllowed(choice, config.myRank, config.userRank));
        if (choice.rank != Undefined) {
            Part(choice.button).Part<Engine::Label>("Text").SetKey({"UI_CLANLAYER_MAKE_RANK"}, {NameOf(choice.rank)});
        }
        // Copies choice and config, because the click comes long after Init has returned and its
        // reference may be gone.
        Part<Engine::Button>(choice.button).Clicked.Add(this, [this, choice, config] {
            UI::YesNoPopupConfig question = QuestionAbout(choice, config);
            question.onYesAction = {this, [this, choice](UI::YesNoPopup& popup) {
                                        // The question closes first, then the event goes out, and
                                        // this popup closes last. A no closes the question and
                                        // leaves this popup open.
                                        popup.Close();
                                        choice.rank == Undefined ? Kick() : ChangeRank(choice.rank);
                                        Close();
                                    }};
            question.onNoAction = [](UI::YesNoPopup& popup) { popup.Close(); };
            UI::OpenYesNoPopup(question);
        });
    }
    FitWindowToGrid(Object(), "Choices", 1, 4);
}

ClanManagePlayerPopup& OpenClanManagePlayerPopup(const ClanManagePlayerConfig& config) {
    return UI::OpenPopup<ClanManagePlayerPopup>(config);
}

}  // namespace Qarn
