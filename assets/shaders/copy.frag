in vec2 place;
out vec4 result;
uniform sampler2D picture;
void main() { result = vec4(texture(picture, place).rgb, 1.0); }
