/*
 * Holds the table of properties that clips can animate. Each entry is made from one or more setter
 * functions, whose parameter types decide at compile time how keys are read and which component is
 * looked for. Reading stores the keys without their type; finding gives a target with the Apply
 * function of the matching setter, which casts the keys back. Apply then picks or interpolates the
 * value for a time and calls the setter.
 */
#include "engine/clips/ClipProperty.h"

#include <functional>
#include <stdexcept>
#include <type_traits>
#include <vector>

#include "engine/base/Lerp.h"
#include "engine/base/Numbers.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/scene/SceneObject.h"
#include "engine/templates/FieldReader.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/layout/RectTransform.h"

namespace Engine {

namespace {

// A 2D scale, written "2" for both directions or "2 1".
struct Scale2D : Vec2 {
    // Allows a Vec2 to be assigned to a scale directly, as the reading below does.
    Scale2D(const Vec2& by = Vec2(1)) : Vec2(by) {}
};
void ReadText(std::string_view text, Scale2D& scale) {
    if (text.find(' ') == text.npos) {
        // A single number counts for both directions: "2" gives 2 and 2.
        scale = Vec2(RequireNumber<float>(text));
    } else {
        // Engine:: is needed because this function hides those of the outer namespace, and the
        // cast selects the reading of a plain vector.
        Engine::ReadText(text, static_cast<Vec2&>(scale));
    }
}

// The 2D setters keep the object's z value, which clips don't animate.
void SetPosition2D(SceneObject& object, const Vec2& position) {
    object.SetLocalPosition(Vec3(position, object.LocalPosition().z));
}
void SetRotationDegrees(SceneObject& object, float degrees) { object.SetLocalRotation(RotationFromDegrees(degrees)); }
void SetScale2D(SceneObject& object, const Scale2D& scale) { object.SetLocalScale(Vec3(scale, object.LocalScale().z)); }

template <class T>
struct Key {
    void Fields(FieldReader& f) { f("value", value)("ease", ease); }

    float time = 0;
    T value{};
    Ease ease = Ease::OutQuad;  // from the previous key to this one
};

// Reads pairs of time and value. The ease given is that of the node, and a value written as an
// element can replace it for its own key.
template <class T>
ClipKeys ReadKeys(const FieldData& data, Ease ease) {
    std::vector<Key<T>> keys;
    for (const auto& [time, value] : data.Entries()) {
        Key<T>& key = keys.emplace_back();
        key.ease = ease;
        key.time = time.As<float>();
        // end()[-2] is the key before this one. Equal times are accepted and make the value jump:
        // Apply moves on to the later of the two keys.
        if (key.time < 0 || (keys.size() > 1 && key.time < keys.end()[-2].time)) {
            throw std::invalid_argument("the times must start at 0 or later and increase");
        }
        if (value.text) {
            key.value = value.As<T>();
        } else {
            SetFields(key, value.Element());
        }
    }
    if (keys.empty()) throw std::invalid_argument("it needs at least one value");
    // Taken before the vector is moved from in the next line.
    const float end = keys.back().time;
    return {std::make_shared<const std::vector<Key<T>>>(std::move(keys)), end};
}

// Types that can't be interpolated. They change when the time of the next key has come.
template <class T>
constexpr bool IsStepped = std::is_same_v<T, bool> || std::is_same_v<T, Sprite>;

// For values that are interpolated, time must lie between the two keys, so their times differ and
// the division is by more than zero. With keys at 1 and 3, time 2 gives 0.5, which the ease of the
// later key then shapes.
template <class T>
T Interpolate(const Key<T>& from, const Key<T>& to, float time) {
    if constexpr (IsStepped<T>) {
        return from.value;
    } else {
        return Lerp(from.value, to.value, Eased(to.ease, (time - from.time) / (to.time - from.time)));
    }
}

// The parameter types of a setter: the class, and the value.
template <class Class, class T>
std::pair<Class*, std::remove_cvref_t<T>> ParametersOf(void (Class::*)(T));
template <class Class, class T>
std::pair<Class*, std::remove_cvref_t<T>> ParametersOf(void (*)(Class&, T));

// Ties a setter to its class and value type at compile time, so that Find and Apply fit the plain
// function pointers of the table.
template <auto Set>
struct Setter {
    using Parameters = decltype(ParametersOf(Set));
    using Owner = std::remove_pointer_t<typename Parameters::first_type>;
    using Value = typename Parameters::second_type;

    static std::optional<ClipTarget> Find(SceneObject& object) {
        Owner* owner;
        // A scene object is its own owner; other classes are components, which the object may
        // lack.
        if constexpr (std::is_same_v<Owner, SceneObject>) {
            owner = &object;
        } else {
            owner = object.Get<Owner>();
        }
        return owner ? std::optional(ClipTarget{owner, WeakHandleOf(owner), Apply}) : std::nullopt;
    }

    static void Apply(ClipTarget& target, float time) {
        // The cast is right because the same table entry reads the keys with this value type,
        // which Sets checks for all its setters.
        const auto& keys = *static_cast<const std::vector<Key<Value>>*>(target.keys);
        int last = 0;
        const int end = static_cast<int>(keys.size()) - 1;
        while (last < end && keys[last + 1].time <= time) ++last;
        // False before the first key, which then gives its value early, and from the last key on,
        // whose value stays. With keys at 0 and 1, time 0.5 is interpolated and time 1.2 gives key
        // 1.
        const bool isBetweenKeys = !IsStepped<Value> && last < end && keys[last].time < time;
        // While the value rests at a key, the setter is called only once, so it isn't set again
        // every frame.
        if (!isBetweenKeys && target.currentKey == last) return;
        // -1 makes the next resting key count as new. This is written before the setter runs,
        // because a setter such as SetActive can start another state, for which the targets are
        // rebuilt.
        target.currentKey = isBetweenKeys ? -1 : last;
        std::invoke(Set, *static_cast<Owner*>(target.owner),
                    isBetweenKeys ? Interpolate(keys[last], keys[last + 1], time) : keys[last].value);
    }
};

template <auto First, auto... Others>
constexpr ClipProperty Sets(std::string_view name) {
    using Value = typename Setter<First>::Value;
    // The keys are read before it is known which setter fits the object, so all of them must take
    // the same type.
    static_assert((std::is_same_v<Value, typename Setter<Others>::Value> && ...));
    return {name, ReadKeys<Value>, [](SceneObject& object) {
                // The later setters are tried only while nothing is found: for "alpha", a canvas
                // group comes before a graphic, and that before a sprite renderer.
                auto found = Setter<First>::Find(object);
                ((found || (found = Setter<Others>::Find(object))), ...);
                return found;
            }};
}

// If several setters are given, the first one that fits the object is used.
constexpr ClipProperty Properties[] = {
    Sets<&SceneObject::SetActive>("active"),
    Sets<SetPosition2D>("position"),
    Sets<SetRotationDegrees>("rotation"),
    Sets<SetScale2D>("scale"),
    Sets<&RectTransform::SetAnchoredPosition>("anchoredPosition"),
    Sets<&RectTransform::SetSize>("size"),
    Sets<SetAlpha<CanvasGroup>, SetAlpha<Graphic>, SetAlpha<SpriteRenderer>>("alpha"),
    Sets<&Graphic::SetColor, &SpriteRenderer::SetColor>("color"),
    Sets<&Image::SetSprite, &SpriteRenderer::SetSprite>("sprite"),
};

}  // namespace

// The table is constant and lives as long as the program, so tracks can keep pointers to its
// entries.
std::span<const ClipProperty> ClipProperty::All() { return Properties; }

}  // namespace Engine
