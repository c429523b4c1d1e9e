// An endless plane at height 0, seen through where the ground is near.
in vec3 way;
in vec4 waves;
in vec3 shine;
out vec4 result;
uniform vec2 nearAndFar;
uniform vec2 waveWay;
uniform vec3 deep;
uniform vec3 open;
uniform vec3 shallow;
uniform vec3 foam;
uniform vec3 horizon;
uniform highp sampler2D depths;
uniform sampler2D ripples;

void main() {
    float depth = -eye.y / min(way.y, -1e-5);
    float scene = texelFetch(depths, ivec2(gl_FragCoord.xy), 0).r;
    float ground = nearAndFar.x * nearAndFar.y / (nearAndFar.y - scene * (nearAndFar.y - nearAndFar.x));
    if (way.y >= -1e-5 || (scene < 1.0 && ground < depth)) discard;
    vec3 p = eye + way * depth;
    float thickness = scene >= 1.0 ? 50.0 : max(0.0, -eye.y - way.y * ground);
    vec2 q = vec2(p.z * waveWay.x - p.x * waveWay.y, dot(p.xz, waveWay) - time * 1.2);

    vec3 c = mix(open, deep, 0.22 - waves.x * 0.26);
    c = mix(shallow, c, clamp(thickness * 0.4, 0.0, 1.0));
    vec2 net = texture(ripples, (q * vec2(0.3, 0.42) + shine.xy) / 8.0).rg;
    float width = min((net.g - 0.62 + waves.y * 0.34) * 0.5, 0.1);  // strokes that end in points, on the crests
    float line = clamp((width - net.r) * 9.0, 0.0, 1.0);
    c = mix(c, open, clamp(0.55 - net.r, 0.0, 1.0) * 0.35 * waves.w);
    c = mix(c, mix(open, foam, 0.75), line * waves.w * 0.8);

    float shade = sunlight(p);
    c *= mix(vec3(0.62, 0.72, 0.86), vec3(1.0), shade);
    c = mix(c, horizon, shine.z);
    vec3 between = sunDirection - normalize(way);  // the sun glitters where this points up
    float glare = pow(clamp(between.y * inversesqrt(dot(between, between)), 0.0, 1.0), 90.0);
    c += sunColour * (glare * shade * (0.1 + clamp(0.5 - net.r, 0.0, 1.0) * 0.5));

    float edge = thickness + waves.z * 0.05;
    float white = clamp(max((0.2 - edge) * 12.5, 0.6 - abs(edge - 0.6) * 8.0), 0.0, 1.0);
    c = mix(c, foam, white * mix(0.75, 1.0, shade));
    c *= gloomAt(p);
    c = mix(c, horizon, clamp((depth - 130.0) / 230.0, 0.0, 1.0));
    float cover = max(clamp(thickness * 0.625, 0.0, 1.0) * 0.45 + 0.55, white);
    result = vec4(c * cover, cover);
}
