#include "engine/draw/gpu/Shader.h"

#include <filesystem>
#include <map>
#include <stdexcept>

#include "engine/App.h"
#include "engine/base/Names.h"
#include "engine/draw/gpu/GpuProgram.h"
#include "engine/files/Assets.h"

namespace Engine {

namespace {

constexpr std::string_view DefaultName = "sprite";
constexpr std::string_view DefaultSource = "vec4 Shade(vec4 color) { return color; }\n";

std::map<std::string, std::shared_ptr<Shader>, std::less<>> shaders;

[[noreturn]] void ThrowNoSuch(std::string_view name) {
    const auto paths = Assets::Paths("shaders");
    std::vector<std::string> known{std::string(DefaultName)};
    for (const std::string& path : paths) known.push_back(std::filesystem::path(path).stem());
    throw std::invalid_argument(UnknownNameMessage("shader", name, {known.begin(), known.end()}));
}

}  // namespace

std::shared_ptr<Shader> Shader::Find(std::string_view name) {
    if (const auto found = shaders.find(name); found != shaders.end()) return found->second;
    std::optional<std::string> source;
    if (name == DefaultName) {
        source = DefaultSource;
    } else {
        source = Assets::File("shaders/" + std::string(name) + ".glsl");
    }
    if (!source) ThrowNoSuch(name);
    if (shaders.empty()) App::Own(std::shared_ptr<void>(nullptr, [](void*) { shaders.clear(); }));
    const std::shared_ptr<Shader> shader(new Shader(std::string(name), std::move(*source)));
    return shaders.emplace(name, shader).first->second;
}

Shader::Shader(std::string name, std::string source) : name_(std::move(name)), source_(std::move(source)) {}

Shader::~Shader() = default;

const GpuProgram& Shader::OnGpu() {
    if (!gpu_) gpu_ = std::make_unique<GpuProgram>(*this);
    return *gpu_;
}

std::shared_ptr<Shader> Shader::Default() { return Find(DefaultName); }

}  // namespace Engine
