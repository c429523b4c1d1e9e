in vec3 world;
in vec3 worldNormal;
in vec4 shade;
in vec2 across;
void main() {}
