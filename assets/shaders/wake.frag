// Behind a hull: churned water that clears, and foam that tears open while it grows old. Two arms stay longest.
in vec2 at;  // how fresh, across
in vec4 shade;
in vec2 ground;
out vec4 result;
uniform sampler2D ripples;

void main() {
    float fresh = at.x, pattern = texture(ripples, ground * 0.13).r;
    float side = abs(at.y * 2.0 - 1.0) + pattern * 0.05;
    float arm = clamp(1.6 - abs(side - 0.82) * (20.0 - fresh * 10.0), 0.0, 1.0) * min(fresh * 1.4, 1.0);
    float middle = clamp(1.3 - side * 1.3, 0.0, 1.0) * fresh;
    float foam = clamp((middle * middle * 1.25 - pattern * 0.9 - 0.06) * 3.6, 0.0, 1.0);
    float churned = clamp(1.0 - side, 0.0, 0.5) * fresh * 0.8;
    float cover = max(max(arm, foam), churned) * shade.a * min(fresh * 4.0, 1.0);
    result = vec4(shade.rgb * cover, cover);
}
