#pragma once

#include <cstddef>
#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "battle/states/BattleStateManager.h"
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
    // From now on all decks have this card, which is named as its file: "cannon".
    static void SetCard(std::string name);
    // Opens the battle. Meanwhile a loading picture covers the screen.
    static void Start(std::size_t level);

    void Again();
    void Next();
    void Back();

    void Fields(Engine::FieldReader& f) override;

private:
    static Engine::Promise<> Open(std::size_t level);
    void Play(std::size_t level, Qarn::BattleGameStateData data);
    void ShowResult();

    Engine::Ref<Engine::SceneObject> result_;
    Engine::Ref<Engine::Image> resultRibbon_;
    Engine::Ref<Engine::Label> resultTitle_;
    std::vector<Engine::Ref<Engine::SceneObject>> stars_;
    std::size_t level_ = 0;
    std::unique_ptr<Qarn::BattleStateManager> states_;
    Brimwick::Events::Slot evtSlot_;
};

}  // namespace Gallery
