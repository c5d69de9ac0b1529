/*
 * Offers three ways to open things from a page: a list of popups, a button that wants a confirming
 * tap, and a jump to another scene. PopupList makes a button per entry of Popups. A tap goes
 * through OpenPopup, which creates the popup by name, gives it sample contents according to the
 * component it finds, and opens it last.
 */
#include "gallery/Openers.h"

#include <string>
#include <string_view>

#include "battle/hud/bestiary/QuickBestiaryPopup.h"
#include "battle/hud/hints/HintPanelPopup.h"
#include "cards/Card.h"
#include "cards/library/FuseEvolveCardLibrary.h"
#include "combat/units/UnitType.h"
#include "engine/scene/Scene.h"
#include "engine/sound/Audio.h"
#include "engine/templates/FieldReader.h"
#include "engine/text/Label.h"
#include "levels/hints/HintManager.h"
#include "shell/Game.h"
#include "shell/GameManager.h"
#include "ui/PopupManager.h"
#include "ui/cards/details/CardDetailPopup.h"
#include "ui/messages/NetworkErrorPopup.h"
#include "ui/messages/YesNoPopup.h"
#include "ui/tooltips/TooltipManager.h"

namespace Gallery {

using namespace Engine;
using namespace Qarn::UI;

ENGINE_COMPONENT(PopupList);
ENGINE_COMPONENT(SecondTap);
ENGINE_COMPONENT(SceneOpener);

namespace {

// Returns "Text Message" for "TextMessage".
std::string SplitWords(std::string_view name) {
    std::string words;
    for (const char letter : name) {
        // A space goes before each capital except at the start, so a run of capitals would be
        // split into single letters.
        if (letter >= 'A' && letter <= 'Z' && !words.empty()) words += ' ';
        words += letter;
    }
    return words;
}

void OpenPopup(const std::string& name) {
    Qarn::CustomClosablePopup& popup = PopupManager::Instance()->CreatePopup(name);
    YesNoPopupConfig config{{{"APP_UI_EXIT_TITLE"}, {"APP_UI_EXIT_TEXT"}}};
    // The name is copied into the action, which can run after this call has returned. Each "yes"
    // calls OpenPopup again, so several popups can be stacked.
    config.onYesAction = [name](YesNoPopup&) { OpenPopup(name); };  // another one in front of it
    config.onNoAction = [](YesNoPopup& question) { question.Close(); };
    // The first component type that is found decides what the popup gets. Popups with none of
    // these types are opened without sample data.
    if (auto* question = popup.Object().Get<YesNoPopup>()) {
        config.item = Qarn::RewardItem{Qarn::RewardItemType::GEMS, 25, {}};
        question->SetYesNoPopupDetails(config);
    } else if (auto* message = popup.Object().Get<TextMessagePopup>()) {
        message->SetDetails(config);
    } else if (auto* error = popup.Object().Get<Qarn::NetworkErrorPopup>()) {
        error->ClickedButton.Add(error, &Qarn::NetworkErrorPopup::OkCanContinue);
    } else if (auto* hint = popup.Object().Get<Qarn::HintPanelPopup>()) {
        // The hint, the enemy and the card below are looked up by fixed ids and dereferenced at
        // once, so those entries have to exist in the game's data.
        hint->Init(*Qarn::GameManager::Instance()->HintManager()->GetHintById("stars"));
    } else if (auto* enemy = popup.Object().Get<Qarn::QuickBestiaryPopup>()) {
        enemy->Init(*Qarn::UnitType::GetBestiaryUnitType("mino/captain"), 1);
    } else if (auto* details = popup.Object().Get<Qarn::CardDetailPopup>()) {
        const Qarn::FuseEvolveCardLibrary& cards = Qarn::CardLibrary();
        const Qarn::FuseEvolveCardIdent archer{Qarn::CardBaseId::TOWER_ARCHER, Qarn::CardRarity::COMMON};
        details->Init(Qarn::Card(*cards.GetCardDescriptor(archer)), {});
    }
    popup.SetCloseButtons({});  // here also those can be closed that wait for the server or end the game
    popup.Open();
}

}  // namespace

// Those that show something without a player. The scene "Rewards" opens most of the others.
static constexpr std::string_view Popups[] = {"BlockingTextMessagePopup",
                                              "CardDetailPopup",
                                              "CheatInputPopup",
                                              "CheatMenuPopup",
                                              "ClanQuestsInfoPopup",
                                              "ExpiredSessionPopup",
                                              "FaqPopup",
                                              "HintPanelPopup",
                                              "LocalNotificationSettingsPopup",
                                              "NetworkErrorPopup",
                                              "QuickBestiaryPopup",
                                              "ServerMaintenancePopup",
                                              "TextMessagePopup",
                                              "TrialVideoPopup",
                                              "UpgradeClientPopup",
                                              "YesNoPopup"};

void PopupList::OnCreate() {
    for (const std::string_view popup : Popups) {
        const std::string name(popup);
        Button& button = Instantiate(button_, &Object());
        button.Object().SetName(name);
        // Cuts off the ending: "QuickBestiaryPopup" has "Popup" at position 13, which leaves
        // "QuickBestiary" and the label "Quick Bestiary". The full name remains for the object and
        // for OpenPopup.
        button.Object().GetInChildren<Label>()->SetText(SplitWords(name.substr(0, name.rfind("Popup"))));
        // Captures a copy, as the loop's own string is gone by the time of a tap.
        button.Clicked.Add(this, [name] { OpenPopup(name); });
    }
}

void PopupList::Fields(FieldReader& f) { f("button", button_); }

void SecondTap::OnCreate() {
    auto& button = Object().Require<Button>();
    button.Clicked.Add(this, [&button] {
        // The sound is played only for a tap that the tooltip manager reports as confirmed.
        if (TooltipManager::Instance()->ConfirmToolTip(button)) Audio::Play("sounds/coins");
    });
}

void SceneOpener::Open() { Scenes::Load(scene_); }

void SceneOpener::Fields(FieldReader& f) {
    f("scene", scene_);
    f.Operation("Open", &SceneOpener::Open);
}

}  // namespace Gallery
