// Interface, text, particles and trails.
layout(location = 0) in vec3 position;
layout(location = 1) in vec2 uv;
layout(location = 2) in vec4 colour;
layout(location = 3) in vec4 outline;
layout(location = 4) in uvec4 extra;  // kind, two masks, outline width

uniform mat4 viewProjection;

out vec3 world;
out vec2 at;
out vec4 shade;
out vec4 edge;
flat out uvec4 what;

void main() {
    world = position;
    at = uv;
    shade = colour;
    edge = outline;
    what = extra;
    gl_Position = viewProjection * vec4(position, 1.0);
}
