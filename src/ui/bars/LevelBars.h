// Components that show a level, and how far it is to the next one.
#pragma once

#include "ui/bars/PlayerBar.h"

namespace Qarn {

// Fills up once for each level that the player has reached.
class LevelBar : public PlayerBar {
public:
    void Fields(Engine::FieldReader& f) override;

protected:
    struct Progress {
        std::int32_t level, points, threshold;  // the points since the level began, and those for the next one
    };
    virtual Progress Current() const = 0;
    virtual void ShowLevel(Engine::Label& label, std::int32_t level) const = 0;

private:
    void Redraw(bool animate) override;
    void SetLevel(std::int32_t level);

    Engine::Ref<Engine::Label> levelText_;
    std::int32_t shownLevel_ = 0;
};

class ExperienceBar final : public LevelBar {
public:
    // Shows in the lobby what the avatar's level is good for.
    void HandleTap() override;

    void OnCreate() override;

private:
    Progress Current() const override;
    void ShowLevel(Engine::Label& label, std::int32_t level) const override;
};

class VipBar final : public LevelBar {
public:
    // Leads to the VIP programme from the lobby. Elsewhere it says how far the next level is.
    void HandleTap() override;

    void OnCreate() override;

private:
    Progress Current() const override;
    void ShowLevel(Engine::Label& label, std::int32_t level) const override;
};

}  // namespace Qarn
