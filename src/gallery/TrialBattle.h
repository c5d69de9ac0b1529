#pragma once

#include <cstddef>
#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "battle/states/BattleStateManager.h"
#include "cards/Card.h"
#include "engine/scene/Component.h"
#include "framework/events/Slot.h"

namespace Engine {
class Image;
class Label;
}  // namespace Engine

namespace Gallery {

// Component that lets the player try out a level with a ready deck, and offers what to do after it.
class TrialBattle final : public Engine::Component {
public:
    struct Level {
        std::string path;  // "level/first_steps"
        std::string titleKey;
        std::int32_t difficultyRating;
    };
    // The easiest first.
    static const std::vector<Level>& Levels();
    // Opens the battle.
    static void Start(std::size_t level);

    void Again();
    void Next() { Start((level_ + 1) % Levels().size()); }
    void Back();

    void Fields(Engine::FieldReader& f) override;

private:
    void Play(std::size_t level);
    // Adds all cards of the game, and improves them until they fit the level.
    void FillDeck(std::int32_t difficultyRating);
    void ShowResult();

    Engine::Ref<Engine::SceneObject> result_;
    Engine::Ref<Engine::Image> resultRibbon_;
    Engine::Ref<Engine::Label> resultTitle_;
    std::vector<Engine::Ref<Engine::SceneObject>> stars_;
    std::size_t level_ = 0;
    std::vector<std::unique_ptr<Qarn::Card>> deck_;
    std::unique_ptr<Qarn::BattleStateManager> states_;
    Brimwick::Events::Slot evtSlot_;
};

}  // namespace Gallery
