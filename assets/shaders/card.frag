// A flat thing with a picture.
in vec4 shade;
in vec2 across;
out vec4 result;
uniform sampler2D picture;

void main() {
    vec4 pixel = texture(picture, across);  // colour times opacity
    result = shade * vec4(pixel.rgb / max(pixel.a, 0.001), pixel.a);
}
