// Behind things that fly.
in vec2 at;
in vec4 shade;
out vec4 result;

void main() {
    float cover = shade.a * smoothstep(0.0, 0.35, 1.0 - abs(at.y * 2.0 - 1.0));
    result = vec4(shade.rgb * cover, cover);
}
