#include "Toll.h"

#include <GL/glcorearb.h>
#include <dlfcn.h>
#include <fmt/format.h>

#include <array>
#include <cstdio>
#include <filesystem>
#include <fstream>
#include <stdexcept>
#include <utility>

// Filament reaches OpenGL through these pointers.
extern "C" {
extern PFNGLDRAWRANGEELEMENTSPROC epoxy_glDrawRangeElements;
extern PFNGLDRAWARRAYSPROC epoxy_glDrawArrays;
extern PFNGLBUFFERDATAPROC epoxy_glBufferData;
extern PFNGLBUFFERSUBDATAPROC epoxy_glBufferSubData;
extern PFNGLTEXSUBIMAGE2DPROC epoxy_glTexSubImage2D;
extern PFNGLSHADERSOURCEPROC epoxy_glShaderSource;
extern PFNGLREADPIXELSPROC epoxy_glReadPixels;
}

namespace {

constexpr size_t mostShaders = 64;  // as in CountOperations.py
constexpr GLuint counterBinding = 7;

Toll toll;
std::vector<std::string> names;

template <class Function>
Function Resolve(const char* name) {
    static const auto find = reinterpret_cast<void* (*)(const char*)>(
        dlsym(dlopen("libGL.so.1", RTLD_NOW), "glXGetProcAddressARB"));
    return reinterpret_cast<Function>(find(name));
}
#define GL(name, type) static const auto name = Resolve<type>(#name)

void DrawRangeElements(GLenum mode, GLuint start, GLuint end, GLsizei count, GLenum type,
                       const void* indices) {
    GL(glDrawRangeElements, PFNGLDRAWRANGEELEMENTSPROC);
    toll.draws += count > 0;
    toll.triangles += count / 3;
    glDrawRangeElements(mode, start, end, count, type, indices);
}

void BufferData(GLenum target, GLsizeiptr size, const void* data, GLenum usage) {
    GL(glBufferData, PFNGLBUFFERDATAPROC);
    if (data) toll.bytes += size;
    glBufferData(target, size, data, usage);
}

void BufferSubData(GLenum target, GLintptr offset, GLsizeiptr size, const void* data) {
    GL(glBufferSubData, PFNGLBUFFERSUBDATAPROC);
    toll.bytes += size;
    glBufferSubData(target, offset, size, data);
}

void TexSubImage2D(GLenum target, GLint level, GLint x, GLint y, GLsizei width, GLsizei height, GLenum format,
                   GLenum type, const void* pixels) {
    GL(glTexSubImage2D, PFNGLTEXSUBIMAGE2DPROC);
    toll.bytes += int64_t{width} * height * (format == GL_RED ? 1 : 4);
    glTexSubImage2D(target, level, x, y, width, height, format, type, pixels);
}

/// The same shader, which counts what it does.
std::string Counted(const std::string& source, size_t index) {
    const std::filesystem::path file = std::filesystem::temp_directory_path() / "counted.frag";
    std::ofstream(file) << source;
    FILE* tool =
        popen(fmt::format("python3 bench/phone/CountOperations.py {} {}", file.string(), index).c_str(), "r");
    std::string result;
    std::array<char, 4096> piece;
    while (const size_t read = std::fread(piece.data(), 1, piece.size(), tool))
        result.append(piece.data(), read);
    if (pclose(tool) != 0) throw std::runtime_error("A shader could not be made to count: see above");
    return result;
}

/// The first that is the material's own, not Filament's, tells them apart.
std::string NameOf(const std::string& source) {
    for (const auto& [mark, name] : {std::pair{"materialParams_scene", "finish"},
                                     {"materialParams_portraits", "ui"},
                                     {"materialParams_atlas", "soft"},
                                     {"variable_direction", "sky"},
                                     {"variable_paint", "model"}})
        if (source.find(mark) != source.npos) return name;
    return "other";
}

void ShaderSource(GLuint shader, GLsizei count, const GLchar* const* texts, const GLint* lengths) {
    GL(glShaderSource, PFNGLSHADERSOURCEPROC);
    GL(glGetShaderiv, PFNGLGETSHADERIVPROC);
    GLint type;
    glGetShaderiv(shader, GL_SHADER_TYPE, &type);
    std::string source;
    for (GLsizei i = 0; i < count; i++) source += texts[i];  // whatever the lengths say, they end with a zero
    const bool isDefault = source.find("#if") != source.npos;  // Filament's own, which draws nothing here
    if (type != GL_FRAGMENT_SHADER || isDefault) return glShaderSource(shader, count, texts, lengths);
    const std::string counted = Counted(source, names.size());
    names.push_back(NameOf(source));
    const GLchar* text = counted.c_str();
    glShaderSource(shader, 1, &text, nullptr);
}

/// The picture is done: the counters are read with it. It is this thread that may ask for them.
void ReadPixels(GLint x, GLint y, GLsizei width, GLsizei height, GLenum format, GLenum type, void* pixels) {
    GL(glReadPixels, PFNGLREADPIXELSPROC);
    GL(glGenBuffers, PFNGLGENBUFFERSPROC);
    GL(glBindBuffer, PFNGLBINDBUFFERPROC);
    GL(glBindBufferBase, PFNGLBINDBUFFERBASEPROC);
    GL(glBufferData, PFNGLBUFFERDATAPROC);
    GL(glGetBufferSubData, PFNGLGETBUFFERSUBDATAPROC);
    GL(glMemoryBarrier, PFNGLMEMORYBARRIERPROC);
    glReadPixels(x, y, width, height, format, type, pixels);

    static GLuint buffer = 0;
    std::array<uint32_t, 2 * mostShaders> counts{};
    if (buffer) {
        glMemoryBarrier(GL_BUFFER_UPDATE_BARRIER_BIT);
        glBindBuffer(GL_SHADER_STORAGE_BUFFER, buffer);
        glGetBufferSubData(GL_SHADER_STORAGE_BUFFER, 0, sizeof(counts), counts.data());
        toll.shaders.clear();
        for (size_t i = 0; i < names.size(); i++)
            toll.shaders.push_back({names[i], counts[i], counts[mostShaders + i]});
        counts = {};
    } else {
        glGenBuffers(1, &buffer);
        glBindBuffer(GL_SHADER_STORAGE_BUFFER, buffer);
    }
    glBufferData(GL_SHADER_STORAGE_BUFFER, sizeof(counts), counts.data(), GL_DYNAMIC_COPY);
    glBindBufferBase(GL_SHADER_STORAGE_BUFFER, counterBinding, buffer);
}

}  // namespace

void Toll::BeginCounting() {
    epoxy_glDrawRangeElements = DrawRangeElements;
    epoxy_glBufferData = BufferData;
    epoxy_glBufferSubData = BufferSubData;
    epoxy_glTexSubImage2D = TexSubImage2D;
    epoxy_glShaderSource = ShaderSource;
    epoxy_glReadPixels = ReadPixels;
}

Toll Toll::Take() { return std::exchange(toll, {}); }
