in vec2 place;
out vec4 result;
uniform mat4 toWorld;  // from clip space
uniform vec3 eye;
uniform vec3 skyTop;
uniform vec3 horizon;
uniform vec3 sunDirection;

void main() {
    vec4 far = toWorld * vec4(place * 2.0 - 1.0, 1.0, 1.0);
    vec3 way = normalize(far.xyz / far.w - eye);
    vec3 c = mix(horizon, skyTop, smoothstep(0.0, 0.45, way.y));
    c += vec3(1.0, 0.9, 0.7) * pow(clamp(dot(way, sunDirection), 0.0, 1.0), 200.0) * 0.6;
    result = vec4(c, 1.0);
}
