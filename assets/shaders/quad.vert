// Interface, text, particles and trails.
layout(location = 0) in vec3 position;
layout(location = 1) in vec2 uv;
layout(location = 2) in vec4 colour;
layout(location = 3) in vec4 outline;
layout(location = 4) in uvec4 extra;  // kind, two masks, amount

layout(std140) uniform Masks {
    vec4 maskX[16];  // from the world to the mask's own space
    vec4 maskY[16];
    vec4 maskSize[16];  // half sizes, softness
};

out vec2 at;
out vec4 shade;
out vec4 edge;
out vec4 within;      // where in its two masks, in softnesses from the middle
flat out vec4 reach;  // how far these go
flat out uint kind;
flat out float amount;
out vec2 ground;

// Where in the mask, and how far it goes.
vec4 maskAt(uint mask) {
    if (mask == 0u) return vec4(0.0, 0.0, 1e6, 1e6);
    uint i = mask - 1u;
    vec4 place = vec4(position, 1.0);
    vec2 soft = max(maskSize[i].zw, vec2(0.5));
    return vec4(dot(maskX[i], place) / soft.x, dot(maskY[i], place) / soft.y, maskSize[i].xy / soft);
}

void main() {
    at = uv;
    shade = colour;
    edge = outline;
    kind = extra.x;
    amount = float(extra.w) / 255.0;
    ground = position.xz;
    vec4 outer = maskAt(extra.y), inner = maskAt(extra.z);
    within = vec4(outer.xy, inner.xy);
    reach = vec4(outer.zw, inner.zw);
    gl_Position = viewProjection * vec4(position, 1.0);
    const float crests = 0.15;  // as in ParticleSystem.cpp
    if (kind == 9u && eye.y > crests) {
        vec4 sea = viewProjection * vec4(mix(eye, position, (eye.y - crests) / (eye.y - position.y)), 1.0);
        if (sea.w > 0.0) gl_Position.z = sea.z / sea.w * gl_Position.w;
    }
}
