#pragma once

#include <optional>
#include <vector>

#include "engine/scene/Component.h"
#include "engine/ui/layout/Sides.h"

namespace Engine {

// The size that an object wants along an axis. Axis 0 is the width, axis 1 the height.
struct SizeHint {
    float min = 0;
    float preferred = 0;
    float stretch = 0;  // its share of the remaining space, relative to other objects
};

// Interface for components that know their size, such as texts and layouts. Widths are set before heights are measured,
// so a height may depend on the width.
class Measurable {
public:
    virtual SizeHint Measure(int axis) = 0;

protected:
    ~Measurable() = default;
};

// Base class of components that arrange the children of their object. It does so before drawing, in frames where
// something has changed. A child keeps its own size. One that stretches with its parent gets the size of its content,
// unless the layout decides otherwise. See also LayoutElement.
class Layout : public Component, public Measurable {
public:
    static constexpr bool NeedsRect = true;

    // Arranges an object and all its children now, even inactive ones, instead of before drawing.
    static void ArrangeNow(SceneObject& object);
    // To be called when the size that an object wants may have changed. Layouts on its parents are updated before
    // drawing.
    static void Invalidate(SceneObject& object);
    // Arranges the object again whenever its size changes.
    static void WatchSize(SceneObject& object);
    static void EndWatchSize(SceneObject& object);

    const Edges& Padding() const { return padding_; }
    // Alignment of the children if there is space left.
    void SetAlignment(const Alignment& alignment);

    SizeHint Measure(int axis) final;
    void OnEnable() override { WatchSize(Object()); }
    void OnDisable() override { EndWatchSize(Object()); }
    void Fields(FieldReader& f) override;

    struct Queue;

protected:
    virtual SizeHint MeasureItems(int axis) const = 0;
    // Sets position and size of the children along one axis.
    virtual void Arrange(int axis) = 0;

    std::vector<SceneObject*> Items() const;
    static SizeHint SizeHintOf(SceneObject& item, int axis);
    // Whether its size depends only on its parent.
    static bool Stretches(SceneObject& item, int axis);
    // Size of the object without the padding.
    float AvailableSize(int axis) const;
    // The part of the remaining space that comes before the children, from 0 to 1. Starts at the left or top.
    float StartAlignment(int axis) const { return axis == 0 ? alignment_.side.x : 1 - alignment_.side.y; }
    // `start` is measured from the left or top, inside the padding.
    void Put(SceneObject& item, int axis, float start, float size) const;

private:
    static SceneObject* MarkDirtyUpwards(SceneObject& object);
    static void ArrangeTree(SceneObject& object);
    static void ArrangeTree(SceneObject& object, int axis, bool isItem);
    void MarkDirty();

    Edges padding_;
    Alignment alignment_;
    // Layouts that aren't dirty are skipped unless their size has changed, so that a change of one label in a large
    // window is fast.
    bool dirty_ = true;
    std::optional<SizeHint> measured_[2];  // cached results of MeasureItems for each axis
};

}  // namespace Engine
