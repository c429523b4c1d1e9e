// Tools over the picture; places in pixels from the upper left.
layout(location = 0) in vec2 corner;
layout(location = 1) in vec2 uv;
layout(location = 2) in vec4 colour;
uniform vec2 size;
out vec2 at;
out vec4 shade;

void main() {
    at = uv;
    shade = colour;
    gl_Position = vec4(corner.x / size.x * 2.0 - 1.0, 1.0 - corner.y / size.y * 2.0, 0.0, 1.0);
}
