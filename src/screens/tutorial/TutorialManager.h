#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/base/OrderedMap.h"
#include "engine/templates/Template.h"
#include "framework/SceneSingleton.h"
#include "framework/events/Slot.h"
#include "screens/tutorial/BeginnerHelp.h"
#include "screens/tutorial/TutorialPointUtils.h"
#include "tutorial/TutorialSectionId.h"
#include "tutorial/TutorialTypes.h"

namespace Qarn {

class TutorialGauntletDrag;
class TutorialGauntletTap;
class TutorialNarrator;
class TutorialSection;
class TutorialSmallMessage;
class UITouchBlocker;
namespace GameConfigs {
class LibTutorialData;
struct LibNarratorDialogue;
}  // namespace GameConfigs

// Guides new players by a script: GameConfigTutorial. At most one of its sections runs at a time. What a section shows
// and locks is gone when it ends, in whatever way.
class TutorialManager final : public Brimwick::SceneSingleton<TutorialManager> {
public:
    // To be called when a player's save has been loaded. The data has to exist as long as the sections.
    void Initialize(const GameConfigs::LibTutorialData& data);
    void Cleanup();

    // --- For sections
    bool IsActive(TutorialSectionId id) const { return activeSectionId_ == id; }
    // Returns false if another section is active.
    bool TryActivateSection(TutorialSectionId id);
    void HandleSectionComplete(TutorialSectionId id);
    void HandleSectionAbort();
    void AbortActiveSection();

    // --- Locks. The second function frees again what the first has locked. A lock of the same kind replaces the old
    // one.
    void Lock(GameConfigs::TutorialActionType kind, std::function<void()> release);
    void Release(GameConfigs::TutorialActionType kind);

    // --- What the player sees. Hands follow what they point to.
    void ShowNarrator(const std::vector<GameConfigs::LibNarratorDialogue>& dialogues);
    void ShowMessage(const std::string& textKey, const Engine::Vec2& offset);
    void GauntletTap(TutorialTarget point, float rotation);
    void GauntletDrag(TutorialTarget start, TutorialTarget end);
    void GauntletPinch(TutorialTarget start1, TutorialTarget end1, float rotation1, TutorialTarget start2,
                       TutorialTarget end2, float rotation2);
    // Hands that the caller destroys.
    Engine::SceneObject& CreateTapHand(TutorialTarget point, float rotation);
    Engine::SceneObject& CreateDragHand(TutorialTarget start, TutorialTarget end, float rotation);
    // Only this object can be touched.
    void BlockUITouch(const Engine::SceneObject& touchableArea);
    void UnblockUITouch();
    void RemoveNarrator();
    void RemoveMessage();
    void RemoveGauntlets();
    // All but the blocker of touches.
    void RemoveAll();
    // Hides what is shown now, and shows it again. What comes meanwhile is visible.
    void Pause() { SetHintsActive(false); }
    void Unpause() { SetHintsActive(true); }

    void OnUpdate(float dt) override;
    void Fields(Engine::FieldReader& f) override;

private:
    void OnRegister() override;
    void OnUnregister() override;

    void SetActiveSection(std::optional<TutorialSectionId> id);
    void End(std::unique_ptr<TutorialSection> section);
    void ReleaseAll();
    // Whether the player sees a hint of a section now.
    bool IsTalking() const;
    bool IsPointing() const;
    void UpdateHints(float dt);
    void SetHintsActive(bool active);

    Engine::TemplateOf<TutorialGauntletTap> tapPrefab_;
    Engine::TemplateOf<TutorialGauntletDrag> dragPrefab_;
    Engine::TemplateOf<TutorialSmallMessage> smallMessagePrefab_;
    Engine::TemplateOf<TutorialNarrator> narratorPrefab_;
    Engine::TemplateOf<UITouchBlocker> uiTouchBlockerPrefab_;
    std::vector<Engine::Ref<Engine::SceneObject>> activeGauntlets_;
    Engine::Ref<TutorialSmallMessage> activeMessage_;
    float messageSeconds_ = 0;  // since it came
    Engine::Ref<TutorialNarrator> activeNarrator_;
    Engine::Ref<UITouchBlocker> activeBlocker_;

    Engine::OrderedMap<TutorialSectionId, std::unique_ptr<TutorialSection>> sections_;  // not completed yet
    std::vector<std::unique_ptr<TutorialSection>> endedSections_;                       // until the next frame
    std::optional<TutorialSectionId> activeSectionId_;
    Engine::OrderedMap<GameConfigs::TutorialActionType, std::function<void()>> locks_;
    Brimwick::Events::Slot evtSlot_;
    bool isBattleCovered_ = false;
    BeginnerHelp beginnerHelp_{*this};
};

}  // namespace Qarn
