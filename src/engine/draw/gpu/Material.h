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

// Values for the uniforms of a shader, by name. A uniform without a value is zero.
class ShaderValues {
public:
    using Value = std::variant<float, Vec4, std::vector<Vec4>, std::shared_ptr<const Texture>>;

    void Set(std::string_view name, Value value);
    // Returns the list of vectors with that name, to be changed in place: it keeps its memory from frame to frame.
    std::vector<Vec4>& Vectors(std::string_view name);
    const Value* Find(std::string_view name) const;

private:
    std::vector<std::pair<std::string, Value>> values_;
};

// Says how something is drawn: a shader, values for it, and an optional main texture that replaces the one of the
// sprite. Renderers that share a material can be drawn with one call, and changes affect all of them.
class Material {
public:
    static std::shared_ptr<Material> Create(std::shared_ptr<Shader> shader);
    // Uses content/shaders/NAME.glsl. Throws if there is no such file.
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

// Reads "additive", or "additive effects/bolt" with a main texture. The same text always gives the same material.
void ReadText(std::string_view text, std::shared_ptr<Material>& material);

}  // namespace Engine
