/*
 * Builds an OpenGL program around the Shade function of a shader and sets its uniforms before
 * drawing. The constructor compiles and links the source, falling back to the default shader, and
 * then lists the uniforms that materials can set. Use makes the program current and gives each of
 * these a value, from the material first, then from the shared values, or else a neutral one.
 */
#include "engine/draw/gpu/GpuProgram.h"

#include <cmath>
#include <stdexcept>

#include "engine/Time.h"
#include "engine/draw/gpu/Gpu.h"
#include "engine/draw/gpu/Shader.h"
#include "engine/files/Log.h"

namespace Engine {

namespace {

// Looked for in the shader's text. Programs with it run with the stencil test, which Gpu sets up
// to let a pixel pass only while its stencil is 0 and to count it up then.
constexpr std::string_view StencilPragma = "#pragma stencil once";

// The locations have to match the attributes in Gpu.cpp. The colour is multiplied by its alpha
// because the blending there expects that: white with an alpha of 0.5 becomes 0.5 in all four
// channels.
constexpr char VertexSource[] = R"(#version 300 es
uniform highp mat3x2 _View;
layout(location = 0) in highp vec2 vertexPosition;
layout(location = 1) in highp vec2 vertexUv;
layout(location = 2) in mediump vec4 vertexColor;
out highp vec2 worldPosition;
out highp vec2 uv;
out mediump vec4 tint;
void main() {
    worldPosition = vertexPosition;
    uv = vertexUv;
    tint = vec4(vertexColor.rgb * vertexColor.a, vertexColor.a);
    gl_Position = vec4(_View * vec3(vertexPosition, 1.0), 0.0, 1.0);
}
)";

// The last line restarts the line count, so that compile errors refer to lines of the shader's own
// file.
constexpr char BeforeShade[] = R"(#version 300 es
precision highp float;
uniform sampler2D _MainTex;
uniform float seconds;
in highp vec2 worldPosition;
in highp vec2 uv;
in mediump vec4 tint;
out mediump vec4 shown;
#line 1
)";

// The bias makes the GPU switch to the half-size mipmap at 0.43 of the full size. Many screens draw at about half the
// size, where it would flicker between the two.
constexpr char AfterShade[] = R"(
void main() { shown = Shade(texture(_MainTex, uv, -0.7) * tint); }
)";

// Takes either glGetShaderInfoLog or glGetProgramInfoLog, which have the same parameters. Longer
// logs are cut off to fit the buffer.
template <class GetLog>
std::runtime_error CompileError(GLuint name, GetLog getLog) {
    std::string text(2000, '\0');
    GLsizei length = 0;
    getLog(name, static_cast<GLsizei>(text.size()), &length, text.data());
    text.resize(length);
    return std::runtime_error(text);
}

// A compiled vertex or fragment shader.
class Stage {
public:
    Stage(GLenum kind, const std::string& source) : name(glCreateShader(kind)) {
        const char* text = source.c_str();
        glShaderSource(name, 1, &text, nullptr);
        glCompileShader(name);
    }
    Stage(const Stage&) = delete;
    // OpenGL keeps a shader that is still attached until its program is deleted, so a stage can go
    // as soon as Build returns.
    ~Stage() { glDeleteShader(name); }

    void Check() const {
        GLint compiled = 0;
        glGetShaderiv(name, GL_COMPILE_STATUS, &compiled);
        if (!compiled) throw CompileError(name, glGetShaderInfoLog);
    }

    const GLuint name;
};

GLuint Build(const Shader& shader) {
    const Stage vertex(GL_VERTEX_SHADER, VertexSource);
    const Stage fragment(GL_FRAGMENT_SHADER, BeforeShade + shader.Source() + AfterShade);
    // Checked before linking, for a message about the source itself. Errors in the vertex stage
    // would only show up when linking.
    fragment.Check();
    const GLuint program = glCreateProgram();
    glAttachShader(program, vertex.name);
    glAttachShader(program, fragment.name);
    glLinkProgram(program);
    GLint linked = 0;
    glGetProgramiv(program, GL_LINK_STATUS, &linked);
    if (!linked) throw CompileError(program, glGetProgramInfoLog);
    return program;
}

GLuint BuildOrDefault(const Shader& shader) {
    try {
        return Build(shader);
    } catch (const std::exception& error) {
        Log::Error("shaders/" + shader.Name() + ".glsl: " + error.what());
        // Not caught here: if the default shader fails as well, the exception reaches whoever
        // creates the program.
        return Build(*Shader::Default());
    }
}

// The value as a list of `count` vectors, filled up with zeros. The list is reused by the next call.
const std::vector<Vec4>& VectorsOf(const ShaderValues::Value* value, std::size_t count) {
    static std::vector<Vec4> vectors;
    vectors.clear();
    if (const auto* one = std::get_if<Vec4>(value)) vectors.push_back(*one);
    if (const auto* many = std::get_if<std::vector<Vec4>>(value)) vectors = *many;
    // For a count of 4, a single vector is followed by three zeros. A longer list is cut, and a
    // null value or one of another type gives only zeros.
    vectors.resize(count, Vec4(0));
    return vectors;
}

}  // namespace

GpuProgram::GpuProgram(const Shader& shader)
    : name_(BuildOrDefault(shader)),
      viewLocation_(glGetUniformLocation(name_, "_View")),
      secondsLocation_(glGetUniformLocation(name_, "seconds")),
      usesStencil_(shader.Source().find(StencilPragma) != std::string::npos) {
    FindUniforms();
}

GpuProgram::~GpuProgram() {
    if (Gpu::Exists()) glDeleteProgram(name_);
}

void GpuProgram::FindUniforms() {
    GLint count = 0;
    glGetProgramiv(name_, GL_ACTIVE_UNIFORMS, &count);
    for (GLint i = 0; i < count; ++i) {
        char name[200];
        Uniform value;
        glGetActiveUniform(name_, i, sizeof(name), nullptr, &value.count, &value.type, name);
        // OpenGL reports an array as "name[0]", but values are looked up without the brackets. Its
        // length is in the count.
        value.name = std::string_view(name).substr(0, std::string_view(name).find('['));
        value.location = glGetUniformLocation(name_, name);
        // Use sets the view and the seconds itself. The main texture's sampler keeps its initial
        // value 0, the unit to which Gpu::Draw binds the batch's texture.
        const bool isBuiltIn = value.name == "_View" || value.name == "_MainTex" || value.name == "seconds";
        if (!isBuiltIn) uniforms_.push_back(std::move(value));
    }
}

void GpuProgram::Use(const Mat3x2& view, const ShaderValues* own, const ShaderValues& shared) const {
    glUseProgram(name_);
    glUniformMatrix3x2fv(viewLocation_, 1, GL_FALSE, &view[0][0]);
    // It begins again after an hour, because shaders have no room for more digits.
    if (secondsLocation_ != -1) glUniform1f(secondsLocation_, static_cast<float>(std::fmod(Time::RealNow(), 3600)));
    int textureUnit = 1;  // the first is for the main texture
    for (const Uniform& value : uniforms_) {
        const ShaderValues::Value* set = own ? own->Find(value.name) : nullptr;
        // Set even if nobody has a value, because a program remembers its uniforms and would
        // otherwise show those of the material before.
        Set(value, set ? set : shared.Find(value.name), textureUnit);
        if (value.type == GL_SAMPLER_2D) ++textureUnit;
    }
    // The stencil test stays as the last program left it, so both cases have to be set.
    if (usesStencil_) {
        glEnable(GL_STENCIL_TEST);
    } else {
        glDisable(GL_STENCIL_TEST);
    }
}

// The program has to be current. A null or a value of another type counts as not set, which means
// a white texture or zeros. Uniforms of types not listed here, such as vec2, are left alone.
void GpuProgram::Set(const Uniform& value, const ShaderValues::Value* to, int textureUnit) {
    if (value.type == GL_SAMPLER_2D) {
        const auto* texture = std::get_if<std::shared_ptr<const Texture>>(to);
        Gpu::Instance().Bind(texture ? texture->get() : nullptr, textureUnit);
        glUniform1i(value.location, textureUnit);
    } else if (value.type == GL_FLOAT) {
        const auto* number = std::get_if<float>(to);
        glUniform1f(value.location, number ? *number : 0);
    } else if (value.type == GL_FLOAT_VEC4) {
        glUniform4fv(value.location, value.count, &VectorsOf(to, value.count)[0].x);
    }
}

}  // namespace Engine
