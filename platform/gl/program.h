#pragma once

#include "platform/gl/buffers.h"
#include "platform/gl/linear.h"

#include <cstdint>
#include <filesystem>
#include <initializer_list>
#include <string>
#include <unordered_map>
#include <vector>

namespace platform
{

/// A pair of shaders from assets/shaders, with its settings by name.
class GlProgram
{
public:
    /// The constants stand before both shaders. Throws std::runtime_error with the compiler's words.
    GlProgram(const std::filesystem::path& folder, const std::string& vertex, const std::string& fragment,
              const std::string& constants = "");

    void Use() const { glUseProgram(_program); }
    void Set(const char* name, int value) const { glUniform1i(Place(name), value); }
    void Set(const char* name, float value) const { glUniform1f(Place(name), value); }
    void Set(const char* name, Vector2 value) const { glUniform2f(Place(name), value.x, value.y); }
    void Set(const char* name, Vector3 value) const { glUniform3f(Place(name), value.x, value.y, value.z); }
    void Set(const char* name, Vector4 value) const { glUniform4f(Place(name), value.x, value.y, value.z, value.w); }
    void Set(const char* name, Color value) const { Set(name, Linear(value)); }
    void Set(const char* name, const Matrix4& value) const { glUniformMatrix4fv(Place(name), 1, GL_FALSE, value.m); }
    /// Of the textures that it reads side by side each has a number of its own.
    void SetTexture(const char* name, int number, GLuint texture) const { Bind(name, number, GL_TEXTURE_2D, texture); }
    void SetList(const char* name, int number, const GlList& list) const
    {
        Bind(name, number, GL_TEXTURE_BUFFER, list.texture());
    }

private:
    static void Make(GLsizei, GLuint* name) { *name = glCreateProgram(); }
    static void Delete(GLsizei, const GLuint* name) { glDeleteProgram(*name); }
    void Bind(const char* name, int number, GLenum kind, GLuint texture) const;
    GLint Place(const char* name) const;

    GlName<Make, Delete> _program;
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

} // namespace platform
