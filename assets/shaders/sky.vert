// One triangle over the whole view, behind everything.
uniform vec3 forward;
uniform vec3 right;  // to the edge of the view, a metre deep
uniform vec3 up;
out vec3 way;  // from the eye, a metre deep

void main() {
    vec2 at = vec2(gl_VertexID == 1 ? 3.0 : -1.0, gl_VertexID == 2 ? 3.0 : -1.0);
    way = forward + right * at.x + up * at.y;
    gl_Position = vec4(at, 1.0, 1.0);
}
