#pragma once

#include <memory>
#include <string_view>
#include <vector>

#include "engine/base/Color.h"
#include "engine/base/Vectors.h"
#include "engine/draw/Texture.h"

namespace Engine {

class Shader;

// How something is drawn: a shader, a main texture that takes the place of the drawing's own, and named values.
// Whoever holds the same material sees the same changes.
class Material {
public:
    // content/shaders/NAME.glsl
    static std::shared_ptr<Material> Create(std::string_view shader);
    std::shared_ptr<Material> Clone() const;

    void Set(std::string_view name, float value);
    void Set(std::string_view name, const Vec4& value);
    void Set(std::string_view name, const Color& value);
    void Set(std::string_view name, const std::vector<Vec4>& values);
    void Set(std::string_view name, std::shared_ptr<const Texture> texture);

    // For all materials of this one's shader, also those that are made later.
    void SetShared(std::string_view name, float value) const;
    void SetShared(std::string_view name, const Vec4& value) const;
    void SetShared(std::string_view name, const std::vector<Vec4>& values) const;

    const std::shared_ptr<const Texture>& MainTexture() const;
    void SetMainTexture(std::shared_ptr<const Texture> texture);
};

}  // namespace Engine
