// Foam behind a hull: it bursts into the sea's pattern while it grows old. Two arms stay longer than what lies between.
in vec2 at;  // how fresh, across
in vec4 shade;
in vec2 ground;
out vec4 result;
uniform sampler2D ripples;

void main() {
    float side = abs(at.y * 2.0 - 1.0), fresh = at.x;
    float arm = clamp(1.0 - abs(side - 0.8) * 5.0, 0.0, 1.0) * min(fresh * 1.6, 1.0);
    float middle = clamp(1.25 - side * 1.2, 0.0, 1.0) * (fresh * 1.5 - 0.45);
    float foam = max(arm, middle);
    float pattern = texture(ripples, ground * 0.3).r;
    float cover = clamp((foam - pattern * 0.75 - 0.08) * 6.0, 0.0, 1.0) * shade.a * min(fresh * 5.0, 1.0);
    result = vec4(shade.rgb * cover, cover);
}
