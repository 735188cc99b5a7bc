#include "engine/display/Programs.h"

namespace engine {

namespace {

using Features = Programs::Features;

constexpr std::pair<bool Features::*, const char*> kMacros[] = {
    {&Features::textured, "TEXTURED"}, {&Features::grey, "GREY"},
    {&Features::masked, "MASKED"},     {&Features::maskShape, "MASK_SHAPE"},
    {&Features::twoTone, "TWO_TONE"},  {&Features::lit, "LIT"},
    {&Features::opaque, "OPAQUE"},     {&Features::fog, "FOG"},
    {&Features::sheen, "SHEEN"},       {&Features::hull, "HULL"},
    {&Features::lookup, "LOOKUP"},     {&Features::vignette, "VIGNETTE"},
};

constexpr const char* kFragmentStart = R"(
precision highp float;
uniform sampler2D uTexture;
uniform sampler2D uSecond;
out vec4 result;

vec4 Finished(vec4 color)
{
#if GREY
    // From Ink to a pale Grey, so that what is switched off keeps the game's outlines.
    float light = dot(color.rgb, vec3(0.3, 0.59, 0.11));
    color.rgb = color.a * vec3(0.13, 0.12, 0.31) + light * vec3(0.7, 0.7, 0.6);
#endif
    return color;
}
)";

constexpr const char* kCanvasVertex = R"(
layout(location = 0) in vec4 aPosition;
layout(location = 1) in vec4 aColor;
layout(location = 2) in vec2 aUv;
layout(location = 3) in vec4 aSecondColor;
out vec4 vColor;
out vec2 vUv;
out vec4 vSecondColor;

void main()
{
    gl_Position = aPosition;
    vColor = aColor;
    vUv = aUv;
    vSecondColor = aSecondColor;
}
)";

constexpr const char* kCanvasFragment = R"(
in vec4 vColor;
in vec2 vUv;
in vec4 vSecondColor;

void main()
{
    vec4 color = vColor;
#if TWO_TONE
    // Blue ink is neither of the two tones, and keeps its colour.
    vec4 texel = texture(uTexture, vUv);
    color = vColor * texel.g + vSecondColor * (texel.a - texel.g);
    color = mix(color, texel * vColor.a, clamp(6.0 * (texel.b - texel.g) / max(texel.a, 0.004), 0.0, 1.0));
#elif TEXTURED
    color *= texture(uTexture, vUv);
#endif
#if MASKED
    color *= texelFetch(uSecond, ivec2(gl_FragCoord.xy), 0).r;
#endif
#if MASK_SHAPE
    color = color.aaaa;
#endif
    result = Finished(color);
}
)";

constexpr const char* kSpaceVertex = R"(
layout(location = 0) in vec3 aPosition;
layout(location = 1) in vec4 aColor;
layout(location = 2) in vec2 aUv;
layout(location = 3) in vec3 aNormal;
uniform mat4 uToClip;
uniform mat4x3 uToEye;
uniform mat4x3 uNormalToWorld;
uniform vec4 uColor;
uniform vec2 uOffset;
uniform vec3 uTowardsLight;
uniform vec4 uLight;
uniform vec4 uShade;
uniform vec2 uHullWidth;
out vec4 vColor;
out vec2 vUv;
out vec3 vFromEye;

void main()
{
    gl_Position = uToClip * vec4(aPosition, 1.0);
    vUv = aUv + uOffset;
    vFromEye = uToEye * vec4(aPosition, 1.0);
#if HULL
    vec4 along = uToClip * vec4(aNormal, 0.0);
    vec2 outwards = (along.xy * gl_Position.w - gl_Position.xy * along.w) / uHullWidth;
    gl_Position.xy += outwards / max(length(outwards), 1e-9) * uHullWidth * gl_Position.w;
    vec4 color = uColor;
#else
    vec4 color = uColor * aColor;
#endif
#if LIT
    // All that faces the light fairly well has its own colour, as the ground must.
    float facing = dot(normalize(uNormalToWorld * vec4(aNormal, 0.0)), uTowardsLight);
    color.rgb *= mix(uShade.rgb, uLight.rgb, smoothstep(-0.3, 0.75, facing));
#endif
#if OPAQUE
    color.a = 1.0;
#endif
    vColor = vec4(color.rgb * color.a, color.a);
}
)";

constexpr const char* kSpaceFragment = R"(
uniform vec4 uEmission;
// 0 adds the colour to what lies behind it.
uniform float uHiding;
// The band's direction, in one over pixels, and how far it has come.
uniform vec3 uSheen;
uniform vec3 uTowardsLight;
uniform vec4 uExponentialFogParams;
uniform vec4 uExponentialFogColorOpacity;
uniform vec4 uDirectionalInscatteringColorRadius;
uniform vec4 uDirectionalInscatteringStartFalloffAndInscatterFalloff;
in vec4 vColor;
in vec2 vUv;
in vec3 vFromEye;

// The fog thins out upwards, so its density is averaged over the heights that the line of sight passes.
vec4 Fogged(vec4 color)
{
    vec4 fog = uExponentialFogParams;
    vec4 glow = uDirectionalInscatteringColorRadius;
    vec4 falloffs = uDirectionalInscatteringStartFalloffAndInscatterFalloff;
    float range = length(vFromEye);
    float rise = max(fog.y * vFromEye.y, -100.0);
    float density = fog.x * (abs(rise) > 0.01 ? (1.0 - exp2(-rise)) / rise : log(2.0));

    float depth = max(range - fog.z, 0.0);
    float clearness = exp2(-density * depth * min(depth * falloffs.z, 1.0));
    clearness = max(clearness, uExponentialFogColorOpacity.w);
    float towardsLight = pow(max(dot(vFromEye / range, uTowardsLight), 1e-6), glow.w);
    float scattered = 1.0 - exp2(-density * max(range - falloffs.x, 0.0) * falloffs.y);

    vec3 added = uExponentialFogColorOpacity.rgb * (1.0 - clearness) + glow.rgb * towardsLight * scattered;
    return vec4(color.rgb * clearness + added * color.a * uHiding, color.a);
}

void main()
{
    vec4 color = vColor;
#if TEXTURED
    color *= texture(uTexture, vUv);
#if OPAQUE
    if (color.a < 0.5)
        discard;
    color /= color.a;
#endif
#endif
    color.rgb += uEmission.rgb * color.a;
#if SHEEN
    float fromBand = abs(fract(dot(gl_FragCoord.xy, uSheen.xy) - uSheen.z) - 0.5);
    color.rgb = mix(color.rgb, color.aaa, 0.55 * (1.0 - smoothstep(0.04, 0.09, fromBand)));
#endif
#if FOG
    color = Fogged(color);
#endif
    result = Finished(vec4(color.rgb, color.a * uHiding));
}
)";

constexpr const char* kCoverVertex = R"(
out vec2 vPlace;

void main()
{
    vPlace = vec2(gl_VertexID & 1, gl_VertexID >> 1) * 2.0;
    gl_Position = vec4(vPlace * 2.0 - 1.0, 0.9999, 1.0);
}
)";

constexpr const char* kCoverFragment = R"(
// The share of the texture that is shown.
uniform vec2 uExtent;
uniform vec4 uVignetteColor;
// Where it starts, where it is full, and how much of it the top edge is spared.
uniform vec3 uVignette;
in vec2 vPlace;

vec3 LookedUp(vec3 color)
{
    vec2 size = vec2(textureSize(uSecond, 0));
    vec3 cell = min(color, 1.0) * (size.y - 1.0);
    vec2 lower = cell.rg + 0.5 + vec2(floor(cell.b) * size.y, 0.0);
    return mix(texture(uSecond, lower / size).rgb, texture(uSecond, (lower + vec2(size.y, 0.0)) / size).rgb,
               fract(cell.b));
}

void main()
{
    vec4 color = texture(uTexture, vPlace * uExtent);
#if LOOKUP
    color.rgb = LookedUp(color.rgb / max(color.a, 1e-4)) * color.a;
#endif
#if VIGNETTE
    float fromCenter = length(vPlace - 0.5) * sqrt(2.0);
    float share = smoothstep(0.0, 1.0, (fromCenter - uVignette.x) / max(uVignette.y - uVignette.x, 1e-4));
    share *= uVignetteColor.a * (1.0 - uVignette.z * smoothstep(0.5, 1.0, vPlace.y));
    color.rgb = mix(color.rgb, uVignetteColor.rgb * color.a, share);
#endif
    result = Finished(color);
}
)";

struct Sources {
    const char* vertex;
    const char* fragment;
};

// In the order of the kinds.
constexpr Sources kSources[] = {
    {kCanvasVertex, kCanvasFragment},
    {kSpaceVertex, kSpaceFragment},
    {kCoverVertex, kCoverFragment},
};

std::string HeaderFor(Features features)
{
    std::string header = "#version 300 es\n";
    for (const auto& [feature, macro] : kMacros)
        header += std::string("#define ") + macro + (features.*feature ? " 1\n" : " 0\n");
    return header;
}

} // namespace

const gl::Program& Programs::Use(Kind kind, Features features)
{
    auto found = m_programs.find({kind, features});
    if (found == m_programs.end()) {
        const std::string header = HeaderFor(features);
        const Sources& sources = kSources[static_cast<int>(kind)];
        found = m_programs
                    .try_emplace({kind, features}, header + sources.vertex, header + kFragmentStart + sources.fragment)
                    .first;
    }
    const gl::Program& program = found->second;
    program.Use();
    glUniform1i(program.Find("uSecond"), kSecondUnit);
    return program;
}

} // namespace engine
