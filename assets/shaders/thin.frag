in vec3 world;
in vec3 worldNormal;
in vec4 shade;
out vec4 result;

// A pattern of holes: as many as it is clear, and none in the foot.
void main() {
    ivec2 cell = ivec2(gl_FragCoord.xy) & 3;
    int order = ((cell.x ^ cell.y) & 1) * 8 + (cell.y & 1) * 4 + ((cell.x ^ cell.y) & 2) + ((cell.y & 2) >> 1);
    if (mix(1.0, shade.a, smoothstep(1.0, 3.0, world.y)) < (float(order) + 0.5) / 16.0) discard;
    result = vec4(surface(shade.rgb, world, normalize(worldNormal)), 1.0);
}
