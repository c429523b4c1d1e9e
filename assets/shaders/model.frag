// kind 0: lit, 1: unlit, 2: card with a picture, 3: slime
in vec3 world;
in vec3 worldNormal;
in vec4 shade;
in vec2 across;
out vec4 result;

uniform int kind;
uniform vec3 eye;
uniform vec4 fixedColour;  // with opacity: outlines
uniform sampler2D picture;

void main() {
    if (fixedColour.a > 0.0) {
        result = fixedColour;
        return;
    }
    vec3 n = normalize(worldNormal);
    vec3 toEye = normalize(eye - world);
    if (kind == 0) {
        vec3 c = lit(shade.rgb, world, n);
        float rim = pow(1.0 - clamp(dot(n, toEye), 0.0, 1.0), 3.0);
        result = vec4(c + vec3(0.5, 0.6, 0.7) * rim * 0.18, shade.a);
    } else if (kind == 1) {
        result = shade;
    } else if (kind == 2) {
        vec4 pixel = texture(picture, across);  // colour times opacity
        result = shade * vec4(pixel.rgb / max(pixel.a, 0.001), pixel.a);
    } else {
        float rim = pow(1.0 - abs(dot(n, toEye)), 2.0);
        vec3 c = lit(shade.rgb, world, n) + vec3(0.35) * pow(clamp(dot(n, normalize(toEye + sunDirection)), 0.0, 1.0), 40.0);
        result = vec4(c + shade.rgb * rim * 0.5, mix(shade.a * 0.65, 1.0, rim));
    }
}
