/*
 * Stores uniform values by name and combines them with a shader and an optional main texture.
 * Material's Set overloads all end in ShaderValues::Set, which keeps one entry per name in a plain
 * list that is searched from the front. ReadAsset builds a material from text through the same
 * Create that other code can call.
 */
#include "engine/draw/gpu/Material.h"

#include <algorithm>

#include "engine/base/Names.h"
#include "engine/draw/gpu/Shader.h"
#include "engine/files/Assets.h"

namespace Engine {

void ShaderValues::Set(std::string_view name, Value value) {
    const auto found = std::find_if(values_.begin(), values_.end(), [&](auto& entry) { return entry.first == name; });
    if (found != values_.end()) {
        // The new value may have another type than the old one.
        found->second = std::move(value);
    } else {
        values_.emplace_back(name, std::move(value));
    }
}

// A missing name and a value of another type both give null here, and both end up as an empty
// list. The reference holds until a new name is added, which can move the entries, or until this
// name gets a value of another type.
std::vector<Vec4>& ShaderValues::Vectors(std::string_view name) {
    const auto* vectors = std::get_if<std::vector<Vec4>>(Find(name));
    if (!vectors) {
        Set(name, std::vector<Vec4>());
        vectors = std::get_if<std::vector<Vec4>>(Find(name));
    }
    return const_cast<std::vector<Vec4>&>(*vectors);
}

const ShaderValues::Value* ShaderValues::Find(std::string_view name) const {
    const auto found = std::find_if(values_.begin(), values_.end(), [&](auto& entry) { return entry.first == name; });
    return found != values_.end() ? &found->second : nullptr;
}

std::shared_ptr<Material> Material::Create(std::shared_ptr<Shader> shader) {
    return std::shared_ptr<Material>(new Material(std::move(shader)));
}

std::shared_ptr<Material> Material::Create(std::string_view shader) { return Create(Assets::Require<Shader>(shader)); }

Material::Material(std::shared_ptr<Shader> shader) : shader_(std::move(shader)) {}

Material::Material(const Material&) = default;

// The copy has its own values, including the lists of vectors, but shares the shader and the
// textures.
std::shared_ptr<Material> Material::Clone() const { return std::shared_ptr<Material>(new Material(*this)); }

void Material::Set(std::string_view name, float value) { values_.Set(name, value); }
void Material::Set(std::string_view name, const Vec4& value) { values_.Set(name, value); }
void Material::Set(std::string_view name, const Color& value) { Set(name, Vec4(value.r, value.g, value.b, value.a)); }
void Material::Set(std::string_view name, std::vector<Vec4> values) { values_.Set(name, std::move(values)); }
void Material::Set(std::string_view name, std::shared_ptr<const Texture> texture) {
    values_.Set(name, std::move(texture));
}

std::shared_ptr<Material> Material::ReadAsset(const std::string& text) {
    const auto [shader, texture] = SplitOnce(text, ' ');
    auto material = Create(shader);
    if (!texture.empty()) material->SetMainTexture(Assets::Require<Texture>(texture));
    return material;
}

void ReadText(std::string_view text, std::shared_ptr<Material>& material) { material = Assets::Find<Material>(text); }

}  // namespace Engine
