in vec3 world;
in vec3 worldNormal;
in vec4 shade;
in vec2 opens;
out vec4 result;

// Soft and round, before each ship behind it, and close before the eye. Without a break the loop takes far less time.
float coverAbove() {
#ifdef FEW
    const int most = 2;
#else
    const int most = 8;
#endif
    vec3 way = world - eye;
    float far = length(way), open = clamp(2.5 - 2.5 * far / max(thinning.z, 0.001), 0.0, 1.0);
    way /= far;
    for (int i = 0; i < most; ++i) {
        vec3 to = openings[i].xyz;
        float along = dot(to, way), away2 = dot(to, to) - along * along;
        float near = clamp(1.02 - away2 / 55.0, 0.0, 1.0) * clamp((along - far) * 0.4, 0.0, 1.0);
        open = max(open, openings[i].w * near);
    }
    return 1.0 - 0.86 * open * open * (3.0 - 2.0 * open) * opens.x;
}

// Down to the shore, which one could run into.
float coverAsOne(float open) {
    float stands = smoothstep(0.5, 1.1, world.y);
    return (1.0 - 0.86 * open * open * (3.0 - 2.0 * open) * stands) * smoothstep(-0.3, 0.1, world.y);
}

void main() {
    float above = opens.y > 0.0 ? coverAsOne(opens.y) : mix(1.0, coverAbove(), smoothstep(0.8, 2.6, world.y));
    float cover = min(above, coverBefore(world));
#ifdef WHOLE
    if (cover < 0.99) discard;
#else
    vec3 colour = shade.rgb;
#ifndef UNLIT
    vec3 n = normalize(worldNormal);
#ifdef GROUND
    colour = weathered(colour, world, n);
#endif
    colour = surface(colour, world, n);
#endif
    result = vec4(colour * cover, cover);
#endif
}
