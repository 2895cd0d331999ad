/*
 * Builds shader programs, textures and framebuffers, and hands each OpenGL name to an owner that
 * deletes it. A program is compiled from two files with shared text in front; a family of programs
 * compiles one variant per set of constants and keeps it for later calls. Render targets recreate
 * their attachments on a change of size or sample count. All of it needs a current OpenGL context,
 * and failures to compile, link or complete a target are thrown as std::runtime_error.
 */
#include "platform/picture/gl.h"

#include "platform/base/files.h"

#include <cmath>
#include <stdexcept>

namespace platform
{
namespace
{

// The version line has to come first in GLSL. The constants precede common.glsl, so that the
// shared code can use them as well as the shader itself.
GLuint Compile(const std::filesystem::path& file, GLenum kind, const std::string& constants)
{
    const std::string common = ReadFile(file.parent_path() / "common.glsl");
    const std::string source = ReadFile(file);
    // Errors count the lines of the file itself.
    const char* const texts[] = {"#version 330 core\n", constants.c_str(), common.c_str(), "#line 1\n", source.c_str()};
    const GLuint shader = glCreateShader(kind);
    glShaderSource(shader, std::size(texts), texts, nullptr);
    glCompileShader(shader);
    GLint compiled = 0;
    glGetShaderiv(shader, GL_COMPILE_STATUS, &compiled);
    if (!compiled)
    {
        char log[2000] = "";
        glGetShaderInfoLog(shader, sizeof(log), nullptr, log);
        throw std::runtime_error(file.filename().string() + ": " + log);
    }
    return shader;
}

// With more than one sample it returns early, because multisampled textures have no filter or wrap
// settings.
GlTexture MakeTexture(int width, int height, GLenum format, int samples, bool compares = false)
{
    GLuint name = 0;
    glGenTextures(1, &name);
    const bool isDepth = format == GL_DEPTH_COMPONENT24;
    if (samples > 1)
    {
        glBindTexture(GL_TEXTURE_2D_MULTISAMPLE, name);
        glTexImage2DMultisample(GL_TEXTURE_2D_MULTISAMPLE, samples, format, width, height, GL_TRUE);
        return GlTexture(name);
    }
    glBindTexture(GL_TEXTURE_2D, name);
    glTexImage2D(GL_TEXTURE_2D, 0, GLint(format), width, height, 0, isDepth ? GL_DEPTH_COMPONENT : GL_RGBA, GL_FLOAT,
                 nullptr);
    // Between two things there is nothing at the mean of their distances.
    const GLint filter = isDepth && !compares ? GL_NEAREST : GL_LINEAR;
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, filter);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, filter);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
    if (compares)
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_COMPARE_MODE, GL_COMPARE_REF_TO_TEXTURE);
    return GlTexture(name);
}

} // namespace

GlBuffer MakeGlBuffer()
{
    GLuint name = 0;
    glGenBuffers(1, &name);
    return GlBuffer(name);
}

GlArray MakeGlArray()
{
    GLuint name = 0;
    glGenVertexArrays(1, &name);
    return GlArray(name);
}

GlProgram::GlProgram(const std::filesystem::path& folder, const std::string& vertex, const std::string& fragment,
                     const std::string& constants)
    : _program(glCreateProgram())
{
    for (const GLuint shader : {Compile(folder / vertex, GL_VERTEX_SHADER, constants),
                                Compile(folder / fragment, GL_FRAGMENT_SHADER, constants)})
    {
        // Deletion only marks an attached shader: it lives on until the program lets go of it.
        glAttachShader(_program, shader);
        glDeleteShader(shader);
    }
    glLinkProgram(_program);
    GLint linked = 0;
    glGetProgramiv(_program, GL_LINK_STATUS, &linked);
    if (!linked)
    {
        char log[2000] = "";
        glGetProgramInfoLog(_program, sizeof(log), nullptr, log);
        throw std::runtime_error(fragment + ": " + log);
    }
}

// Asks the driver once per address and keeps the answer, even -1 for a setting that the program
// lacks, which glUniform ignores. An address must therefore keep its text, as string literals do.
GLint GlProgram::Place(const char* name) const
{
    const auto [entry, isNew] = _places.try_emplace(name);
    if (isNew)
        entry->second = glGetUniformLocation(_program, name);
    return entry->second;
}

// Raises each channel to 2.2, so 0.5 arrives as about 0.22; alpha is not passed on.
void GlProgram::Set(const char* name, Color value) const
{
    glUniform3f(Place(name), std::pow(value.r, 2.2f), std::pow(value.g, 2.2f), std::pow(value.b, 2.2f));
}

GlPrograms::GlPrograms(std::filesystem::path folder, std::string vertex, std::string fragment,
                       std::vector<std::string> names)
    : _folder(std::move(folder)), _vertex(std::move(vertex)), _fragment(std::move(fragment)), _names(std::move(names))
{
}

// Eight bits for each constant, the first one highest: {1, 2} gives 1 * 256 + 2 = 258. Eight
// constants fill the key.
std::uint64_t GlPrograms::KeyOf(std::initializer_list<int> constants)
{
    std::uint64_t key = 0;
    for (const int constant : constants)
        key = key << 8 | std::uint64_t(constant);
    return key;
}

// A new variant gets one line per constant, such as "const int NAME = 2;", so there may be no more
// constants than names. The returned reference outlasts later calls, since an unordered_map does
// not move its elements when it grows.
const GlProgram& GlPrograms::With(std::initializer_list<int> constants)
{
    const std::uint64_t key = KeyOf(constants);
    const auto found = _programs.find(key);
    if (found != _programs.end())
        return found->second;
    std::string text;
    auto name = _names.begin();
    for (const int constant : constants)
        text += "const int " + *name++ + " = " + std::to_string(constant) + ";\n";
    return _programs.emplace(key, GlProgram(_folder, _vertex, _fragment, text)).first->second;
}

void GlTarget::Resize(int width, int height, GLenum format, int samples)
{
    if (width == _width && height == _height && samples == _samples)
        return;
    _width = width;
    _height = height;
    _samples = samples;
    GLuint name = 0;
    glGenFramebuffers(1, &name);
    // The assignment swaps, so the temporary takes the old name and deletes it at the end of this
    // line.
    _frame = GlFrame(name);
    glBindFramebuffer(GL_FRAMEBUFFER, _frame);
    const GLenum kind = samples > 1 ? GL_TEXTURE_2D_MULTISAMPLE : GL_TEXTURE_2D;
    _depth = MakeTexture(width, height, GL_DEPTH_COMPONENT24, samples, format == GL_DEPTH_COMPONENT24);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, kind, _depth, 0);
    if (format == GL_DEPTH_COMPONENT24)
    {
        // With no colour attached, the framebuffer counts as complete only if it neither draws nor
        // reads colours.
        glDrawBuffer(GL_NONE);
        glReadBuffer(GL_NONE);
    }
    else
    {
        _color = MakeTexture(width, height, format, samples);
        glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, kind, _color, 0);
    }
    if (glCheckFramebufferStatus(GL_FRAMEBUFFER) != GL_FRAMEBUFFER_COMPLETE)
        throw std::runtime_error("the graphics driver refuses the render target");
}

void GlTarget::Use() const
{
    glBindFramebuffer(GL_FRAMEBUFFER, _frame);
    glViewport(0, 0, _width, _height);
}

// OpenGL allows depth to be copied only with GL_NEAREST, and multisampled pixels only between
// equal sizes. Afterwards the two targets stay bound for reading and drawing.
void GlTarget::ResolveTo(const GlTarget& other) const
{
    glBindFramebuffer(GL_READ_FRAMEBUFFER, _frame);
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, other._frame);
    glBlitFramebuffer(0, 0, _width, _height, 0, 0, other._width, other._height,
                      GL_COLOR_BUFFER_BIT | GL_DEPTH_BUFFER_BIT, GL_NEAREST);
}

} // namespace platform
