#include "engine/drawing/ShadowMap.h"

#include <glm/gtc/matrix_transform.hpp>

namespace Engine {
ShadowMap::ShadowMap() {
    for (Half* each : {&still, &moving}) {
        each->depth = NewPicture(GL_DEPTH_COMPONENT32F, size, size); // 16 bits are much slower in software
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_COMPARE_MODE, GL_COMPARE_REF_TO_TEXTURE);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_COMPARE_FUNC, GL_LEQUAL);
        glGenFramebuffers(1, &each->frame);
        glBindFramebuffer(GL_FRAMEBUFFER, each->frame);
        glFramebufferTexture2D(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, GL_TEXTURE_2D, each->depth, 0);
        GLenum none = GL_NONE;
        glDrawBuffers(1, &none);
    }
}
ShadowMap::~ShadowMap() {
    for (Half* each : {&still, &moving}) {
        glDeleteFramebuffers(1, &each->frame);
        glDeleteTextures(1, &each->depth);
    }
}
bool ShadowMap::Aim(const Shot& shot, Vec3 sunTo, float lowest) {
    Mat4 turn = glm::lookAt(Vec3(0), -sunTo, Vec3(0, 0, 1));
    Vec2 low(1e9f), high(-1e9f);
    float depth = 0;
    for (float floor : {0.f, lowest})
        for (Vec3 point : shot.CornersAt(floor)) {
            Vec3 seen(turn * Vec4(point, 1));
            low = glm::min(low, Vec2(seen));
            high = glm::max(high, Vec2(seen));
            depth += seen.z / 8;
        }
    Vec2 wanted = (high - low) * 0.5f + 1.f, at = (low + high) * 0.5f; // tops of things reach out of the ground's area
    bool covers = glm::all(glm::lessThanEqual(glm::abs(at - middle) + wanted, half));
    bool isSharp = glm::all(glm::lessThan(half, wanted * 1.5f));
    if (covers && isSharp && sunTo == sun) return false;
    // Some more than is needed, so that a walking player seldom leaves it; whole texels, so that shadows don't crawl.
    half = glm::ceil(wanted * 1.12f * 4.f) / 4.f;
    Vec2 texel = half * 2.f / float(size);
    middle = glm::round(at / texel) * texel;
    sun = sunTo;
    constexpr float room = 60;
    view = glm::ortho(middle.x - half.x, middle.x + half.x, middle.y - half.y, middle.y + half.y, depth - room,
                      depth + room) *
           turn;
    return true;
}
Mat4 ShadowMap::Lookup() const {
    return glm::translate(Mat4(1), Vec3(0.5f)) * glm::scale(Mat4(1), Vec3(0.5f)) * view;
}
void ShadowMap::BeginStill() const {
    glBindFramebuffer(GL_FRAMEBUFFER, still.frame);
    glViewport(0, 0, size, size);
    glClear(GL_DEPTH_BUFFER_BIT);
    glEnable(GL_SCISSOR_TEST);
    glScissor(2, 2, size - 4, size - 4); // the border stays empty: all beyond the map is lit
    glEnable(GL_POLYGON_OFFSET_FILL);
    glPolygonOffset(2.5f, 4);
}
void ShadowMap::BeginMoving() const {
    glDisable(GL_SCISSOR_TEST);
    glBindFramebuffer(GL_READ_FRAMEBUFFER, still.frame);
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, moving.frame);
    glBlitFramebuffer(0, 0, size, size, 0, 0, size, size, GL_DEPTH_BUFFER_BIT, GL_NEAREST);
    glBindFramebuffer(GL_FRAMEBUFFER, moving.frame);
    glViewport(0, 0, size, size);
    glEnable(GL_SCISSOR_TEST);
    glScissor(2, 2, size - 4, size - 4);
    glEnable(GL_POLYGON_OFFSET_FILL);
    glPolygonOffset(2.5f, 4);
}
void ShadowMap::End() const {
    glDisable(GL_SCISSOR_TEST);
    glDisable(GL_POLYGON_OFFSET_FILL);
}
} // namespace Engine
