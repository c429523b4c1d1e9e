// What all shaders know of the view that is drawn.
layout(std140) uniform View {
    mat4 viewProjection;
    mat4 shadowMatrix;
    vec3 eye;
    float time;
    vec3 sunDirection;  // towards the sun
    float hasShadow;
    vec3 sunColour;
    float skyAmbient;  // 1: less light from below
    vec3 ambient;
    float lampCount;
    vec4 lamps[4];  // place, range
    vec4 lampColours[4];
    vec4 gloom;       // beyond a circle it is dark: x, z, radius, half the width of its edge
    vec4 gloomLight;  // what is left there; the share of colour that is lost
    vec4 thinning;    // what is nearer than x and higher than y lets somebody show; x 0: nothing; z: how near tall things are clear
    vec4 openings[8];  // in what thins out: the way from the eye to what shows there, how far
};

// Of what stands before somebody on foot; the ground that leads to him stays.
float coverBefore(vec3 place) {
    if (thinning.x <= 0.0) return 1.0;
    float near = 1.0 - smoothstep(0.92, 1.0, distance(place, eye) / thinning.x);
    return mix(1.0, 0.15, near * smoothstep(0.6, 1.1, place.y - thinning.y));
}
