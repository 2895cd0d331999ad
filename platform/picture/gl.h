#pragma once

#include "platform/base/math.h"

#include <epoxy/gl.h>

#include <cstdint>
#include <filesystem>
#include <initializer_list>
#include <string>
#include <unordered_map>
#include <utility>
#include <vector>

namespace platform
{

/// A name that OpenGL gave and takes back.
template <void (*Delete)(GLuint)>
class GlName
{
public:
    GlName() = default;
    explicit GlName(GLuint name) : _name(name) {}
    GlName(GlName&& other) noexcept : _name(std::exchange(other._name, 0)) {}
    GlName& operator=(GlName&& other) noexcept
    {
        std::swap(_name, other._name);
        return *this;
    }
    ~GlName()
    {
        if (_name)
            Delete(_name);
    }
    operator GLuint() const { return _name; }

private:
    GLuint _name = 0;
};

inline void DeleteGlBuffer(GLuint name) { glDeleteBuffers(1, &name); }
inline void DeleteGlArray(GLuint name) { glDeleteVertexArrays(1, &name); }
inline void DeleteGlTexture(GLuint name) { glDeleteTextures(1, &name); }
inline void DeleteGlFrame(GLuint name) { glDeleteFramebuffers(1, &name); }
inline void DeleteGlProgram(GLuint name) { glDeleteProgram(name); }

using GlBuffer = GlName<DeleteGlBuffer>;
using GlArray = GlName<DeleteGlArray>;
using GlTexture = GlName<DeleteGlTexture>;
using GlFrame = GlName<DeleteGlFrame>;

GlBuffer MakeGlBuffer();
GlArray MakeGlArray();

/// A pair of shaders from assets/shaders, with its settings by name.
class GlProgram
{
public:
    GlProgram() = default;
    /// The constants stand before both shaders. Throws std::runtime_error with the compiler's words.
    GlProgram(const std::filesystem::path& folder, const std::string& vertex, const std::string& fragment,
              const std::string& constants = "");

    void Use() const { glUseProgram(_program); }
    void Set(const char* name, int value) const { glUniform1i(Place(name), value); }
    void Set(const char* name, float value) const { glUniform1f(Place(name), value); }
    void Set(const char* name, Vector2 value) const { glUniform2f(Place(name), value.x, value.y); }
    void Set(const char* name, Vector3 value) const { glUniform3f(Place(name), value.x, value.y, value.z); }
    void Set(const char* name, Vector4 value) const { glUniform4f(Place(name), value.x, value.y, value.z, value.w); }
    /// In linear light.
    void Set(const char* name, Color value) const;
    void Set(const char* name, const Matrix4& value) const { glUniformMatrix4fv(Place(name), 1, GL_FALSE, value.m); }

private:
    GLint Place(const char* name) const;

    GlName<DeleteGlProgram> _program;
    /// Of its settings, by the address of their names: drivers compare them letter by letter.
    mutable std::unordered_map<const char*, GLint> _places;
};

/// A pair of shaders that is compiled anew for each set of constants: what a picture does not need then costs no pixel
/// anything, also where the processor draws and works out both sides of every `if`.
class GlPrograms
{
public:
    /// Each constant has a name and at most 255.
    GlPrograms(std::filesystem::path folder, std::string vertex, std::string fragment, std::vector<std::string> names);

    /// With the constants in the order of their names; made by the first call.
    const GlProgram& With(std::initializer_list<int> constants);
    bool Has(std::initializer_list<int> constants) const { return _programs.contains(KeyOf(constants)); }

private:
    static std::uint64_t KeyOf(std::initializer_list<int> constants);

    std::filesystem::path _folder;
    std::string _vertex;
    std::string _fragment;
    std::vector<std::string> _names;
    std::unordered_map<std::uint64_t, GlProgram> _programs;
};

/// Pixels to draw into, with depth.
class GlTarget
{
public:
    /// A depth format makes a target without colours, whose texture answers comparisons. `samples` above 1 smooths
    /// edges; such a target is only read through ResolveTo.
    void Resize(int width, int height, GLenum format, int samples);
    void Use() const;
    void ResolveTo(const GlTarget& other) const;
    GLuint texture() const { return _color ? _color : _depth; }
    GLuint depth() const { return _depth; }
    int width() const { return _width; }
    int height() const { return _height; }
    int samples() const { return _samples; }

private:
    int _width = 0;
    int _height = 0;
    int _samples = 0;
    GlFrame _frame;
    GlTexture _color;
    GlTexture _depth;
};

} // namespace platform
