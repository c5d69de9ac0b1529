#include "engine/animation/ScmlProject.h"

#include <fmt/format.h>

#include <algorithm>
#include <stdexcept>

#include "engine/animation/ScmlReader.h"
#include "engine/files/Assets.h"

namespace Engine {

namespace {

// A point of a Bézier curve with `count` control points, by De Casteljau's algorithm.
float PointOnCurve(std::array<float, 6> points, int count, float time) {
    for (int rest = count - 1; rest > 0; --rest) {
        for (int i = 0; i < rest; ++i) points[i] += (points[i + 1] - points[i]) * time;
    }
    return points[0];
}

// The value at a time on a cubic Bézier curve from (0, 0) to (1, 1). c has the two control points.
float ValueAtTime(const std::array<float, 4>& c, float time) {
    float low = 0, high = 1;
    for (int keys = 0; keys < 16; ++keys) {
        const float middle = (low + high) / 2;
        (PointOnCurve({0, c[0], c[2], 1}, 4, middle) < time ? low : high) = middle;
    }
    return PointOnCurve({0, c[1], c[3], 1}, 4, (low + high) / 2);
}

template <class T>
const T* FindNamed(const std::vector<T>& all, std::string_view name) {
    const auto found = std::ranges::find(all, name, &T::name);
    return found == all.end() ? nullptr : &*found;
}

}  // namespace

float ScmlCurve::At(float time) const {
    const auto& c = controls;
    switch (kind) {
        case Kind::instant:
            return 0;
        case Kind::linear:
            return time;
        case Kind::quadratic:
            return PointOnCurve({0, c[0], 1}, 3, time);
        case Kind::cubic:
            return PointOnCurve({0, c[0], c[1], 1}, 4, time);
        case Kind::quartic:
            return PointOnCurve({0, c[0], c[1], c[2], 1}, 5, time);
        case Kind::quintic:
            return PointOnCurve({0, c[0], c[1], c[2], c[3], 1}, 6, time);
        case Kind::bezier:
            return ValueAtTime(c, time);
    }
    return time;
}

const std::vector<std::string>* ScmlAnimation::TagsAt(float time) const {
    const std::vector<std::string>* latest = nullptr;
    for (const auto& [from, names] : tags) {
        if (from <= time) latest = &names;
    }
    return latest;
}

const ScmlAnimation* ScmlEntity::FindAnimation(std::string_view name) const { return FindNamed(animations, name); }

const ScmlEntity* ScmlProject::FindEntity(std::string_view name) const { return FindNamed(entities, name); }

ScmlProject ScmlProject::Parse(std::string_view text) { return ScmlReader(text).Read(); }

std::string_view ScmlProject::AssetOf(std::string_view scmlPath) {
    if (scmlPath.ends_with(Files.extension)) scmlPath.remove_suffix(Files.extension.size());
    return scmlPath;
}

std::shared_ptr<ScmlProject> ScmlProject::ReadAsset(const std::string& path) {
    const std::string file = Files.PathOf(path);
    const auto text = Assets::Read(file);
    if (!text) return nullptr;
    try {
        return std::make_shared<ScmlProject>(Parse(*text));
    } catch (const std::exception& error) {
        throw std::runtime_error(fmt::format("{}: {}", file, error.what()));
    }
}

}  // namespace Engine
