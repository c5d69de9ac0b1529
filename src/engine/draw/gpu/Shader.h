#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "engine/draw/gpu/Material.h"
#include "engine/files/AssetFiles.h"

namespace Engine {

class GpuProgram;

// What computes the colour of each pixel, written in content/shaders/NAME.glsl; the README there tells how.
class Shader {
public:
    static constexpr AssetFiles Files{"shader", "shaders/", ".glsl"};
    static std::shared_ptr<Shader> ReadAsset(const std::string& name);
    // "sprite": what is drawn without a material.
    static std::shared_ptr<Shader> Default();

    const std::string& Name() const { return name_; }
    const std::string& Source() const { return source_; }

    // Hold for all of its materials that have no value of their own, also for those that are made later.
    ShaderValues shared;

    const GpuProgram& OnGpu();

    Shader(const Shader&) = delete;
    ~Shader();

private:
    Shader(std::string name, std::string source);

    std::string name_;
    std::string source_;
    std::unique_ptr<GpuProgram> gpu_;
};

}  // namespace Engine
