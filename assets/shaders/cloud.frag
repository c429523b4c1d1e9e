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
    vec2 drift = vec2(time * 0.012, time * -0.008);
    float large = texture(ripples, at * 0.0085 + drift).b;
    float small = texture(ripples, at * 0.021 - drift * 2.6).b;
    float billow = large * 0.74 + small * 0.26;
    float cover = clamp((billow + far * 4.5 - 0.62) * 5.0, 0.0, 1.0) * clamp((billow + 1.5 - far * 2.0) * 2.2, 0.0, 1.0);
    // Three tones, as toys have them: hollows, sides, and the heads that the sun reaches.
    float light = 0.4 * smoothstep(0.1, 0.75, billow) + 0.3 * smoothstep(0.3, 0.335, billow) +
                  0.3 * smoothstep(0.425, 0.455, billow);
    vec3 c = shade.rgb * mix(0.22 + 0.24 * high, 0.45 + 0.85 * high, light);
    c = mix(vec3(0.62, 0.68, 0.8), c, clamp(far * 7.0 + 0.1, 0.0, 1.0));  // spray at its foot
    c += edge.rgb * (0.2 + light);
    cover *= shade.a * min(before * 0.3, 1.0);  // what stands in it fades into it
    result = vec4(c * cover, cover);
}
