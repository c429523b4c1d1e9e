// A puff of smoke, dust, spray or fire: billows in the scene's light, which wear away from the edge while they grow old.
in vec2 at;     // from the middle, 1 at the rim
in vec4 shade;
in vec4 edge;   // which billows, age
flat in float amount;  // 1: adds light; what adds some is hot, and shines by itself
out vec4 result;
uniform sampler2D ripples;

void main() {
    float age = edge.z, billow = texture(ripples, at * 0.13 + edge.xy * 5.0).b;
    float body = (1.0 - dot(at, at) * (2.2 - billow * 1.2)) * (0.5 + billow * 1.3);
    float worn = 0.06 + age * 0.4;
    float cover = smoothstep(worn, worn + 0.45 + age * 0.2, body) * shade.a;
    float light = clamp(0.3 + at.y * 0.32 - at.x * 0.2 + billow * 0.75, 0.0, 1.1);
    vec3 air = mix(vec3(1.0), min(ambient * 0.7 + sunColour * 0.7, vec3(1.1)), 0.45) * (0.52 + 0.6 * light);
    vec3 hot = vec3(0.72 + 0.5 * clamp(body, 0.0, 1.0));
    result = vec4(shade.rgb * mix(air, hot, min(amount * 4.0, 1.0)), 1.0 - amount) * cover;
}
