// One triangle over the whole view, behind everything.
uniform vec3 forward;
uniform vec3 right;  // to the edge of the view, a metre deep
uniform vec3 up;
out vec2 place;  // 0 to 1
out vec3 way;    // from the eye, a metre deep

void main() {
    place = vec2(gl_VertexID == 1 ? 2.0 : 0.0, gl_VertexID == 2 ? 2.0 : 0.0);
    vec2 at = place * 2.0 - 1.0;
    way = forward + right * at.x + up * at.y;
    gl_Position = vec4(at, 1.0, 1.0);
}
