// A patch of foam on the sea that tears open while it grows old. All patches tear along the same lines: where they lie over
// each other they are one.
in vec2 at;    // from the middle, 1 at the rim
in vec4 shade;
in vec4 edge;  // age
in vec2 ground;
out vec4 result;
uniform sampler2D ripples;

void main() {
    float age = edge.z, coarse = texture(ripples, ground * 0.11).r, fine = texture(ripples, ground * 0.29).r;
    float body = clamp(1.0 - dot(at, at), 0.0, 1.0) * (1.1 - age * 0.5);
    float foam = clamp((body - (coarse + fine) * (0.38 + age * 0.3)) * 1.7, 0.0, 1.0);
    float cover = (foam + body * 0.08) * shade.a;
    result = vec4(shade.rgb * cover, cover);
}
