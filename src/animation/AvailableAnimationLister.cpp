/*
 * Fills a dropdown with the names of a figure's animations and plays the chosen one. Init must get
 * at least one figure, whose list is used for both.
 */
#include "animation/AvailableAnimationLister.h"

#include "engine/templates/FieldReader.h"
#include "engine/ui/controls/Dropdown.h"

namespace Qarn {

ENGINE_COMPONENT(AvailableAnimationLister);

void AvailableAnimationLister::OnCreate() {
    dropdown_->Changed.Add(this, &AvailableAnimationLister::DropdownValueChanged);
}

void AvailableAnimationLister::Init(Engine::FigureRenderer* world, Engine::FigureGraphic* ui) {
    Object().SetActive(true);
    world_ = world;
    ui_ = ui;
    animationsAvailable_.clear();
    const Engine::Figure* figure = world ? static_cast<Engine::Figure*>(world) : ui;
    // Keeps the order of the options, because the dropdown's index is used to look up the name.
    for (const auto& animation : figure->Data()->Entity().animations) animationsAvailable_.push_back(animation.name);
    dropdown_->SetOptions(animationsAvailable_);
    // Plays the chosen animation at once, without waiting for a first choice.
    DropdownValueChanged();
}

void AvailableAnimationLister::DropdownValueChanged() {
    // The figure needs at least one animation, since at throws for an empty list.
    const std::string& animation = animationsAvailable_.at(dropdown_->Chosen());
    if (world_) world_->Play(animation);
    if (ui_) ui_->Play(animation);
}

void AvailableAnimationLister::Fields(Engine::FieldReader& f) { f("dropdown", dropdown_); }

}  // namespace Qarn
