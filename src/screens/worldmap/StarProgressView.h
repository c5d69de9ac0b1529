#pragma once

#include <limits>

#include "engine/scene/Component.h"
#include "engine/tween/Tween.h"

namespace Qarn {

class ChestsSaveData;
struct ChestGenerator;

// The board with the stars that earn the next star chest. Those that the player has just won fly into it. A tap leads
// to the chest. New players don't have it yet.
class StarProgressView final : public Engine::Component {
public:
    void Show();

    void OnCreate() override;
    void OnUpdate(float dt) override;
    void OnDisable() override { flight_.Kill(); }

private:
    static ChestsSaveData& Chests();
    static const ChestGenerator& Generator();
    void UpdateProgressBar();
    // Lets the next star fly, until all have arrived.
    void BuildStarChest();
    static void PutStarIntoChest();
    void AddStar();

    Engine::Tween flight_;
    float untilUpdate_ = std::numeric_limits<float>::infinity();  // before Show
};

}  // namespace Qarn
