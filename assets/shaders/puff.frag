// A ball of smoke, lighter above, or a ribbon.
in vec2 at;
in vec4 shade;
flat in uint kind;
out vec4 result;

void main() {
    vec2 side = at * 2.0 - 1.0;
    float cover = kind == 4u ? smoothstep(0.0, 0.35, 1.0 - abs(side.y)) : 1.0 - smoothstep(0.72, 1.0, length(side));
    vec3 colour = kind == 4u ? shade.rgb : shade.rgb * (0.86 + 0.2 * at.y);
    cover *= shade.a;
    result = vec4(colour * cover, cover);
}
