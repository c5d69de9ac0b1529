#pragma once

#include <cstdint>
#include <memory>
#include <span>
#include <vector>

#include "battle/hub/IPausable.h"
#include "battle/slugs/SlugModel.h"

namespace Qarn {

// The projectiles of a battle, and what happens where they land.
class SlugsController final : public IPausable {
public:
    explicit SlugsController(FightController& fight) : fight_(fight) {}

    void Init();
    void AddSlugModel(std::unique_ptr<SlugModel> slug) { slugs_.push_back(std::move(slug)); }
    // Creates the view of a projectile.
    SlugView& SpawnSlugView(const SlugType& type);
    std::size_t Count() const { return slugs_.size(); }

    void UpdateTick(float dt);
    void Pause() override;
    void Unpause() override;
    void ResetBattle();

private:
    FightController& fight_;
    std::vector<std::unique_ptr<SlugModel>> slugs_;
};

}  // namespace Qarn
