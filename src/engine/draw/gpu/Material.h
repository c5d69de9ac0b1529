#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <variant>
#include <vector>

#include "engine/base/Color.h"
#include "engine/base/Vectors.h"
#include "engine/draw/gpu/Texture.h"

namespace Engine {

class Shader;

// The named values that a shader reads. A name that isn't set reads as zero.
class ShaderValues {
public:
    using Value = std::variant<float, Vec4, std::vector<Vec4>, std::shared_ptr<const Texture>>;

    void Set(std::string_view name, Value value);
    const Value* Find(std::string_view name) const;

private:
    std::vector<std::pair<std::string, Value>> values_;
};

// How something is drawn: a shader, a main texture that takes the place of the drawing's own, and named values.
// Whoever holds the same material sees the same changes, and is drawn in one go with the others.
class Material {
public:
    static std::shared_ptr<Material> Create(std::shared_ptr<Shader> shader);
    // content/shaders/NAME.glsl; throws if there is no such file.
    static std::shared_ptr<Material> Create(std::string_view shader);
    std::shared_ptr<Material> Clone() const;

    const std::shared_ptr<Shader>& GetShader() const { return shader_; }

    void Set(std::string_view name, float value);
    void Set(std::string_view name, const Vec4& value);
    void Set(std::string_view name, const Color& value);
    void Set(std::string_view name, std::vector<Vec4> values);
    void Set(std::string_view name, std::shared_ptr<const Texture> texture);
    const ShaderValues& Values() const { return values_; }

    const std::shared_ptr<const Texture>& MainTexture() const { return mainTexture_; }
    void SetMainTexture(std::shared_ptr<const Texture> texture) { mainTexture_ = std::move(texture); }

    // "additive", or "additive effects/bolt" with a main texture.
    static std::shared_ptr<Material> ReadAsset(const std::string& text);

private:
    explicit Material(std::shared_ptr<Shader> shader);
    Material(const Material&);

    std::shared_ptr<Shader> shader_;
    std::shared_ptr<const Texture> mainTexture_;
    ShaderValues values_;
};

// Everyone who writes the same text shares the material.
void ReadText(std::string_view text, std::shared_ptr<Material>& material);

}  // namespace Engine
