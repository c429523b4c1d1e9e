in vec3 world;
in vec3 worldNormal;
in vec4 shade;
out vec4 result;

void main() {
    vec3 n = normalize(worldNormal);
    vec3 toEye = normalize(eye - world);
    float rim = pow(1.0 - abs(dot(n, toEye)), 2.0);
    vec3 c = lit(shade.rgb, world, n) + vec3(0.35) * pow(clamp(dot(n, normalize(toEye + sunDirection)), 0.0, 1.0), 40.0);
    float cover = mix(shade.a * 0.65, 1.0, rim);
    cover *= clamp(1.0 + world.y * 2.0, 0.0, 1.0);  // the sea, at height 0, doesn't hide what is drawn after it
    result = vec4((c + shade.rgb * rim * 0.5) * cover, cover);
}
