// A net over the view below the horizon: what changes slowly across the sea is reckoned at its knots.
uniform vec3 forward;
uniform vec3 right;  // to the edge of the view, a metre deep
uniform vec3 up;
uniform vec2 swellWay, swellWayBefore;  // where the swell goes, and the one that dies down after a turn of the wind
uniform vec2 swellStrengths;            // of the two
uniform float rippleStrength;
uniform vec2 speeds;             // metres a second
uniform float lowest;  // of the horizon, -1 to 1

out vec3 way;     // from the eye, a metre deep
out vec4 waves;   // how bright the swell is, the light on its crests, wobble of the shore, share of the small waves
out vec4 shine;   // drift of the small waves, mirrored sky, how deep the surf breaks
out vec2 lane;    // how much foam drifts there, how bright the light on crests and shoals can be

const int across = 40, high = 30;

// Ships ride on it: WaterSurface reckons the same.
float swellOf(vec2 way, vec2 place) {
    vec2 q = vec2(place.y * way.x - place.x * way.y, dot(place, way) - time * speeds.y);
    return sin(q.y * 0.5 + sin(q.x * 0.13) * 1.3 + sin(q.x * 0.07 + q.y * 0.05) * 2.0);
}

void main() {
    int cell = gl_VertexID / 6, corner = gl_VertexID - cell * 6;
    int x = cell % across + (corner == 1 || corner == 2 || corner == 4 ? 1 : 0);
    int y = cell / across + (corner >= 2 && corner != 3 ? 1 : 0);
    float v = float(y) / float(high);
    v = 1.0 - (1.0 - v) * (1.0 - v);  // closer together towards the horizon
    vec2 at = vec2(float(x) / float(across) * 2.0 - 1.0, mix(-1.0, lowest, v));
    way = forward + right * at.x + up * at.y;
    gl_Position = vec4(at, 1.0, 1.0);

    vec3 to = vec3(way.x, min(way.y, -0.01), way.z);
    float depth = -eye.y / to.y;
    vec3 p = eye + to * depth;
    float distance = length(to) * depth;
    vec3 toEye = -normalize(to);
    float near = clamp(1.0 - distance / 130.0, 0.0, 1.0);
    float swell = swellOf(swellWay, p.xz) * swellStrengths.x;
    if (swellStrengths.y > 0.0) swell += swellOf(swellWayBefore, p.xz) * swellStrengths.y;
    swell *= near;
    float clouds = sin(p.x * 0.06 + time * 0.1 + sin(p.z * 0.05) * 1.5) * sin(p.z * 0.07 + 1.0);  // their shadows
    float crest = smoothstep(0.0, 0.9, swell * (0.7 + 0.5 * sin(p.x * 0.2 + p.z * 0.09 - time * 0.2)));
    float banks = sin(p.x * 0.051 + sin(p.z * 0.037) * 1.7) * sin(p.z * 0.058 + sin(p.x * 0.031) * 1.4);  // and deeps
    float ripples = clamp(1.2 - distance / 90.0, 0.0, 1.0) * rippleStrength;
    waves = vec4(0.66 + 0.24 * swell + 0.16 * clouds + 0.42 * banks, crest * 1.44 - 10.0 + min(ripples, 1.0) * 3.7,
                 (sin(p.x * 1.7 + time) + sin(p.z * 2.3 - time * 1.4)) * near, ripples);

    // Long lines of foam go the way of the wind.
    vec2 along = vec2(p.z * swellWay.x - p.x * swellWay.y, dot(p.xz, swellWay) - time * 0.35);
    float line = sin(along.x * 0.16 + sin(along.y * 0.05) * 1.9 + sin(along.y * 0.017 + along.x * 0.02) * 2.0);
    lane.x = smoothstep(0.8, 1.0, line) * smoothstep(-0.1, 0.7, sin(along.y * 0.06 + along.x * 0.05)) * near * 0.75;
    // Where the sun breaks through, the sea glitters.
    lane.y = 0.36 + 0.5 * smoothstep(0.1, 0.8, clouds + 0.3 * swell);

    float mirror = 1.0 - clamp(toEye.y, 0.0, 1.0);
    mirror *= mirror;
    shine = vec4(sin(p.z * 0.45 - time * 0.3) * 0.22, sin(p.x * 0.5 - time * 0.6) * 0.22, mirror * mirror * 0.7,
                 0.7 + 0.35 * sin(time * 0.8 + p.x * 0.15 + sin(p.z * 0.2)));
}
