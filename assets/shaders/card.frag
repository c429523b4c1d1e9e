// A flat thing with a picture.
in vec3 world;
in vec4 shade;
in vec2 across;
out vec4 result;
uniform sampler2D picture;  // colour times opacity

void main() { result = texture(picture, across) * vec4(shade.rgb, 1.0) * (shade.a * coverBefore(world)); }
