out vec4 result;
uniform vec4 colour;
void main() { result = colour; }
