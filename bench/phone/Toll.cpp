/*
 * Puts itself between Filament and OpenGL to count what each material costs. ShaderSource gives
 * every counted fragment shader a slot in made, AttachShader ties that slot to a program, and
 * UseProgram selects it for the draws that follow. Draws, triangles and sent bytes are counted
 * here, pixels and operations by the shaders themselves in a buffer that ReadPixels collects.
 * BeginCounting has to come before Filament makes its shaders, because a draw needs a slot to
 * count into.
 */
#include "Toll.h"

#include <GL/glcorearb.h>
#include <dlfcn.h>
#include <fmt/format.h>
#include <unistd.h>

#include <array>
#include <cstdio>
#include <filesystem>
#include <fstream>
#include <map>
#include <stdexcept>
#include <utility>

// Filament reaches OpenGL through these pointers.
extern "C" {
extern PFNGLDRAWRANGEELEMENTSPROC epoxy_glDrawRangeElements;
extern PFNGLBUFFERDATAPROC epoxy_glBufferData;
extern PFNGLBUFFERSUBDATAPROC epoxy_glBufferSubData;
extern PFNGLTEXSUBIMAGE2DPROC epoxy_glTexSubImage2D;
extern PFNGLSHADERSOURCEPROC epoxy_glShaderSource;
extern PFNGLATTACHSHADERPROC epoxy_glAttachShader;
extern PFNGLUSEPROGRAMPROC epoxy_glUseProgram;
extern PFNGLREADPIXELSPROC epoxy_glReadPixels;
}

namespace {

// ReadPixels reads one counter of each kind for every entry of made, so there may be no more
// shaders than this.
constexpr size_t mostShaders = 64;  // as in CountOperations.py
// The counting shaders have to use the same binding for their buffer.
constexpr GLuint counterBinding = 7;

// A shader's place in this list is handed to the script that makes it count, so entries are
// neither removed nor reordered.
std::vector<Toll::Shader> made;  // in this order
// Both lead from a name given by OpenGL to a place in made.
std::map<GLuint, size_t> programs, fragments;
size_t used = 0;
int64_t sent = 0;

template <class Function>
Function Resolve(const char* name) {
    // Asks the driver itself for the function. After BeginCounting the epoxy pointers lead to the
    // functions below, and calling through them would recurse without end.
    static const auto find = reinterpret_cast<void* (*)(const char*)>(
        dlsym(dlopen("libGL.so.1", RTLD_NOW), "glXGetProcAddressARB"));
    return reinterpret_cast<Function>(find(name));
}
// Declares a local pointer with the usual OpenGL name, looked up at the first call, so that the
// code below reads like plain OpenGL but goes past the counting.
#define GL(name, type) static const auto gl##name = Resolve<type>("gl" #name)

void DrawRangeElements(GLenum mode, GLuint start, GLuint end, GLsizei count, GLenum type,
                       const void* indices) {
    GL(DrawRangeElements, PFNGLDRAWRANGEELEMENTSPROC);
    made[used].draws += count > 0;
    // Three indices make a triangle: 300 are 100.
    made[used].triangles += count / 3;
    glDrawRangeElements(mode, start, end, count, type, indices);
}

void BufferData(GLenum target, GLsizeiptr size, const void* data, GLenum usage) {
    GL(BufferData, PFNGLBUFFERDATAPROC);
    // Without data the call only reserves memory, and nothing is sent.
    if (data) sent += size;
    glBufferData(target, size, data, usage);
}

void BufferSubData(GLenum target, GLintptr offset, GLsizeiptr size, const void* data) {
    GL(BufferSubData, PFNGLBUFFERSUBDATAPROC);
    sent += size;
    glBufferSubData(target, offset, size, data);
}

void TexSubImage2D(GLenum target, GLint level, GLint x, GLint y, GLsizei width, GLsizei height, GLenum format,
                   GLenum type, const void* pixels) {
    GL(TexSubImage2D, PFNGLTEXSUBIMAGE2DPROC);
    // One byte a pixel for a single channel, otherwise four: 256 by 256 in RGBA are 262144 bytes.
    // The first factor is widened so that the product is reckoned in 64 bits.
    sent += int64_t{width} * height * (format == GL_RED ? 1 : 4);
    glTexSubImage2D(target, level, x, y, width, height, format, type, pixels);
}

/// The same shader, which counts what it does.
std::string Counted(const std::string& source, size_t index) {
    // The process number keeps runs at the same time from writing to each other's file.
    const std::string file =
        std::filesystem::temp_directory_path() / fmt::format("counted-{}.frag", getpid());
    // The stream is a temporary that closes at the end of this statement, so the whole text is on
    // disk before the tool opens it.
    std::ofstream(file) << source;
    // The script's path is relative, so the program has to be started from the directory that
    // holds bench.
    FILE* tool = popen(fmt::format("python3 bench/phone/CountOperations.py {} {}", file, index).c_str(), "r");
    std::string result;
    std::array<char, 4096> piece;
    while (const size_t read = std::fread(piece.data(), 1, piece.size(), tool))
        result.append(piece.data(), read);
    // Waits for the tool to end. The file is removed before the status is looked at, so that it
    // goes away after a failure too.
    const int status = pclose(tool);
    std::filesystem::remove(file);
    if (status != 0) throw std::runtime_error("A shader could not be made to count: see above");
    return result;
}

/// Each material has a name in its shader that no other has.
std::string NameOf(const std::string& source) {
    // The first mark that is found decides.
    for (const auto& [mark, name] : {std::pair{"materialParams_scene", "finish"},
                                     {"materialParams_portraits", "interface"},
                                     {"materialParams_atlas", "smoke"},
                                     {"variable_direction", "sky"},
                                     {"variable_paint", "things"},
                                     {"variable_inSun", "scenery"}})
        if (source.find(mark) != source.npos) return name;
    return "shadows";
}

void ShaderSource(GLuint shader, GLsizei count, const GLchar* const* texts, const GLint* lengths) {
    GL(ShaderSource, PFNGLSHADERSOURCEPROC);
    GL(GetShaderiv, PFNGLGETSHADERIVPROC);
    GLint type;
    glGetShaderiv(shader, GL_SHADER_TYPE, &type);
    std::string source;
    for (GLsizei i = 0; i < count; i++) source += texts[i];  // whatever the lengths say, they end with a zero
    const bool isDefault = source.find("#if") != source.npos;  // Filament's own, which draws nothing here
    if (type != GL_FRAGMENT_SHADER || isDefault) return glShaderSource(shader, count, texts, lengths);
    // The slot is the size of made before the new entry is added, and the same number must go to
    // the script, to fragments and to the entry. If the script fails, nothing has been entered
    // yet.
    const std::string counted = Counted(source, made.size());
    fragments[shader] = made.size();
    made.push_back({NameOf(source)});
    const GLchar* text = counted.c_str();
    glShaderSource(shader, 1, &text, nullptr);
}

void AttachShader(GLuint program, GLuint shader) {
    GL(AttachShader, PFNGLATTACHSHADERPROC);
    // Vertex shaders and Filament's defaults are not in fragments, so attaching them leaves the
    // program's slot alone.
    if (const auto fragment = fragments.find(shader); fragment != fragments.end())
        programs[program] = fragment->second;
    glAttachShader(program, shader);
}

void UseProgram(GLuint program) {
    GL(UseProgram, PFNGLUSEPROGRAMPROC);
    used = programs[program];
    glUseProgram(program);
}

/// The picture is done: the counters are read with it, on the thread that may ask for them.
void ReadPixels(GLint x, GLint y, GLsizei width, GLsizei height, GLenum format, GLenum type, void* pixels) {
    GL(ReadPixels, PFNGLREADPIXELSPROC);
    GL(GenBuffers, PFNGLGENBUFFERSPROC);
    GL(BindBuffer, PFNGLBINDBUFFERPROC);
    GL(BindBufferBase, PFNGLBINDBUFFERBASEPROC);
    GL(BufferData, PFNGLBUFFERDATAPROC);
    GL(GetBufferSubData, PFNGLGETBUFFERSUBDATAPROC);
    GL(MemoryBarrier, PFNGLMEMORYBARRIERPROC);
    glReadPixels(x, y, width, height, format, type, pixels);

    // The first picture only creates the buffer. Pixels and operations are added from the second
    // one on.
    static GLuint buffer = 0;
    std::array<uint32_t, 2 * mostShaders> counts{};
    if (buffer) {
        // Makes what the shaders have written visible to the read below.
        glMemoryBarrier(GL_BUFFER_UPDATE_BARRIER_BIT);
        glBindBuffer(GL_SHADER_STORAGE_BUFFER, buffer);
        glGetBufferSubData(GL_SHADER_STORAGE_BUFFER, 0, sizeof(counts), counts.data());
        // The first half of the buffer holds the pixels, the second the operations: slot 3 has its
        // pixels at 3 and its operations at 67.
        for (size_t i = 0; i < made.size(); i++) {
            made[i].pixels += counts[i];
            made[i].operations += counts[mostShaders + i];
        }
        // The zeros go back into the buffer below, so each picture starts to count afresh.
        counts = {};
    } else {
        glGenBuffers(1, &buffer);
        glBindBuffer(GL_SHADER_STORAGE_BUFFER, buffer);
    }
    // This is the driver's function and not the BufferData above, so the counters do not add to
    // the bytes sent.
    glBufferData(GL_SHADER_STORAGE_BUFFER, sizeof(counts), counts.data(), GL_DYNAMIC_COPY);
    glBindBufferBase(GL_SHADER_STORAGE_BUFFER, counterBinding, buffer);
}

}  // namespace

// Adds the counts only; the name stays that of the left side.
Toll::Shader& Toll::Shader::operator+=(const Shader& other) {
    draws += other.draws;
    triangles += other.triangles;
    pixels += other.pixels;
    operations += other.operations;
    return *this;
}

void Toll::BeginCounting() {
    epoxy_glDrawRangeElements = DrawRangeElements;
    epoxy_glBufferData = BufferData;
    epoxy_glBufferSubData = BufferSubData;
    epoxy_glTexSubImage2D = TexSubImage2D;
    epoxy_glShaderSource = ShaderSource;
    epoxy_glAttachShader = AttachShader;
    epoxy_glUseProgram = UseProgram;
    epoxy_glReadPixels = ReadPixels;
}

Toll Toll::Take() {
    Toll taken{made, std::exchange(sent, 0)};
    // Names and order stay, since the programs still refer to these slots; only the counts start
    // again.
    for (Shader& shader : made) shader = {shader.name};
    return taken;
}
