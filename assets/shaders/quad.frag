in vec3 world;
in vec2 at;
in vec4 shade;
in vec4 edge;
flat in uvec4 what;
out vec4 result;

uniform sampler2D picture;
uniform sampler2D letters;
uniform vec4 maskX[16];  // from the world to the mask's own space
uniform vec4 maskY[16];
uniform vec4 maskSize[16];  // half sizes, softness

float seen(uint mask) {
    if (mask == 0u) return 1.0;
    uint i = mask - 1u;
    vec2 p = abs(vec2(dot(maskX[i], vec4(world, 1.0)), dot(maskY[i], vec4(world, 1.0))));
    vec2 inside = (maskSize[i].xy - p) / max(maskSize[i].zw, vec2(0.5));
    return clamp(min(inside.x, inside.y), 0.0, 1.0);
}

void main() {
    vec4 c = shade;
    if (what.x == 0u) {  // picture
        vec4 pixel = texture(picture, at);  // colour times opacity
        c *= vec4(pixel.rgb / max(pixel.a, 0.001), pixel.a);
    } else if (what.x == 1u) {  // letters, as distances from their outline
        float d = texture(letters, at).a;
        float smoothness = max(fwidth(d) * 0.7, 0.004);
        float fill = smoothstep(0.5 - smoothness, 0.5 + smoothness, d);
        float width = float(what.w) / 255.0 * 0.5;
        float body = width > 0.0 ? smoothstep(0.5 - width - smoothness, 0.5 - width + smoothness, d) : fill;
        c = vec4(mix(edge.rgb, shade.rgb, fill), shade.a * mix(body * edge.a, fill, fill));
    } else if (what.x == 3u) {  // puff: a ball of smoke, lighter above
        float r = length(at * 2.0 - 1.0);
        c.rgb *= 0.86 + 0.2 * at.y;
        c.a *= 1.0 - smoothstep(0.72, 1.0, r);
    } else if (what.x == 4u) {  // ribbon
        c.a *= smoothstep(0.0, 0.35, 1.0 - abs(at.y * 2.0 - 1.0));
    }
    c.a *= seen(what.y) * seen(what.z);
    if (c.a < 0.004) discard;
    result = c;
}
