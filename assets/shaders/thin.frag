in vec3 world;
in vec3 worldNormal;
in vec4 shade;
out vec4 result;
uniform float isFoot;  // 1: what always stays, 0: what is clear above it

void main() {
    const float foot = 1.0;
    if (world.y > foot != isFoot < 0.5) discard;
    float cover = mix(1.0, shade.a, smoothstep(foot, 3.0, world.y));
    result = vec4(surface(shade.rgb, world, normalize(worldNormal)) * cover, cover);
}
