#pragma once

#include <cstdint>
#include <string>

#include "ui/messages/TextMessagePopup.h"

namespace Qarn {

class PlayerSaveData;

// Lets the player choose between the game that they play and another one that they have.
class LoginOverwritePopup final : public CustomClosablePopup {
public:
    using Choice = Engine::Delegate<void()>;

    // Called when the player has decided, and with the popup's close buttons.
    Choice OnUseLocal, OnUseCloud, OnCancel;

    void Init(PlayerSaveData& cloudSave);
    // Both games stay. The texts say so, and nobody asks whether the player is sure.
    void SetTextsForKeptGame();

    void OnCreate() override;
    void HandleEscKey() override { Cancel(); }

protected:
    void HandleBackgroundCloseButton() override { Cancel(); }
    void HandleWindowCloseButton() override { Cancel(); }

private:
    void Show(const std::string& side, PlayerSaveData& save);
    void Choose(const Choice& choice, const char* warning);
    void Cancel();

    bool isAnythingLost_ = true;
};

// What all cards of the player are worth together.
std::int64_t GetCardScoreForPlayerSave(PlayerSaveData& save);

LoginOverwritePopup& OpenOverwritePopup(PlayerSaveData& cloudSave);

}  // namespace Qarn
