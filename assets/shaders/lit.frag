in vec3 world;
in vec3 worldNormal;
in vec4 shade;
out vec4 result;

void main() {
    vec3 colour = shade.rgb, n = normalize(worldNormal);
#ifdef GROUND
    colour = weathered(colour, world, n);
#endif
    result = vec4(surface(colour, world, n) * shade.a, shade.a);
}
