#pragma once

#include <GLES3/gl3.h>

#include <string>
#include <vector>

#include "engine/draw/gpu/Material.h"

namespace Engine {

// A compiled shader. If compiling fails, the error is logged and the default shader is used instead.
class GpuProgram {
public:
    explicit GpuProgram(const Shader& shader);
    GpuProgram(const GpuProgram&) = delete;
    ~GpuProgram();

    // Uses this program for the following draw calls. `view` converts from world space to clip space. Values in `own`
    // override those in `shared`.
    void Use(const Mat3x2& view, const ShaderValues* own, const ShaderValues& shared) const;

private:
    struct Uniform {
        std::string name;
        GLint location;
        GLenum type;
        GLint count;
    };
    void FindUniforms();
    static void Set(const Uniform& uniform, const ShaderValues::Value* to, int textureUnit);

    GLuint name_;
    GLint viewLocation_, secondsLocation_;
    std::vector<Uniform> uniforms_;
    bool usesStencil_;
};

}  // namespace Engine
