// Behind a hull: foam that tears open while it grows old, longest in two arms, over water that clears.
in vec2 at;  // how fresh, across
in vec4 shade;
in vec2 ground;
out vec4 result;
uniform sampler2D ripples;

void main() {
    float fresh = at.x, coarse = texture(ripples, ground * 0.11).r, fine = texture(ripples, ground * 0.29).r;
    float side = abs(at.y * 2.0 - 1.0), aside = side + (coarse - 0.5) * 0.2;
    float arm = clamp(1.25 - abs(aside - 0.66) * 3.4, 0.0, 1.0) * min(fresh * 1.5, 1.0) * 0.85;
    float middle = clamp(1.2 - aside * 1.2, 0.0, 1.0) * fresh * fresh * 0.8;
    float torn = 0.64 - fresh * 0.5;  // at first it is whole
    float foam = clamp((max(arm, middle) - (coarse + fine) * torn - 0.04) * 3.4, 0.0, 1.0);
    float rim = clamp((1.0 - side) * 4.5, 0.0, 1.0), churned = (1.0 - side) * fresh * 0.4;
    float cover = max(foam * rim * min(fresh + 0.4, 1.0), churned) * shade.a * min(fresh * 4.0, 1.0);
    result = vec4(shade.rgb * cover, cover);
}
