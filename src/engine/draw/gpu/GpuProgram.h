#pragma once

#include <GLES3/gl3.h>

#include <string>
#include <vector>

#include "engine/draw/gpu/Material.h"

namespace Engine {

// A shader on the graphics chip. One with a mistake is logged, and what it should draw looks as without a material.
class GpuProgram {
public:
    explicit GpuProgram(const Shader& shader);
    GpuProgram(const GpuProgram&) = delete;
    ~GpuProgram();

    // What is drawn from now on is drawn by this. The view leads from the world to what is shown, from -1 to 1.
    void Use(const Mat3x2& view, const ShaderValues* own, const ShaderValues& shared) const;

private:
    struct Value {
        std::string name;
        GLint location;
        GLenum type;
        GLint count;
    };
    void FindValues();
    static void Set(const Value& value, const ShaderValues::Value* to, int textureUnit);

    GLuint name_;
    GLint viewLocation_;
    std::vector<Value> values_;
    bool drawsOnce_;
};

}  // namespace Engine
