// An endless plane at height 0, seen through where the ground is near.
in vec3 way;
in vec4 waves;
in vec4 shine;
in vec2 lane;
out vec4 result;
uniform vec2 nearAndFar;
uniform vec2 waveWay, waveWayBefore;  // where the small waves go, and those that die down after a turn of the wind
uniform float shareBefore;            // of those
uniform vec2 speeds;
uniform vec3 deep;
uniform vec3 open;
uniform vec3 shallow;
uniform vec3 foam;
uniform vec3 horizon;
uniform vec3 skyTop;
uniform highp sampler2D depths;
uniform sampler2D ripples;

vec2 patternOf(vec2 way, vec2 place) {
    vec2 q = vec2(place.y * way.x - place.x * way.y, dot(place, way) - time * speeds.x);
    return texture(ripples, (q * vec2(0.3, 0.38) + shine.xy) / 8.0).rg;
}

void main() {
    float depth = -eye.y / min(way.y, -1e-5);
    float scene = texelFetch(depths, ivec2(gl_FragCoord.xy), 0).r;
    float ground = nearAndFar.x * nearAndFar.y / (nearAndFar.y - scene * (nearAndFar.y - nearAndFar.x));
    if (way.y >= -1e-5 || (scene < 1.0 && ground < depth)) discard;
    vec3 p = eye + way * depth;
    float thickness = scene >= 1.0 ? 50.0 : max(0.0, -eye.y - way.y * ground);
    vec2 pattern = patternOf(waveWay, p.xz);
#ifdef TURNING_WIND  // not asked for each pixel: where the processor draws, both sides of a question cost
    pattern = mix(pattern, patternOf(waveWayBefore, p.xz), shareBefore);
#endif
    float light = min(pattern.g, 0.42) - 0.3, under = clamp(1.0 - thickness * 0.5, 0.0, 1.0);

    vec3 c = mix(deep, open, waves.x + light * waves.w);
    float stroke = clamp(pattern.g * 9.0 + waves.y, 0.0, lane.y);  // light on a crest
    c = mix(c, shallow, max(stroke, under));
    c = mix(c, foam, clamp(0.8 - pattern.r * 8.0, 0.0, 0.42) * max(under * lane.y * 1.3, lane.x));

    vec3 shadow = onShadowMap(p);
    shadow.xy += pattern * 0.004;  // waves bend its edge
    float shade = litBeyond(shadow, texture(shadowMap, shadow));
    c *= mix(vec3(0.62, 0.72, 0.86), vec3(1.0), shade);
    c = mix(c, skyTop, shine.z);

    float edge = thickness + waves.z * 0.05;
    float surf = 0.9 - abs(edge - shine.w) * 7.0 - pattern.r * 0.7;
    float white = clamp(max((0.2 - edge) * 12.5, surf), 0.0, 1.0);
    c = mix(c, foam, white);
    c = inGloom(c, p, 1.0);
    c = mix(c, horizon, clamp((depth - 75.0) / 260.0, 0.0, 1.0));
    float cover = max(clamp(thickness * 0.55, 0.0, 1.0) * 0.7 + 0.3, white);
    result = vec4(c * cover, cover);
}
