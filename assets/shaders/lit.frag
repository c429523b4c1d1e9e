in vec3 world;
in vec3 worldNormal;
in vec4 shade;
out vec4 result;

void main() {
    vec3 n = normalize(worldNormal);
    vec3 c = lit(shade.rgb, world, n);
    float rim = 1.0 - clamp(dot(n, normalize(eye - world)), 0.0, 1.0);
    result = vec4((c + vec3(0.5, 0.6, 0.7) * (rim * rim * rim * 0.18)) * shade.a, shade.a);
}
