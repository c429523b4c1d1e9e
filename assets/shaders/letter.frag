// Letters, as distances from their outline.
in vec2 at;
in vec4 shade;
in vec4 edge;
in vec4 within;
flat in vec4 reach;
flat in float amount;
out vec4 result;
uniform sampler2D picture;

void main() {
    vec4 inside = clamp(reach - abs(within), 0.0, 1.0);
    float seen = shade.a * min(inside.x, inside.y) * min(inside.z, inside.w);
    float d = texture(picture, at / vec2(textureSize(picture, 0))).a;
    float smoothness = max(fwidth(d) * 0.7, 0.004);
    float fill = clamp((d - 0.5) / smoothness * 0.5 + 0.5, 0.0, 1.0);
    float body = clamp((d - 0.5 + amount * 0.5) / smoothness * 0.5 + 0.5, 0.0, 1.0);
    seen *= mix(body * edge.a, fill, fill);
    result = vec4(mix(edge.rgb, shade.rgb, fill) * seen, seen);
}
