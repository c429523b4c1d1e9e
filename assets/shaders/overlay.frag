in vec2 at;
in vec4 shade;
out vec4 result;
uniform sampler2D picture;  // how opaque letters are

void main() { result = vec4(shade.rgb, 1.0) * shade.a * texture(picture, at).a; }
