#pragma once

#include "framework/SceneSingleton.h"

namespace Qarn::UI {

class PopupManager final : public Brimwick::SceneSingleton<PopupManager> {
public:
    // Where popups go. The menu that is shown takes the place of the usual holder while it lives.
    void SetPopupsHolder(Engine::SceneObject& popupsHolder) { popupsHolder_ = &popupsHolder; }
    void ResetPopupsHolder() { popupsHolder_ = nullptr; }
    Engine::SceneObject& GetPopupsHolder() const { return popupsHolder_ ? *popupsHolder_ : *persistentPopupsHolder_; }

    void Fields(Engine::FieldReader& f) override;

private:
    Engine::Ref<Engine::SceneObject> persistentPopupsHolder_;
    Engine::Ref<Engine::SceneObject> popupsHolder_;
};

}  // namespace Qarn::UI
