#include "gallery/Openers.h"

#include "engine/files/Assets.h"
#include "engine/scene/Scene.h"
#include "engine/templates/FieldReader.h"
#include "engine/text/Label.h"
#include "ui/PopupManager.h"

namespace Gallery {

using namespace Engine;
using Qarn::UI::PopupManager;

ENGINE_COMPONENT(PopupList);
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
            popup.SetCloseButtons({});  // here also those can be closed that wait for the server or end the game
            popup.Open();
        });
    }
}

void PopupList::Fields(FieldReader& f) { f("button", button_); }

void SceneOpener::Open() { Scenes::Load(scene_); }

void SceneOpener::Fields(FieldReader& f) {
    f("scene", scene_);
    f.Operation("Open", &SceneOpener::Open);
}

}  // namespace Gallery
