#pragma once

#include <optional>
#include <vector>

#include "engine/scene/Component.h"
#include "engine/ui/layout/Sides.h"

namespace Engine {

// How large something would like to be along an axis: 0 is its width, 1 its height.
struct Extent {
    float min = 0;
    float preferred = 0;
    float stretch = 0;  // its share of the room that is left over
};

// What knows how large it would like to be: texts, and layouts themselves. Widths are settled first, so that whoever is
// asked for its height can go by the width that it has.
class Measured {
public:
    virtual Extent Measure(int axis) = 0;

protected:
    ~Measured() = default;
};

// Base of what arranges the children of its object. It does so once a frame, before drawing, if something has changed.
// A child keeps the size that it has of its own. One that only stretches with its parent gets that of its content,
// unless the layout has a better use for it. LayoutElement says more.
class Layout : public Component, public Measured {
public:
    static constexpr bool NeedsRect = true;

    // Arranges an object and all that is below it, active or not. Sizes can be read on the next line.
    static void Now(SceneObject& object);
    // For what something is measured by, such as a text that has changed: layouts above it have to look again.
    static void Changed(SceneObject& object);
    // Arranges the object again whenever it has got another size, however that came about.
    static void WatchSize(SceneObject& object);
    static void EndWatchSize(SceneObject& object);

    const Edges& Padding() const { return padding_; }
    void SetPadding(const Edges& padding);
    // Where the children stand if there is more room than they need.
    const Alignment& GetAlignment() const { return alignment_; }
    void SetAlignment(const Alignment& alignment);

    Extent Measure(int axis) final;
    void OnEnable() override { WatchSize(Object()); }
    void OnDisable() override { EndWatchSize(Object()); }
    void Fields(FieldReader& f) override;

    struct Queue;

protected:
    virtual Extent MeasureItems(int axis) const = 0;
    // Gives the children their places and sizes along one axis.
    virtual void Arrange(int axis) = 0;

    std::vector<SceneObject*> Items() const;
    static Extent ExtentOf(SceneObject& item, int axis);
    // Whether it has no size but that of its parent.
    static bool Stretches(SceneObject& item, int axis);
    // How much room there is between the paddings.
    float AvailableSize(int axis) const;
    // The part of the free room that comes before the children, seen from the left or from the top.
    float ShareBefore(int axis) const { return axis == 0 ? alignment_.side.x : 1 - alignment_.side.y; }
    // The start counts from the left, or from the top, inside the padding.
    void Put(SceneObject& item, int axis, float start, float size) const;

private:
    static SceneObject* MarkDirtyUpwards(SceneObject& object);
    static void ArrangeTree(SceneObject& object);
    static void ArrangeTree(SceneObject& object, int axis, bool isItem);
    void MarkDirty();

    Edges padding_;
    Alignment alignment_;
    // Something in it has changed. Other layouts are skipped unless their size has changed, so that one label in a
    // large window costs little.
    bool dirty_ = true;
    std::optional<Extent> measured_[2];  // results of MeasureItems for each axis, until it is dirty
};

}  // namespace Engine
