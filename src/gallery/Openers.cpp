#include "gallery/Openers.h"

#include "engine/files/Assets.h"
#include "engine/scene/Scene.h"
#include "engine/sound/Audio.h"
#include "engine/templates/FieldReader.h"
#include "engine/text/Label.h"
#include "ui/PopupManager.h"
#include "ui/messages/TextMessagePopup.h"
#include "ui/tooltips/TooltipManager.h"

namespace Gallery {

using namespace Engine;
using Qarn::UI::PopupManager;

ENGINE_COMPONENT(PopupList);
ENGINE_COMPONENT(SecondTap);
ENGINE_COMPONENT(SceneOpener);

void PopupList::OnCreate() {
    const std::string folder = PopupManager::POPUP_PREFABS_RESOURCES_PATH;
    for (const std::string& path : Assets::Keys(Template::Files)) {
        if (!path.starts_with(folder)) continue;
        const std::string name = path.substr(folder.size());
        Button& button = Instantiate(button_, &Object());
        button.Object().SetName(name);
        button.Object().GetInChildren<Label>()->SetText(name.substr(0, name.rfind("Popup")));
        button.Clicked.Add(this, [name] {
            Qarn::CustomClosablePopup& popup = PopupManager::Instance()->CreatePopup(name);
            if (auto* message = popup.Object().Get<Qarn::UI::TextMessagePopup>()) {
                message->SetDetails(Qarn::UI::TextMessageConfig{{"APP_UI_EXIT_TITLE"}, {"APP_UI_EXIT_TEXT"}});
            }
            popup.SetCloseButtons({});  // here also those can be closed that wait for the server or end the game
            popup.Open();
        });
    }
}

void PopupList::Fields(FieldReader& f) { f("button", button_); }

void SecondTap::OnCreate() {
    auto& button = Object().Require<Button>();
    button.Clicked.Add(this, [&button] {
        if (Qarn::UI::TooltipManager::Instance()->ConfirmToolTip(button)) Audio::Play("sounds/coins");
    });
}

void SceneOpener::Open() { Scenes::Load(scene_); }

void SceneOpener::Fields(FieldReader& f) {
    f("scene", scene_);
    f.Operation("Open", &SceneOpener::Open);
}

}  // namespace Gallery
