/*
 * Shows the figures of the projects in two asset folders in a grid, with one of them large in a
 * frame. OnCreate builds the grid before the first portrait, since ShowPortrait takes the data
 * path from the chosen grid figure. The toggles differ in reach: turning mirrors the grid and the
 * portrait, fading touches the grid alone, and dressing changes just the chosen figure and its
 * portrait.
 */
#include "gallery/Parade.h"

#include <fmt/format.h>

#include <algorithm>

#include "animation/AvailableAnimationLister.h"
#include "engine/base/Names.h"
#include "engine/files/Assets.h"
#include "engine/scene/SceneObject.h"
#include "engine/templates/FieldReader.h"
#include "engine/ui/controls/Toggle.h"
#include "engine/ui/layout/RectTransform.h"
#include "shell/utils/TweenHelper.h"

namespace Gallery {

using namespace Engine;
using Qarn::Animatable;

ENGINE_COMPONENT(Parade);

namespace {

constexpr int Columns = 6;
constexpr Vec2 FirstPosition{-350, 120}, PositionStep{100, -108};
constexpr Vec2 PortraitSize{520, 430};

}  // namespace

void Parade::OnCreate() {
    for (const char* folder : {"unit", "towers"}) {
        for (const std::string& path : Assets::Paths(folder)) {
            if (path.ends_with(".scml")) AddFigures(path);
        }
    }
    turn_->Changed.Add(this, &Parade::Turn);
    faded_->Changed.Add(this, &Parade::Fade);
    dressed_->Changed.Add(this, &Parade::ApplySkins);
    ShowPortrait();
}

void Parade::AddFigures(const std::string& project) {
    const auto data = Assets::Require<ScmlProject>(ScmlProject::AssetOf(project));
    const std::string_view stem = FileStem(project);
    for (const ScmlEntity& entity : data->entities) {
        const int index = static_cast<int>(figures_.size());
        SceneObject& parent = SceneObject::Create(entity.name, &Object());
        // The integer division gives the row: index 8 lies in column 2 of row 1, at x = -350 + 200
        // = -150 and y = 120 - 108 = 12.
        parent.SetLocalPosition(Vec3(FirstPosition + PositionStep * Vec2(index % Columns, index / Columns), 0));
        auto animatable = std::make_unique<Animatable>();
        const std::string path = fmt::format("{}/{}_{}_SkeletonData", project, stem, entity.name);
        animatable->Init2D(parent, "", path);
        animatable->SetMaterial(Material::Create("night"));
        figures_.push_back({path, std::move(animatable)});
    }
}

void Parade::Next() {
    // Wraps round to the first figure after the last. There has to be at least one, for the
    // remainder as well as for the lookup in ShowPortrait.
    chosen_ = (chosen_ + 1) % figures_.size();
    ShowPortrait();
}

void Parade::ShowPortrait() {
    const ParadeFigure& figure = figures_.at(chosen_);
    portrait_.Clear();
    portrait_.InitUi(*frame_, "", "", figure.dataPath);
    // The portrait has just been set up anew, so it takes its direction from the toggle again.
    portrait_.SetFlipX(turn_->IsOn());
    FitPortrait();
    lister_->Init(figure.animatable->MaybeGetSpine2D(), &PortraitFigure());
}

// Centres the portrait's figure in its frame, and scales it to the size of the frame.
void Parade::FitPortrait() {
    // Resets the scale of the previous portrait first, as it would otherwise affect the measured
    // bounds.
    frame_->SetLocalScale(Vec3(1));
    const Rect bounds = PortraitFigure().Bounds();
    const Vec2 scales = PortraitSize / bounds.Size();
    // The smaller scale makes the whole figure fit: for bounds of 260 by 200 the two are 2 and
    // 2.15, and at 2 it becomes 520 by 400.
    const float scale = std::min(scales.x, scales.y);
    frame_->SetLocalScale(Vec3(scale));
    frame_->GetRectTransform().SetAnchoredPosition((Vec2(frame_->Position()) - bounds.Center()) * scale);
}

FigureGraphic& Parade::PortraitFigure() { return *portrait_.GetChildTransform()->Get<FigureGraphic>(); }

void Parade::Turn(bool on) {
    for (const ParadeFigure& figure : figures_) figure.animatable->SetFlipX(on);
    portrait_.SetFlipX(on);
    // Mirroring can move the centre of the bounds, so the portrait is fitted again.
    FitPortrait();
}

void Parade::Fade(bool on) {
    constexpr float Faded = 0.4f, Duration = 0.15f;
    for (const ParadeFigure& figure : figures_) {
        Qarn::TweenHelper::FadeTo(*figure.animatable, on ? Faded : 1, 0, Duration, on ? 1 : Faded);
    }
}

void Parade::ApplySkins(bool on) {
    // Only switching on has an effect: it applies all maps of the chosen entity, one after
    // another, to the grid figure and the portrait alike.
    if (!on) return;
    const auto& maps = figures_[chosen_].animatable->MaybeGetSpine2D()->Data()->Entity().characterMaps;
    for (const ScmlCharacterMap& map : maps) {
        figures_[chosen_].animatable->ApplyCharacterMap(map.name);
        portrait_.ApplyCharacterMap(map.name);
    }
}

void Parade::Fields(FieldReader& f) {
    f("frame", frame_)("lister", lister_)("turn", turn_)("faded", faded_)("dressed", dressed_);
    f.Operation("Next", &Parade::Next);
}

}  // namespace Gallery
