in vec3 world;
in vec3 worldNormal;
in vec4 shade;
out vec4 result;

// Whether this place lies before a ship, in a pattern that lets most of the ship show. Ships themselves are not as high.
bool hides(vec3 place) {
    float high = clamp((place.y - 5.0) * 0.5, 0.0, 1.0);
    if (high == 0.0) return false;
    float thin = 0.0;
    for (int i = 0; i < 8 && kept[i].w > 0.0; ++i) {
        vec3 way = (kept[i].xyz - eye) / kept[i].w;
        float along = dot(place - eye, way);
        if (along < kept[i].w - 4.0) thin = max(thin, 1.0 - smoothstep(3.0, 5.5, length(place - eye - way * along)));
    }
    ivec2 cell = ivec2(gl_FragCoord.xy) & 3;
    int order = ((cell.x ^ cell.y) & 1) * 8 + (cell.y & 1) * 4 + ((cell.x ^ cell.y) & 2) + ((cell.y & 2) >> 1);
    return thin * high * 0.85 > (float(order) + 0.5) / 16.0;
}

void main() {
    if (hides(world)) discard;
    vec3 n = normalize(worldNormal);
    vec3 c = lit(shade.rgb, world, n);
    float rim = 1.0 - clamp(dot(n, normalize(eye - world)), 0.0, 1.0);
    result = vec4((c + vec3(0.5, 0.6, 0.7) * (rim * rim * rim * 0.18)) * shade.a, shade.a);
}
