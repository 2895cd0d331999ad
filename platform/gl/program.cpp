/*
 * Turns pairs of GLSL files into linked programs, remembers where their settings lie and keeps one
 * program for each set of constants. GlPrograms::With packs the constants into a key and, on a
 * miss, writes them out as GLSL for a new GlProgram, whose constructor compiles, links or throws.
 * Set and Bind work on the program in use, so Use comes first.
 */
#include "platform/gl/program.h"

#include "platform/base/files.h"

#include <stdexcept>

namespace platform
{
namespace
{

GLuint Compile(const std::filesystem::path& file, GLenum kind, const std::string& constants)
{
    // The constants stand before common.glsl too, so that it can use them.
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

} // namespace

GlProgram::GlProgram(const std::filesystem::path& folder, const std::string& vertex, const std::string& fragment,
                     const std::string& constants)
    : _program(GlName<Make, Delete>::Make())
{
    for (const GLuint shader : {Compile(folder / vertex, GL_VERTEX_SHADER, constants),
                                Compile(folder / fragment, GL_FRAGMENT_SHADER, constants)})
    {
        glAttachShader(_program, shader);
        // Only marks the shader, which lives on until the program it is attached to goes.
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

// A name that the program lacks gives -1, which is kept as well and which glUniform ignores. Names
// must be literals or otherwise keep their address and letters.
GLint GlProgram::Place(const char* name) const
{
    const auto [entry, isNew] = _places.try_emplace(name);
    if (isNew)
        entry->second = glGetUniformLocation(_program, name);
    return entry->second;
}

void GlProgram::Bind(const char* name, int number, GLenum kind, GLuint texture) const
{
    Set(name, number);
    glActiveTexture(GL_TEXTURE0 + GLenum(number));
    glBindTexture(kind, texture);
    // New textures are made at this one.
    glActiveTexture(GL_TEXTURE0);
}

GlPrograms::GlPrograms(std::filesystem::path folder, std::string vertex, std::string fragment,
                       std::vector<std::string> names)
    : _folder(std::move(folder)), _vertex(std::move(vertex)), _fragment(std::move(fragment)), _names(std::move(names))
{
}

// Eight bits each, the first one highest: {2, 1} gives 2 * 256 + 1 = 513. {0, 1} and {1} share the
// key 1, so calls must give the same number of constants, at most eight.
std::uint64_t GlPrograms::KeyOf(std::initializer_list<int> constants)
{
    std::uint64_t key = 0;
    for (const int constant : constants)
        key = key << 8 | std::uint64_t(constant);
    return key;
}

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
    // Entries of an unordered_map stay where they are, so references outlast later calls.
    return _programs.emplace(key, GlProgram(_folder, _vertex, _fragment, text)).first->second;
}

} // namespace platform
