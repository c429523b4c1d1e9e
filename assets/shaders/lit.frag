in vec3 world;
in vec3 worldNormal;
in vec4 shade;
out vec4 result;

void main() { result = vec4(surface(shade.rgb, world, normalize(worldNormal)) * shade.a, shade.a); }
