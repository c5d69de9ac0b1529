#pragma once

#include <cstdint>
#include <vector>

#include "engine/tween/Tween.h"
#include "ui/popups/CustomClosablePopup.h"

namespace Engine {
class CanvasGroup;
}

namespace Qarn {

// Celebrates a new level of the avatar: he and his friends cheer, while what he has gained and what has opened appear
// one after the other. A tap ends the waiting.
class AvatarLevelUpPopup final : public CustomClosablePopup {
public:
    void Init(std::int32_t avatarLevel);

    void OnCreate() override;

protected:
    void HandlePopupOpened() override;
    void HandleBackgroundCloseButton() override { FinishShowing(); }

private:
    void ShowFigures();
    void AddUnlockedItems(std::int32_t avatarLevel);
    void FinishShowing();

    std::vector<Engine::CanvasGroup*> items_;  // in the order in which they appear
    Engine::Tween appearing_;
    bool isFinishing_ = false;
};

AvatarLevelUpPopup& OpenAvatarLevelUpPopup(std::int32_t avatarLevel);

}  // namespace Qarn
