// Only the shape of a picture, to cut others with.
in vec2 at;
in vec4 within;
flat in vec4 reach;
flat in uint kind;
out vec4 result;
uniform sampler2D picture;

void main() {
    bool isCut = any(greaterThan(abs(within), reach));
    if (isCut || (kind != 2u && texture(picture, at).a < 0.5)) discard;
    result = vec4(0.0);
}
