// Pictures and plain areas.
in vec2 at;
in vec4 shade;
in vec4 within;
flat in vec4 reach;
flat in uint kind;
flat in float amount;  // 1: adds light
out vec4 result;
uniform sampler2D picture;  // colour times opacity

void main() {
    vec4 inside = clamp(reach - abs(within), 0.0, 1.0);
    float seen = shade.a * min(inside.x, inside.y) * min(inside.z, inside.w);
    vec4 pixel = kind == 2u ? vec4(1.0) : texture(picture, at, -0.3);  // crisp rather than soft
    result = pixel * vec4(shade.rgb, 1.0 - amount) * seen;
}
