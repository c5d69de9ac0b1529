/*
 * Evaluates animation curves at a given time, as steps or with interpolation. Both look up the
 * first key after the time and work from the key before it, which decides between an ease and a
 * smooth cubic curve. The list needs at least one key.
 */
#include "art/figures/Curve.h"

#include <algorithm>

namespace Art {

namespace {

// Returns the slope of the curve at a key. It is 0 where the curve changes its direction, so that it never overshoots.
double Slope(const std::vector<Key>& keys, std::size_t index) {
    if (index == 0 || index + 1 == keys.size()) return 0;
    const auto slope = [](const Key& from, const Key& to) {
        return to.time > from.time ? (to.value - from.value) / (to.time - from.time) : 0;
    };
    const double before = slope(keys[index - 1], keys[index]), after = slope(keys[index], keys[index + 1]);
    // The harmonic mean stays near the flatter side: slopes of 1 and 3 give 1.5. If one side is
    // flat, the result is 0.
    return before * after > 0 ? 2 * before * after / (before + after) : 0;
}

auto NextAfter(const std::vector<Key>& keys, double time) {
    // A key up to Epsilon later than the time counts as reached, so rounding errors don't delay a
    // step.
    return std::upper_bound(keys.begin(), keys.end(), time + Epsilon,
                            [](double t, const Key& key) { return t < key.time; });
}

}  // namespace

double StepAt(const std::vector<Key>& keys, double time) {
    const auto next = NextAfter(keys, time);
    return next == keys.begin() ? keys.front().value : (next - 1)->value;
}

double ValueAt(const std::vector<Key>& keys, double time) {
    const auto next = NextAfter(keys, time);
    if (next == keys.begin()) return keys.front().value;
    if (next == keys.end()) return keys.back().value;
    const Key& from = *(next - 1);
    const double duration = next->time - from.time, share = (time - from.time) / duration;
    const double change = next->value - from.value;
    if (from.ease) return from.value + change * Engine::Eased(*from.ease, static_cast<float>(share));

    const std::size_t index = next - keys.begin();
    const double out = Slope(keys, index - 1) * duration, in = Slope(keys, index) * duration;
    // A cubic Hermite curve: it has the slopes of both keys at its ends, and gives the whole
    // change at share 1.
    return from.value + share * (out + share * (3 * change - 2 * out - in + share * (out + in - 2 * change)));
}

std::vector<Key> Repeated(const std::vector<Key>& keys, double length) {
    std::vector<Key> repeated;
    // This order keeps the list sorted if the keys lie between 0 and the length. With a length of
    // 2, a key at 0.5 also appears at -1.5 and 2.5.
    for (const int round : {-1, 0, 1}) {
        for (Key key : keys) {
            key.time += round * length;
            repeated.push_back(key);
        }
    }
    return repeated;
}

}  // namespace Art
