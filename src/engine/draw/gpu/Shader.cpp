/*
 * Loads shader sources and compiles each one into a GpuProgram when OnGpu is first called. The
 * default shader has its source built in, so it needs no file, yet it is requested through Assets
 * by name like the others.
 */
#include "engine/draw/gpu/Shader.h"

#include <optional>
#include <utility>

#include "engine/App.h"
#include "engine/draw/gpu/GpuProgram.h"
#include "engine/files/Assets.h"

namespace Engine {

namespace {

constexpr std::string_view DefaultName = "sprite";
constexpr std::string_view DefaultSource = "vec4 Shade(vec4 color) { return color; }\n";

}  // namespace

std::shared_ptr<Shader> Shader::ReadAsset(const std::string& name) {
    auto source = name == DefaultName ? std::string(DefaultSource) : Assets::Read(Files.PathOf(name));
    if (!source) return nullptr;
    const std::shared_ptr<Shader> shader(new Shader(name, std::move(*source)));
    App::Own(shader);  // its shared values have to stay for materials that are created later
    return shader;
}

Shader::Shader(std::string name, std::string source) : name_(std::move(name)), source_(std::move(source)) {}

// Defined here because deleting gpu_ needs the full GpuProgram, which the header only declares.
Shader::~Shader() = default;

const GpuProgram& Shader::OnGpu() {
    if (!gpu_) gpu_ = std::make_unique<GpuProgram>(*this);
    return *gpu_;
}

std::shared_ptr<Shader> Shader::Default() { return Assets::Require<Shader>(DefaultName); }

}  // namespace Engine
