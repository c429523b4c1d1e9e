in vec3 world;
in vec3 worldNormal;
in vec4 shade;
in float shines;
out vec4 result;
uniform float isSolid;  // 1: what hides all behind it, 0: what lets it show

// Of what stands before somebody on foot; the ground that leads to him stays.
float coverBefore() {
    if (thinning.x <= 0.0) return 1.0;
    float near = 1.0 - smoothstep(0.65, 1.0, distance(world, eye) / thinning.x);
    return mix(1.0, 0.15, near * smoothstep(0.8, 1.4, world.y - thinning.y));
}

// Soft and round, before each ship behind it, and close before the eye.
float coverAbove() {
    vec3 way = world - eye;
    float far = length(way), open = 1.0 - smoothstep(0.6, 1.0, far / max(thinning.z, 0.001));
    way /= far;
    for (int i = 0; i < 8 && openings[i].w > 0.0; ++i) {
        float along = dot(openings[i].xyz, way), away = length(openings[i].xyz - way * along);
        open = max(open, openings[i].w * (1.0 - smoothstep(2.8, 7.5, away)) * clamp((along - far) * 0.4, 0.0, 1.0));
    }
    return 1.0 - 0.86 * open * (1.0 - shade.a);
}

void main() {
    float cover = min(mix(1.0, coverAbove(), smoothstep(0.8, 2.6, world.y)), coverBefore());
#ifdef SHAPE_ONLY
    if (cover >= 0.99) discard;
#else
    if (cover < 0.99 != isSolid < 0.5) discard;
    vec3 n = normalize(worldNormal);
    vec3 colour = shines > 0.5 ? shade.rgb : surface(weathered(shade.rgb, world, n), world, n);
    result = vec4(colour * cover, cover);
#endif
}
