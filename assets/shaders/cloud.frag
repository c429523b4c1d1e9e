// A wall of cloud: billows that boil over one another, dark at the foot, lit from within by lightning.
in vec2 at;      // over the wall, in metres
in vec2 ground;  // where that stands in the world
in vec4 shade;   // of the billows' bright sides
in vec4 edge;    // light of a flash; from the foot to the far end
out vec4 result;
uniform sampler2D ripples;
uniform highp sampler2D depths;
uniform vec2 nearAndFar;

float metresTo(float depth) {
    return nearAndFar.x * nearAndFar.y / (nearAndFar.y - depth * (nearAndFar.y - nearAndFar.x));
}

void main() {
    float there = metresTo(texelFetch(depths, ivec2(gl_FragCoord.xy), 0).r), here = metresTo(gl_FragCoord.z);
    float beyond = length(mix(eye.xz, ground, there / here) - gloom.xy) - gloom.z;
    float inStorm = gloom.z > 0.0 ? smoothstep(0.0, 4.0, beyond) : 0.0;
    float before = there - here + inStorm * 9.0;  // no rock sticks out of the cloud in which it stands
    if (before <= 0.0) discard;
    float far = edge.a, high = min(far * 1.9, 1.0);
    vec2 drift = vec2(time * 0.008, time * -0.003);
    float billow = texture(ripples, at * 0.025 + drift).b;
    float bank = textureLod(ripples, at * 0.0051 - drift * 0.3, 4.0).b;  // some heaps stand in the light, some don't
    // Mist at its foot, heads further up, wisps where it ends.
    float cover = smoothstep(0.0, 0.3, far + billow * 0.12) * smoothstep(0.0, 0.45, 1.0 - far + (billow - 0.6) * min((1.0 - far) * 3.0, 0.35));
    float light = billow * (0.45 + 0.9 * bank);
    vec3 c = shade.rgb * (0.36 + (0.6 + 0.7 * high) * light * (0.5 + 0.6 * light));
    c = mix(vec3(0.62, 0.68, 0.8), c, clamp(far * 7.0 + 0.1, 0.0, 1.0));  // spray at its foot
    c += edge.rgb * (0.2 + light);
    cover *= shade.a * min(before * 0.3, 1.0);  // what stands in it fades into it
    result = vec4(c * cover, cover);
}
