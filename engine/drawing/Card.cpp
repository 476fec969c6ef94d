#include "engine/drawing/Card.h"

#include <algorithm>

namespace Engine {
// ---- programs ----
static GLuint CompileShader(GLenum kind, string_view defines, string_view text) {
    string source = "#version 300 es\n"
                    "precision highp float; precision highp int; precision highp sampler2D; "
                    "precision highp sampler2DShadow;\n";
    source.append(defines).append(text);
    const char* start = source.c_str();
    GLuint shader = glCreateShader(kind);
    glShaderSource(shader, 1, &start, nullptr);
    glCompileShader(shader);
    GLint fine = 0;
    glGetShaderiv(shader, GL_COMPILE_STATUS, &fine);
    if (fine) return shader;
    char words[2000] = "";
    glGetShaderInfoLog(shader, sizeof words, nullptr, words);
    throw std::runtime_error(string("the graphics driver refuses a shader: ") + words);
}
Program::Program(string_view defines, string_view vertex, string_view fragment) : number(glCreateProgram()) {
    for (auto [kind, text] : {std::pair(GL_VERTEX_SHADER, vertex), std::pair(GL_FRAGMENT_SHADER, fragment)}) {
        GLuint shader = CompileShader(GLenum(kind), defines, text);
        glAttachShader(number, shader);
        glDeleteShader(shader);
    }
    glLinkProgram(number);
    GLint fine = 0;
    glGetProgramiv(number, GL_LINK_STATUS, &fine);
    if (!fine) throw std::runtime_error("the graphics driver can't link a shader");
}
GLint Program::Place(const char* name) const {
    for (auto& [known, place] : places)
        if (known == name) return place;
    return places.emplace_back(name, glGetUniformLocation(number, name)).second;
}

// ---- meshes ----
Placement Placed(const Mat4& place, Vec4 look) {
    Mat4 rows = glm::transpose(place);
    return {{rows[0], rows[1], rows[2]}, look};
}
CardMesh::CardMesh() {
    glGenVertexArrays(1, &state);
    glGenBuffers(1, &corners);
    glGenBuffers(1, &triangles);
    glBindVertexArray(state);
    glBindBuffer(GL_ARRAY_BUFFER, corners);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, triangles);
    auto at = [](std::size_t offset) { return reinterpret_cast<const void*>(offset); };
    glVertexAttribPointer(0, 3, GL_FLOAT, GL_FALSE, sizeof(Corner), at(offsetof(Corner, position)));
    glVertexAttribPointer(1, 4, GL_BYTE, GL_TRUE, sizeof(Corner), at(offsetof(Corner, normal)));
    glVertexAttribPointer(2, 4, GL_UNSIGNED_BYTE, GL_TRUE, sizeof(Corner), at(offsetof(Corner, color)));
    glVertexAttribIPointer(3, 4, GL_UNSIGNED_BYTE, sizeof(Corner), at(offsetof(Corner, bone)));
    for (GLuint place = 0; place < 8; ++place) {
        glEnableVertexAttribArray(place);
        glVertexAttribDivisor(place, place >= 4);
    }
}
CardMesh::~CardMesh() {
    glDeleteVertexArrays(1, &state);
    glDeleteBuffers(1, &corners);
    glDeleteBuffers(1, &triangles);
}
void CardMesh::Fill(const Solid& solid) {
    glBindVertexArray(state);
    glBindBuffer(GL_ARRAY_BUFFER, corners);
    glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(solid.corners.size() * sizeof(Corner)), solid.corners.data(),
                 GL_STATIC_DRAW);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, GLsizeiptr(solid.triangles.size() * sizeof(std::uint32_t)),
                 solid.triangles.data(), GL_STATIC_DRAW);
    indices = int(solid.triangles.size());
    low = solid.corners.empty() ? Vec3(0) : solid.corners.front().position;
    high = low;
    for (const Corner& corner : solid.corners) {
        low = glm::min(low, corner.position);
        high = glm::max(high, corner.position);
    }
}
void CardMesh::Draw(GLuint instanceBuffer, std::size_t first, std::size_t count) const {
    if (!indices || !count) return;
    glBindVertexArray(state);
    glBindBuffer(GL_ARRAY_BUFFER, instanceBuffer);
    for (GLuint row = 0; row < 4; ++row)
        glVertexAttribPointer(4 + row, 4, GL_FLOAT, GL_FALSE, sizeof(Placement),
                              reinterpret_cast<const void*>(first * sizeof(Placement) + row * sizeof(Vec4)));
    glDrawElementsInstanced(GL_TRIANGLES, indices, GL_UNSIGNED_INT, nullptr, GLsizei(count));
}

// ---- pictures ----
GLuint NewPicture(GLenum format, int width, int height, GLenum filter) {
    GLuint picture = 0;
    glGenTextures(1, &picture);
    glBindTexture(GL_TEXTURE_2D, picture);
    glTexStorage2D(GL_TEXTURE_2D, 1, format, width, height);
    for (GLenum side : {GL_TEXTURE_MIN_FILTER, GL_TEXTURE_MAG_FILTER})
        glTexParameteri(GL_TEXTURE_2D, side, GLint(filter));
    for (GLenum side : {GL_TEXTURE_WRAP_S, GL_TEXTURE_WRAP_T}) glTexParameteri(GL_TEXTURE_2D, side, GL_CLAMP_TO_EDGE);
    return picture;
}
CardCanvas::CardCanvas(int width, int height, int samples) : width(width), height(height) {
    picture = NewPicture(GL_RGBA8, width, height);
    glGenFramebuffers(1, &frame);
    glBindFramebuffer(GL_FRAMEBUFFER, frame);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, picture, 0);
    if (samples) {
        glGenFramebuffers(1, &smoothFrame);
        glBindFramebuffer(GL_FRAMEBUFFER, smoothFrame);
        glGenRenderbuffers(1, &smoothColor);
        glBindRenderbuffer(GL_RENDERBUFFER, smoothColor);
        glRenderbufferStorageMultisample(GL_RENDERBUFFER, samples, GL_RGBA8, width, height);
        glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_RENDERBUFFER, smoothColor);
    }
    glGenRenderbuffers(1, &depth);
    glBindRenderbuffer(GL_RENDERBUFFER, depth);
    glRenderbufferStorageMultisample(GL_RENDERBUFFER, samples, GL_DEPTH_COMPONENT24, width, height);
    glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, GL_RENDERBUFFER, depth);
    if (glCheckFramebufferStatus(GL_FRAMEBUFFER) != GL_FRAMEBUFFER_COMPLETE)
        throw std::runtime_error("the graphics driver can't draw a picture of this size");
}
CardCanvas::~CardCanvas() {
    for (GLuint each : {frame, smoothFrame}) glDeleteFramebuffers(1, &each);
    for (GLuint each : {depth, smoothColor}) glDeleteRenderbuffers(1, &each);
    glDeleteTextures(1, &picture);
}
void CardCanvas::Begin() const {
    glBindFramebuffer(GL_FRAMEBUFFER, smoothFrame ? smoothFrame : frame);
}
void CardCanvas::Finish() const {
    if (!smoothFrame) return;
    glBindFramebuffer(GL_READ_FRAMEBUFFER, smoothFrame);
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, frame);
    glBlitFramebuffer(0, 0, width, height, 0, 0, width, height, GL_COLOR_BUFFER_BIT, GL_NEAREST);
}
void CardCanvas::CopyTo(GLuint otherFrame) const {
    glBindFramebuffer(GL_READ_FRAMEBUFFER, frame);
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, otherFrame);
    glBlitFramebuffer(0, 0, width, height, 0, 0, width, height, GL_COLOR_BUFFER_BIT, GL_NEAREST);
}
Pixels CardCanvas::Read() const {
    return ReadFrame(frame, width, height);
}
Pixels ReadFrame(GLuint frame, int width, int height) {
    Pixels pixels{width, height, {}};
    auto row = long(width) * 4;
    vector<std::uint8_t> fromBelow(std::size_t(row * height));
    glBindFramebuffer(GL_READ_FRAMEBUFFER, frame);
    glReadPixels(0, 0, width, height, GL_RGBA, GL_UNSIGNED_BYTE, fromBelow.data());
    for (auto end = fromBelow.end(); end != fromBelow.begin(); end -= row)
        pixels.rgba.insert(pixels.rgba.end(), end - row, end);
    return pixels;
}
} // namespace Engine
