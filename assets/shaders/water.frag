// An endless plane at height 0, seen through where the ground is near.
in vec2 place;
in vec3 way;
out vec4 result;
uniform vec3 eye;
uniform vec2 nearAndFar;
uniform float time;
uniform vec2 waveWay;  // where the waves go
uniform float hasWaves;
uniform vec3 deep;
uniform vec3 open;
uniform vec3 shallow;
uniform vec3 foam;
uniform vec3 horizon;
uniform highp sampler2D depths;
uniform sampler2D ripples;

void main() {
    if (way.y >= -1e-5) discard;
    float depth = -eye.y / way.y;
    float scene = texture(depths, place).r;
    float ground = nearAndFar.x * nearAndFar.y / (nearAndFar.y - scene * (nearAndFar.y - nearAndFar.x));
    if (scene < 1.0 && ground < depth) discard;

    vec3 p = eye + way * depth;
    float thickness = scene >= 1.0 ? 50.0 : max(0.0, -eye.y - way.y * ground);
    float slant = length(way);
    float distance = slant * depth;
    vec3 toEye = way / -slant;

    vec2 q = vec2(p.z * waveWay.x - p.x * waveWay.y, dot(p.xz, waveWay) - time * 1.2);
    float beat = q.y * 0.55 + sin(q.x * 0.21) * 1.3;
    float near = hasWaves * clamp(1.0 - distance / 130.0, 0.0, 1.0);
    float swell = (sin(beat) + sin(q.y * 0.23 - q.x * 0.17 + time * 0.4)) * 0.5 * near;
    vec3 n = vec3(cos(q.x * 0.9 + q.y * 0.4) * 0.05 * near, 1.0, cos(beat) * 0.09 * near);

    vec3 c = mix(open, deep, 0.22 - swell * 0.26);
    c = mix(shallow, c, smoothstep(0.1, 3.0, thickness));
    vec2 drift = vec2(sin(q.y * 0.45 + time * 0.8), sin(q.x * 0.5 - time * 0.6)) * 0.22;
    float lines = texture(ripples, (q * 0.5 + drift + vec2(0.0, swell * 0.3)) / 8.0).r * 0.5;
    float crest = smoothstep(-0.15, 0.75, swell + 0.35 * sin(q.x * 0.31 + q.y * 0.12));
    float detail = clamp(1.0 - distance / 90.0, 0.0, 1.0) * hasWaves;
    c = mix(c, mix(open, foam, 0.7), (1.0 - smoothstep(0.02, 0.05 + 0.07 * crest, lines)) * detail * crest * 0.7);

    float shade = sunlight(p);
    c *= mix(vec3(0.62, 0.72, 0.86), vec3(1.0), shade);

    float mirror = 1.0 - clamp(dot(n, toEye), 0.0, 1.0);
    mirror *= mirror;
    c = mix(c, horizon, mirror * mirror * 0.55);
    float glare = clamp(dot(n, normalize(toEye + sunDirection)), 0.0, 1.0);
    c += sunColour * pow(glare, 160.0) * shade * 0.5;

    // Seen from low above, far waves glitter.
    float wobble = sin(q.x * 1.7 + time) + sin(q.y * 2.3 - time * 1.4);
    float glint = smoothstep(0.8, 1.0, textureLod(ripples, q * 0.06, 0.0).r) * smoothstep(0.9, 1.5, wobble);
    float low = (1.0 - smoothstep(0.04, 0.12, toEye.y)) * (1.0 - smoothstep(80.0, 220.0, distance)) * hasWaves;
    c += sunColour * glint * low * shade;

    float edge = thickness + wobble * 0.05;
    float shore = 1.0 - smoothstep(0.12, 0.2, edge);
    float second = smoothstep(0.5, 0.55, edge) * (1.0 - smoothstep(0.6, 0.68, edge)) * 0.6;
    float white = clamp(shore + second, 0.0, 1.0);
    c = mix(c, foam, white * mix(0.75, 1.0, shade));

    c = mix(c, horizon, smoothstep(90.0, 400.0, distance));
    result = vec4(c, max(smoothstep(0.0, 1.6, thickness) * 0.45 + 0.55, white));
}
