// A storm seen from above: bands of cloud that race round the calm within, torn at both ends, lit from inside by lightning.
in vec2 at;      // how far round the middle, as a share; metres outwards
in vec2 ground;  // where that stands in the world
in vec4 shade;   // of the clouds' bright sides
in vec4 edge;    // light of a flash; from the foot to the far end
out vec4 result;
uniform sampler2D picture;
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
    // As the calm shrinks there are fewer clouds round it, not narrower ones.
    float octave = log2(max(gloom.z, 12.0) / 12.0);
    float along = (at.x + time * 0.008) * 3.0 * exp2(floor(octave)), outwards = at.y * mix(0.11, 0.045, smoothstep(30.0, 110.0, gloom.z));
    vec2 few = textureLod(picture, vec2(along, outwards + along), 1.0).rg, many = textureLod(picture, vec2(0.0, outwards) + 2.0 * along, 1.0).rg;
    vec2 cloud = mix(few, many, smoothstep(0.3, 0.7, fract(octave)));
    float cover = smoothstep(0.0, 0.4, far * (0.4 + 1.4 * cloud.g)) * smoothstep(0.0, 0.5, (1.0 - far) * (0.5 + cloud.g));
    // Bank upon bank.
    float light = mix(cloud.r, 0.5 * smoothstep(0.2, 0.3, cloud.r) + 0.5 * smoothstep(0.5, 0.62, cloud.r), 0.5);
    vec3 c = shade.rgb * (0.36 + light * (0.45 + 0.6 * high));
    c += edge.rgb * (0.2 + light);
    cover *= shade.a * min(before * 0.3, 1.0);  // what stands in it fades into it
    result = vec4(c * cover, cover);
}
