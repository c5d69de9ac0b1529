#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "engine/draw/gpu/Material.h"
#include "engine/files/AssetFiles.h"

namespace Engine {

class GpuProgram;

// Computes the colour of each pixel. It is written in content/shaders/NAME.glsl; the README there describes how.
class Shader {
public:
    static constexpr AssetFiles Files{"shader", "shaders/", ".glsl"};
    static std::shared_ptr<Shader> ReadAsset(const std::string& name);
    // The shader for everything without a material.
    static std::shared_ptr<Shader> Default();

    const std::string& Name() const { return name_; }
    const std::string& Source() const { return source_; }

    // Values for all of its materials that don't set their own.
    ShaderValues shared;

    const GpuProgram& OnGpu();  // compiles it on first use

    Shader(const Shader&) = delete;
    ~Shader();

private:
    Shader(std::string name, std::string source);

    std::string name_;
    std::string source_;
    std::unique_ptr<GpuProgram> gpu_;
};

}  // namespace Engine
