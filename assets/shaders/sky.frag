in vec3 way;
out vec4 result;
uniform vec3 skyTop;
uniform vec3 horizon;

void main() {
    vec3 to = normalize(way);
    vec3 c = mix(horizon, skyTop, smoothstep(0.0, 0.45, to.y));
    c += vec3(1.0, 0.9, 0.7) * pow(clamp(dot(to, sunDirection), 0.0, 1.0), 200.0) * 0.6;
    result = vec4(c, 1.0);
}
