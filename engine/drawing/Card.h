#pragma once
// What the renderer keeps on the graphics card. Only files that draw include this.
#include <GLES3/gl3.h>

#include "engine/drawing/Raster.h"
#include "engine/drawing/Solid.h"

namespace Engine {
class Program {
public:
    Program(string_view defines, string_view vertex, string_view fragment); // an exception with the driver's own words
    ~Program() { glDeleteProgram(number); }
    Program(const Program&) = delete;
    void Use() const { glUseProgram(number); }
    void Set(const char* name, int value) const { glUniform1i(Place(name), value); }
    void Set(const char* name, float value) const { glUniform1f(Place(name), value); }
    void Set(const char* name, Vec3 value) const { glUniform3fv(Place(name), 1, &value.x); }
    void Set(const char* name, Vec4 value) const { glUniform4fv(Place(name), 1, &value.x); }
    void Set(const char* name, const Mat4& value) const { glUniformMatrix4fv(Place(name), 1, GL_FALSE, &value[0][0]); }

private:
    GLint Place(const char* name) const;
    GLuint number;
    mutable vector<std::pair<const char*, GLint>> places; // by the address of the name
};

// One solid in one place. Sixty-four bytes, as the shaders read them.
struct Placement {
    Vec4 rows[3]; // of the world matrix
    Vec4 look;    // pose row, tint row, glow, alpha; of soft shapes the colour
};
Placement Placed(const Mat4& place, Vec4 look = {0, 0, 0, 1});

// What is drawn with one state of the card, in this order. Shadows goes into the shadow map.
enum class Pass { Shadows, FigureShadows, Figures, Bodies, Soft, Missing, Glass, Count };

class CardMesh {
public:
    CardMesh();
    explicit CardMesh(const Solid& solid) : CardMesh() { Fill(solid); }
    ~CardMesh();
    CardMesh(const CardMesh&) = delete;
    void Fill(const Solid& solid);
    void Draw(GLuint instanceBuffer, std::size_t first, std::size_t count) const;
    bool IsEmpty() const { return indices == 0; }
    Vec3 low{0}, high{0}; // the box around it

    vector<Placement> instances[int(Pass::Count)]; // of this picture
    std::size_t firsts[int(Pass::Count)]{};        // where they begin in the card's buffer

private:
    GLuint state = 0, corners = 0, triangles = 0;
    int indices = 0;
};

Pixels ReadFrame(GLuint frame, int width, int height);                              // what was drawn there
GLuint NewPicture(GLenum format, int width, int height, GLenum filter = GL_LINEAR); // nothing is in it yet

// A picture that can be drawn into and read from.
class CardCanvas {
public:
    CardCanvas(int width, int height, int samples = 0);
    ~CardCanvas();
    CardCanvas(const CardCanvas&) = delete;
    void Begin() const;  // draws go here from now on
    void Finish() const; // smooths what was drawn: only then its picture can be read
    void CopyTo(GLuint otherFrame) const;
    Pixels Read() const;
    GLuint Picture() const { return picture; }
    int width, height;

private:
    GLuint frame = 0, picture = 0, depth = 0, smoothFrame = 0, smoothColor = 0;
};
} // namespace Engine
