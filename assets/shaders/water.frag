// An endless plane at height 0, seen through where the ground is near.
in vec2 place;
out vec4 result;
uniform mat4 toWorld;
uniform mat4 viewProjection;
uniform vec3 eye;
uniform float time;
uniform vec2 waveWay;  // where the waves go
uniform float hasWaves;
uniform vec3 deep;
uniform vec3 open;
uniform vec3 shallow;
uniform vec3 foam;
uniform vec3 horizon;
uniform vec3 skyTop;
uniform highp sampler2D depths;
uniform sampler2D ripples;

void sky(vec3 way) {
    vec3 c = mix(horizon, skyTop, smoothstep(0.0, 0.45, way.y));
    c += vec3(1.0, 0.9, 0.7) * pow(clamp(dot(way, sunDirection), 0.0, 1.0), 200.0) * 0.6;
    result = vec4(c, 1.0);
}

void main() {
    vec4 far4 = toWorld * vec4(place * 2.0 - 1.0, 1.0, 1.0);
    vec3 way = far4.xyz / far4.w - eye;
    float scene = texture(depths, place).r;
    if (way.y >= -1e-4 || eye.y <= 0.0) {
        if (scene < 1.0) discard;
        sky(normalize(way));
        return;
    }
    vec3 p = eye + way * (-eye.y / way.y);
    vec4 clip = viewProjection * vec4(p, 1.0);
    float here = clip.z / clip.w * 0.5 + 0.5;
    if (scene < min(here, 1.0)) discard;

    vec4 ground4 = toWorld * vec4(place * 2.0 - 1.0, scene * 2.0 - 1.0, 1.0);
    float thickness = scene >= 1.0 ? 50.0 : max(0.0, -ground4.y / ground4.w);
    float distance = length(p - eye);

    vec2 along = waveWay, side = vec2(-waveWay.y, waveWay.x);
    vec2 q = vec2(dot(p.xz, side), dot(p.xz, along) - time * 1.2);
    float swell = sin(q.y * 0.55 + sin(q.x * 0.21) * 1.3) * 0.5 + sin(q.y * 0.23 - q.x * 0.17 + time * 0.4) * 0.5;
    float slopeX = cos(q.x * 0.9 + q.y * 0.4) * 0.05, slopeZ = cos(q.y * 0.55 + sin(q.x * 0.21) * 1.3) * 0.09;
    float calm = hasWaves * clamp(1.0 - distance / 120.0, 0.0, 1.0);
    vec3 n = normalize(vec3(slopeX * calm, 1.0, slopeZ * calm));

    swell *= hasWaves * clamp(1.0 - distance / 140.0, 0.0, 1.0);
    vec3 c = mix(open, deep, 0.22 - swell * 0.26);
    c = mix(shallow, c, smoothstep(0.1, 3.0, thickness));
    float detail = clamp(1.0 - distance / 90.0, 0.0, 1.0) * hasWaves;
    if (detail > 0.0) {
        vec2 drift = vec2(sin(q.y * 0.45 + time * 0.8), sin(q.x * 0.5 - time * 0.6)) * 0.22;
        float lines = texture(ripples, (q * 0.5 + drift + vec2(0.0, swell * 0.3)) / 8.0).r * 0.5;
        float crest = smoothstep(-0.15, 0.75, swell + 0.35 * sin(q.x * 0.31 + q.y * 0.12));
        c = mix(c, mix(open, foam, 0.7), (1.0 - smoothstep(0.02, 0.05 + 0.07 * crest, lines)) * detail * crest * 0.7);
    }
    float shade = sunlight(p);
    c *= mix(vec3(0.62, 0.72, 0.86), vec3(1.0), shade);

    vec3 toEye = normalize(eye - p);
    float mirror = pow(1.0 - clamp(dot(n, toEye), 0.0, 1.0), 4.0);
    c = mix(c, horizon, mirror * 0.55);
    vec3 half3 = normalize(toEye + sunDirection);
    c += sunColour * pow(clamp(dot(n, half3), 0.0, 1.0), 160.0) * shade * 0.5;

    float edge = thickness + sin(q.x * 1.7 + time) * 0.05 + sin(q.y * 2.3 - time * 1.4) * 0.05;
    float shore = 1.0 - smoothstep(0.12, 0.2, edge);
    float second = smoothstep(0.5, 0.55, edge) * (1.0 - smoothstep(0.6, 0.68, edge)) * 0.6;
    c = mix(c, foam, clamp(shore + second, 0.0, 1.0) * mix(0.75, 1.0, shade));

    c = mix(c, horizon, smoothstep(90.0, 400.0, distance));
    float clear = smoothstep(0.0, 1.6, thickness) * 0.45 + 0.55;
    result = vec4(c, max(clear, clamp(shore + second, 0.0, 1.0)));
}
