#pragma once

#include <cstdint>
#include <vector>

#include "engine/templates/Template.h"
#include "ui/popups/CustomClosablePopup.h"

namespace Qarn {

struct LevelPerk;

// A level in the list, with all that opens then.
class LevelUpPerksItemView final : public Engine::Component {
public:
    void Init(std::int32_t level, const std::vector<LevelPerk>& perks, bool isReached);

    void Fields(Engine::FieldReader& f) override;

private:
    Engine::Template perkPrefab_;
};

// Shows how far the avatar is, and what each level is good for. The next levels stand out.
class LevelUpPerksPopup final : public CustomClosablePopup {
public:
    void Open() override;
    void Fields(Engine::FieldReader& f) override;

private:
    void ShowAvatar(std::int32_t level);
    void ShowMonthlyXp();
    void ListLevels(std::int32_t avatarLevel);

    Engine::TemplateOf<LevelUpPerksItemView> reachedPrefab_, nextPrefab_, laterPrefab_;
};

}  // namespace Qarn
