in vec3 world;
in vec3 worldNormal;
in vec4 shade;
out vec4 result;
uniform float isFoot;  // 1: what always stays, 0: what is clear above it
uniform float level;   // above 0: the ground above the foot lies flat on it, or one would see into a hollow hill

void main() {
    const float foot = 1.0, hill = 6.0;
    vec3 n = normalize(worldNormal);
    if (level > 0.0 ? world.y <= foot || world.y > hill || n.y < 0.3 : world.y > foot != isFoot < 0.5) discard;
    float cover = level > 0.0 ? 1.0 : mix(1.0, shade.a, smoothstep(foot, 2.0, world.y));
    result = vec4(surface(shade.rgb, world, n) * cover, cover);
}
