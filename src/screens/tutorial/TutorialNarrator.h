#pragma once

#include <cstddef>
#include <optional>
#include <vector>

#include "engine/base/Event.h"
#include "engine/scene/Component.h"
#include "engine/tween/Tween.h"
#include "screens/tutorial/TutorialPointUtils.h"
#include "ui/prompts/PromptManager.h"

namespace Qarn {

class TutorialManager;
class TutorialSmallMessage;
namespace GameConfigs {
struct LibNarratorDialogue;
}

// Component of a figure that tells something, line by line. The player taps anywhere to go on, and is told so after a
// while.
class TutorialNarrator final : public Engine::Component {
public:
    // The narrator has left after the last line.
    Engine::Event<> OnTutorialDialogueFinished;

    // The lines have to exist as long as the narrator.
    void Configure(const std::vector<GameConfigs::LibNarratorDialogue>& dialogues, TutorialManager& tutorial);

    void OnCreate() override;
    void OnUpdate(float dt) override;

private:
    void NextDialogue();
    void Leave();
    void ShowLine(const GameConfigs::LibNarratorDialogue& dialogue);

    std::optional<PromptManager::Hold> holdPrompts_;  // a reward would cover him, and he would say the same again
    const std::vector<GameConfigs::LibNarratorDialogue>* dialogues_ = nullptr;
    TutorialManager* tutorial_ = nullptr;
    std::size_t nextDialogueIndex_ = 0;
    TutorialTarget arrowPoint_;
    Engine::Tween canContinue_, reminder_;
};

}  // namespace Qarn
