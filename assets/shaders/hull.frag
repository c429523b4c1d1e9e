// Round a hull: foam that clings to it, and the wave that its bow throws up, which parts to both sides.
in vec2 at;  // across, in half widths of the hull; from stern to bow
in vec4 shade;
in vec2 ground;
out vec4 result;
uniform sampler2D ripples;

void main() {
    float speed = shade.a, x = abs(at.x), fore = clamp(at.y * 1.7 - 0.7, 0.0, 1.0);
    float hull = (1.0 - fore * fore) * min(0.78 + at.y, 1.0);
    float pattern = texture(ripples, ground * 0.17 + vec2(time * 0.02)).r;
    float beyond = x - hull, aft = smoothstep(-0.14, 0.3, at.y);
    float clings = ((0.12 + 0.24 * speed) * aft - beyond - pattern * 0.3) * 7.0;
    float arm = x - (1.04 - at.y) * 2.1;  // 0 along the crest
    float crest = (0.08 + 0.18 * speed - abs(arm) - pattern * 0.14) * 9.0 * clamp(at.y * 2.2 - 0.5, 0.0, 1.0);
    float cover = max(clamp(clings, 0.0, 1.0) * aft, clamp(crest, 0.0, 1.0) * min(speed * 1.6, 1.0));
    cover *= min(0.45 + speed, 1.0);
    result = vec4(shade.rgb * cover, cover);
}
