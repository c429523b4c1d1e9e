// Blends the steps of slanting edges, along the edge.
in vec2 place;
out vec4 result;
uniform sampler2D picture;
uniform vec2 pixel;

float light(vec2 corner) { return dot(texture(picture, place + corner * pixel).rgb, vec3(0.3, 0.6, 0.1)); }

void main() {
    float a = light(vec2(-1.0, 1.0)), b = light(vec2(1.0, 1.0));
    float c = light(vec2(-1.0, -1.0)), d = light(vec2(1.0, -1.0));
    vec2 along = vec2(c + d - a - b, a + c - b - d);
    along /= min(abs(along.x), abs(along.y)) + (a + b + c + d) * 0.03 + 0.01;
    along = clamp(along, -6.0, 6.0) * pixel;
    result = (texture(picture, place - along * 0.3) + texture(picture, place + along * 0.3)) * 0.5;
}
