in vec3 world;
in vec3 worldNormal;
in vec4 shade;
out vec4 result;
uniform float isSolid;  // 1: what hides all behind it, 0: what lets it show

// Of what stands before somebody on foot; the ground that leads to him stays.
float coverBefore() {
    if (thinning.x <= 0.0) return 1.0;
    float near = 1.0 - smoothstep(0.65, 1.0, distance(world, eye) / thinning.x);
    return mix(1.0, 0.15, near * smoothstep(0.8, 1.4, world.y - thinning.y));
}

// Soft and round, for each ship behind it.
float coverRoundShips() {
    vec4 seen = viewProjection * vec4(world, 1.0);
    vec2 at = seen.xy / seen.w;
    float open = 0.0;
    for (int i = 0; i < 8; ++i) {
        float away = length((at - openings[i].xy) * vec2(thinning.z, 1.0)) / max(openings[i].z, 0.001);
        open = max(open, openings[i].w * clamp((1.0 - away) * 3.0, 0.0, 1.0));
    }
    return mix(1.0, shade.a, open);
}

void main() {
    const float foot = 1.0;
    float cover = min(world.y > foot ? coverRoundShips() : 1.0, coverBefore());
#ifdef SHAPE_ONLY
    if (cover >= 0.99) discard;
#else
    vec3 n = normalize(worldNormal);
    if (cover < 0.99 != isSolid < 0.5) discard;
    result = vec4(surface(weathered(shade.rgb, world, n), world, n) * cover, cover);
#endif
}
