#include "engine/render/GroundPass.h"

#include "engine/render/FrameBlock.h"

namespace Engine {
namespace {

constexpr std::string_view SurfaceVertexText = R"(
layout(location = 0) in vec3 position;
layout(location = 1) in vec3 normal;
uniform mat4 toWorld;
uniform mat4 normalToWorld;
uniform vec4 color;
uniform float pattern;  // copies a unit
uniform float gloss;
out vec2 patternPlace;
out vec3 lit;
#ifdef OPENING
out vec2 fromOpening;
#endif

void main() {
    vec4 place = toWorld * vec4(position, 1.0);
    vec3 n = normalize(mat3(normalToWorld) * normal);
    lit = color.rgb * LightOn(n) + gloss * GlossOn(n, normalize(eye.xyz - place.xyz), 24.0);
    patternPlace = (place.xz + vec2(0.0, place.y)) * pattern;
#ifdef OPENING
    fromOpening = (place.xz - opening.xy) / opening.z;
#endif
    gl_Position = viewProjection * place;
}
)";

constexpr std::string_view SurfaceFragmentText = R"(
uniform sampler2D patterns;
uniform sampler2D shadows;
uniform float shadowed;
in vec2 patternPlace;
in vec3 lit;
#ifdef OPENING
in vec2 fromOpening;
#endif
out vec4 result;

void main() {
    float shade = texture(shadows, gl_FragCoord.xy * pixel.xy).r * shadowed;
#ifdef OPENING
    float outside = length(fromOpening) - 1.0;
    // The rim covers this edge.
    if (outside < rim.w * 0.4) discard;
    // It stands on the ground and keeps some light from it.
    float beside = max(1.0 - (outside - rim.w) / (rim.w * 3.0), 0.0);
    shade = max(shade, beside * beside * 0.6);
#endif
    // The lamp hangs over the far left of the picture.
    vec2 fromLamp = gl_FragCoord.xy * pixel.xy - vec2(0.3, 0.75);
    vec3 light = lit * (1.07 - 0.24 * dot(fromLamp, fromLamp));
    vec3 base = texture(patterns, patternPlace).rgb;
    result = vec4(base * sqrt(light * mix(vec3(1.0), vec3(0.22, 0.29, 0.50), shade)), 1.0);
}
)";

// Whether what is seen through a point of the ground may be part of the opening.
constexpr std::string_view OnGroundText = R"(
bool OnGround(vec3 place) {
    vec2 through = eye.xz + (place.xz - eye.xz) * (eye.y / (eye.y - place.y));
    int count = int(bounce.w);
    for (int i = 0; i < count; ++i) {
        if (all(greaterThan(through, ground[i].xy)) && all(lessThan(through, ground[i].zw))) return true;
    }
    return count == 0;
}
)";

// Both parts of the opening are made for a radius of 1 and placed by the shader.
constexpr std::string_view WallVertexText = R"(
layout(location = 0) in vec3 position;
layout(location = 1) in vec3 normal;
out vec2 around;
out float depth;
out vec3 place;

void main() {
    depth = -position.y;
    around = position.xz;
    place = vec3(opening.x, 0.0, opening.y) + position * vec3(opening.z, opening.w, opening.z);
    gl_Position = viewProjection * vec4(place, 1.0);
}
)";

constexpr std::string_view WallFragmentText = R"(
in vec2 around;
in float depth;
in vec3 place;
out vec4 result;

void main() {
    if (!OnGround(place)) discard;
    // The light comes from the player's side here, or all that he sees of the wall would lie in the dark.
    float lit = dot(around, normalize(vec2(-sun.x, sun.z))) * 0.5 + 0.5;
    float light = lit * lit * (1.0 - smoothstep(0.0, 0.9, depth));
    // Folds that wind slowly down, as in a throat.
    float fold = sin(atan(around.y, around.x) * 5.0 + depth * 5.0 - pixel.z * 0.9);
    light *= 1.25 + 0.32 * fold;
    result = vec4(sqrt(mix(bottom.rgb, wall.rgb, light)), 1.0);
}
)";

constexpr std::string_view RimVertexText = R"(
layout(location = 0) in vec3 position;  // y and the way outwards in rim widths
layout(location = 1) in vec3 normal;
out vec3 fragmentNormal;
out vec3 toEye;
out vec2 direction;
out vec3 place;

void main() {
    direction = position.xz;
    vec2 outwards = position.xz;
    float across = length(outwards) - 1.0;
    vec2 around = outwards / (across + 1.0) * (1.0 + across * rim.w);
    place = vec3(opening.x, 0.0, opening.y) + vec3(around.x, position.y * rim.w, around.y) * opening.z;
    fragmentNormal = normal;
    toEye = eye.xyz - place;
    gl_Position = viewProjection * vec4(place, 1.0);
}
)";

constexpr std::string_view RimFragmentText = R"(
in vec3 fragmentNormal;
in vec3 toEye;
in vec2 direction;
in vec3 place;
out vec4 result;

void main() {
    if (!OnGround(place)) discard;
    vec3 n = normalize(fragmentNormal);
    float along = fract(atan(direction.x, direction.y) / 6.2831853 - pixel.w + 1.0);
    vec3 rimColor = mix(rim.rgb, filledRim.rgb, smoothstep(0.0, 0.004, filledRim.w - along));
    // Plump: its flanks take the colour of the shade.
    vec3 lit = rimColor * LightOn(n) * mix(vec3(0.42, 0.52, 0.80), vec3(1.0), smoothstep(0.1, 0.95, n.y));
    lit += 0.3 * GlossOn(n, normalize(toEye), 20.0);
    result = vec4(sqrt(min(lit, 1.0)), 1.0);
}
)";

std::string SurfaceText(std::string_view rest, bool hasOpening) {
    return std::string(hasOpening ? "#define OPENING\n" : "") + std::string(FrameText) + std::string(rest);
}

std::string OpeningText(std::string_view rest) {
    return std::string(FrameText) + std::string(OnGroundText) + std::string(rest);
}

constexpr int Segments = 64;

// Turns a profile (x: distance from the axis, y: height) round the axis. Normals point to the profile's
// right.
Mesh Turned(std::span<const Vec2> profile) {
    Mesh mesh;
    for (int i = 0; i <= Segments; ++i) {
        float angle = 2 * Pi * i / Segments;
        float x = std::cos(angle), z = std::sin(angle);
        for (size_t j = 0; j < profile.size(); ++j) {
            Vec2 along = profile[std::min(j + 1, profile.size() - 1)] - profile[j > 0 ? j - 1 : 0];
            Vec2 out = glm::normalize(Vec2(along.y, -along.x));
            mesh.vertices.push_back(
                {{profile[j].x * x, profile[j].y, profile[j].x * z}, {out.x * x, out.y, out.x * z}, {}});
        }
    }
    const int rings = static_cast<int>(profile.size());
    for (int i = 0; i < Segments; ++i) {
        for (int j = 0; j + 1 < rings; ++j) {
            const int a = i * rings + j;
            for (int corner : {0, 1, rings, rings, 1, rings + 1})
                mesh.indices.push_back(static_cast<uint16_t>(a + corner));
        }
    }
    return mesh;
}

Mesh WallMesh() {
    const Vec2 profile[] = {{1, 0}, {1, -0.5f}, {1, -1}, {0, -1}};
    return Turned(profile);
}

// Half an ellipse, lying: from just inside the opening over the top to the ground outside.
Mesh RimMesh() {
    Vec2 profile[9];
    for (int i = 0; i < 9; ++i) {
        float angle = Pi * i / 8;
        profile[i] = {1.5f + 0.5f * std::cos(angle), 0.35f * std::sin(angle) - 0.02f};
    }
    return Turned(profile);
}

}  // namespace

GroundPass::UploadedMesh::UploadedMesh(const Mesh& mesh) : count(static_cast<int>(mesh.indices.size())) {
    vertices.Store(std::span(mesh.vertices));
    indices.Store(std::span(mesh.indices));
    layout.Read(vertices, sizeof(Vertex),
                {{0, 3, GlNumber::Float, offsetof(Vertex, position)},
                 {1, 3, GlNumber::Float, offsetof(Vertex, normal)}});
    layout.ReadIndices(indices);
}

GroundPass::SurfaceProgram::SurfaceProgram(bool hasOpening)
    : program("surfaces", SurfaceText(SurfaceVertexText, hasOpening),
              SurfaceText(SurfaceFragmentText, hasOpening)),
      toWorld(program.Uniform("toWorld")),
      normalToWorld(program.Uniform("normalToWorld")),
      color(program.Uniform("color")),
      pattern(program.Uniform("pattern")),
      gloss(program.Uniform("gloss")),
      shadowed(program.Uniform("shadowed")) {
    program.SetBlock("Frame", FrameBlock::Slot);
    program.SetSampler("patterns", 0);
    program.SetSampler("shadows", 1);
}

GroundPass::GroundPass()
    : wallProgram_("opening's wall", SurfaceText(WallVertexText, true), OpeningText(WallFragmentText)),
      rimProgram_("opening's rim", SurfaceText(RimVertexText, true), OpeningText(RimFragmentText)),
      plain_(IVec2(1, 1), GlFormat::Rgba),
      wall_(WallMesh()),
      rim_(RimMesh()) {
    wallProgram_.SetBlock("Frame", FrameBlock::Slot);
    rimProgram_.SetBlock("Frame", FrameBlock::Slot);
    const uint8_t white[] = {255, 255, 255, 255};
    plain_.Write({0, 0}, {1, 1}, white);
}

void GroundPass::DrawSurfaces(const RenderWorld& world, const GlTexture& shadows) {
    shadows.Bind(1);
    for (bool pierced : {true, false}) {
        const SurfaceProgram& program = pierced ? pierced_ : whole_;
        program.program.Use();
        for (const RenderWorld::Surface& surface : world.Surfaces()) {
            const Material& material = surface.material;
            bool open = material.hasOpening && world.opening.radius > 0;
            if (!surface.mesh || !surface.visible || open != pierced) continue;
            const UploadedMesh& mesh =
                meshes_.Get(surface.mesh, [](const Mesh& m) { return UploadedMesh(m); });
            if (material.pattern) {
                patterns_
                    .Get(material.pattern,
                         [](const Picture& p) {
                             return GlTexture::Of(p, GlFormat::Rgba, {.mipmaps = true, .repeat = true});
                         })
                    .Bind(0);
            } else {
                plain_.Bind(0);
            }
            GlProgram::Set(program.toWorld, surface.toWorld);
            GlProgram::Set(program.normalToWorld, glm::transpose(glm::inverse(surface.toWorld)));
            GlProgram::Set(program.color, LinearLight(material.color));
            GlProgram::Set(program.shadowed, material.takesShadows ? 1.0f : 0.0f);
            GlProgram::Set(program.pattern, 1 / material.patternSize);
            GlProgram::Set(program.gloss, material.gloss);
            mesh.layout.DrawIndexed(0, mesh.count);
        }
    }
}

void GroundPass::DrawOpening() const {
    wallProgram_.Use();
    wall_.layout.DrawIndexed(0, wall_.count);
    rimProgram_.Use();
    rim_.layout.DrawIndexed(0, rim_.count);
}

void GroundPass::Sweep() {
    meshes_.Sweep();
    patterns_.Sweep();
}

}  // namespace Engine
