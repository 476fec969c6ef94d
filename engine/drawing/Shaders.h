#pragma once
#include <string_view>

namespace Engine {
// Solids. A face has just two finished colours, in the sun and in shadow: the pixel only chooses between them.
constexpr std::string_view solidVertex = R"(
layout(location=0) in vec3 aPos;    layout(location=1) in vec4 aNormal;
layout(location=2) in vec4 aColor;  layout(location=3) in uvec4 aKind;    // bone, tint, glow, shade
layout(location=4) in vec4 iRow0;   layout(location=5) in vec4 iRow1;     // rows of the world matrix
layout(location=6) in vec4 iRow2;   layout(location=7) in vec4 iLook;     // pose row, tint row, glow, alpha
uniform mat4 uView, uShadow;  uniform vec3 uEye, uSunTo, uSun, uSky, uGround;
uniform vec4 uFog;                                                        // from, to, most, rim
uniform float uShade;                                                     // how dark shadows are
uniform sampler2D uPoses, uTints;
flat out vec4 vDark;  flat out vec3 vLit;  out vec3 vShadow;  out float vFog;
vec3 Tone(vec3 c) { c = sqrt(c); return min(c, c * 0.62 + 0.36); }        // shoulder for light colours
void main() {
    vec4 p = vec4(aPos, 1.0);  vec3 n = aNormal.xyz, c = aColor.rgb;
#ifdef FIGURE
    ivec2 at = ivec2(int(aKind.x) * 3, int(iLook.x));
    vec4 a = texelFetch(uPoses, at, 0), b = texelFetch(uPoses, at + ivec2(1, 0), 0),
         d = texelFetch(uPoses, at + ivec2(2, 0), 0);
    p.xyz = vec3(dot(a, p), dot(b, p), dot(d, p));
    n = vec3(dot(a.xyz, n), dot(b.xyz, n), dot(d.xyz, n));
    if (aKind.y > 0u && iLook.y > 0.0)
        c = texelFetch(uTints, ivec2(int(aKind.y), int(iLook.y)), 0).rgb * (float(aKind.w) / 255.0);
#endif
    vec3 w = vec3(dot(iRow0, p), dot(iRow1, p), dot(iRow2, p));
    gl_Position = uView * vec4(w, 1.0);
#ifndef DEPTH
    n = normalize(vec3(dot(iRow0.xyz, n), dot(iRow1.xyz, n), dot(iRow2.xyz, n)));
    c *= c;                                                               // colours are stored with gamma 2
    float rim = 1.0 - max(dot(n, normalize(uEye - w)), 0.0), glow = min(float(aKind.z) / 255.0 + iLook.z, 1.0);
    vec3 sky = c * mix(uGround, uSky, n.y * 0.5 + 0.5)
             + (0.25 + 0.75 * c) * uSky * rim * rim * rim * uFog.w * max(n.y + 0.35, 0.0);
    sky = mix(sky, c * 1.5, glow);
    vLit = Tone(sky + c * uSun * max(dot(n, uSunTo), 0.0) * (1.0 - glow));
    vDark = vec4(mix(vLit, Tone(sky), uShade), aColor.a * iLook.w);
    vShadow = (uShadow * vec4(w + n * 0.05, 1.0)).xyz;
    vFog = clamp((distance(uEye, w) - uFog.x) / (uFog.y - uFog.x), 0.0, 1.0) * uFog.z;
#endif
}
)";
constexpr std::string_view solidFragment = R"(
#ifdef DEPTH
void main() {}
#else
flat in vec4 vDark;  flat in vec3 vLit;  in vec3 vShadow;  in float vFog;
uniform sampler2DShadow uShadowMap;  uniform vec3 uFogColor;  uniform float uTexel;  out vec4 oColor;
void main() {
    float t = uTexel, s = texture(uShadowMap, vShadow + vec3(-t, -0.4 * t, 0));
#ifdef SOFT
    s = (s + texture(uShadowMap, vShadow + vec3(0.4 * t, -t, 0)) + texture(uShadowMap, vShadow + vec3(t, 0.4 * t, 0))
           + texture(uShadowMap, vShadow + vec3(-0.4 * t, t, 0))) * 0.25;
#endif
    oColor = vec4(mix(mix(vDark.rgb, vLit, s), uFogColor, vFog), vDark.a);
}
#endif
)";

// Contact shadows, rings, arcs: colours without light. The instance's look is a colour that multiplies.
constexpr std::string_view softVertex = R"(
layout(location=0) in vec3 aPos;   layout(location=2) in vec4 aColor;
layout(location=4) in vec4 iRow0;  layout(location=5) in vec4 iRow1;
layout(location=6) in vec4 iRow2;  layout(location=7) in vec4 iLook;
uniform mat4 uView;  out vec4 vColor;
void main() {
    vec4 p = vec4(aPos, 1.0);
    gl_Position = uView * vec4(dot(iRow0, p), dot(iRow1, p), dot(iRow2, p), 1.0);
    vColor = aColor * iLook;
}
)";
constexpr std::string_view softFragment = R"(
in vec4 vColor;  out vec4 oColor;
void main() { oColor = vColor; }
)";

// Pictures and letters; all colours are multiplied by their alpha already.
constexpr std::string_view pictureVertex = R"(
layout(location=0) in vec3 aPos;  layout(location=1) in vec4 aColor;  layout(location=2) in vec2 aUv;
uniform mat4 uView;  out vec4 vColor;  out vec2 vUv;
void main() { gl_Position = uView * vec4(aPos, 1.0);  vColor = aColor;  vUv = aUv; }
)";
constexpr std::string_view pictureFragment = R"(
in vec4 vColor;  in vec2 vUv;  uniform sampler2D uPicture;  out vec4 oColor;
void main() { oColor = texture(uPicture, vUv) * vColor; }
)";
} // namespace Engine
