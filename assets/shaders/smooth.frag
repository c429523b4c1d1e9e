// Blends the steps of slanting edges, along the edge.
in vec2 place;
out vec4 result;
uniform sampler2D picture;

void main() {
    ivec2 size = textureSize(picture, 0), middle = clamp(ivec2(place * vec2(size)), ivec2(1), size - 2);
    // Green tells nearly how bright a pixel is.
    float a = texelFetch(picture, middle + ivec2(-1, 1), 0).g;
    float b = texelFetch(picture, middle + ivec2(1, 1), 0).g;
    float c = texelFetch(picture, middle + ivec2(-1, -1), 0).g;
    float d = texelFetch(picture, middle + ivec2(1, -1), 0).g;
    vec2 along = vec2(c + d - a - b, a + c - b - d);
    along /= min(abs(along.x), abs(along.y)) + (a + b + c + d) * 0.03 + 0.01;
    along = clamp(along, -6.0, 6.0) * 0.3 / vec2(size);
    result = (texture(picture, place - along) + texture(picture, place + along)) * 0.5;
}
