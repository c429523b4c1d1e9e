in vec2 place;
out vec4 result;
uniform sampler2D picture;
void main() { result = texture(picture, place); }
