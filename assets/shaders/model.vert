// Meshes: many copies at once, each with its place, colours and shape.
layout(location = 0) in vec3 position;
layout(location = 1) in vec4 normal;
layout(location = 2) in vec4 outward;
layout(location = 3) in vec4 colour;
layout(location = 4) in uvec4 extra;  // named colour, looseness
layout(location = 5) in vec3 blend0;
layout(location = 6) in vec3 blend1;

layout(location = 7) in vec4 row0;  // the matrix to the world, row by row
layout(location = 8) in vec4 row1;
layout(location = 9) in vec4 row2;
layout(location = 10) in uvec4 named0;  // eight colours, four bytes each
layout(location = 11) in uvec4 named1;
layout(location = 12) in vec4 shape;  // hue, two blends, phase of the cloth: below 0, it opens before what is kept in view; from -128, as one thing, so far
layout(location = 13) in vec3 wind;  // of cloth; of what flows, its length and the speeds of its layers
layout(location = 14) in vec4 tint;
layout(location = 15) in vec4 flash;

uniform vec2 outline;  // width across and up the view; 0: none
uniform vec4 bounds;   // of the mesh: minimum x, y, size x, y

invariant gl_Position;  // some programs draw over the depths of others
out vec3 world;
out vec3 worldNormal;
out vec4 shade;
out vec2 opens;  // in places, as one thing
out vec2 across;
out vec4 flow;  // of what flows: place across and along it, and how far its two layers have got

vec3 turnHue(vec3 c, float hue) {
    float angle = hue * 6.2831853;
    vec3 k = vec3(0.57735);
    return c * cos(angle) + cross(k, c) * sin(angle) + k * dot(k, c) * (1.0 - cos(angle));
}

void main() {
    vec3 p = position + (blend0 - position) * shape.y + (blend1 - position) * shape.z;
    across = (position.xy - bounds.xy) / bounds.zw;
    world = vec3(dot(row0, vec4(p, 1.0)), dot(row1, vec4(p, 1.0)), dot(row2, vec4(p, 1.0)));
    worldNormal = vec3(dot(row0.xyz, normal.xyz), dot(row1.xyz, normal.xyz), dot(row2.xyz, normal.xyz));

    float loose = float(extra.y) / 255.0;
    if (loose > 0.0) {
        float beat = time * 5.0 + floor(abs(shape.w)) - loose * 5.0;
        float size = length(row0.xyz);
        world += wind * loose * loose * 0.05 * size;
        world += normalize(worldNormal) * sin(beat) * loose * 0.14 * size;
        worldNormal += wind * 0.02 * cos(beat) * loose;
    }

    flow = vec4(position.x, position.z * wind.x, fract(wind.yz * time));

    opens = shape.w >= 0.0 ? vec2(0.0) : shape.w > -128.0 ? vec2(1.0, 0.0) : vec2(0.0, fract(-shape.w) / 0.99);
    shade = colour;
    if (extra.x > 0u) {
        uint index = extra.x - 1u;
        uint bytes = index < 4u ? named0[index] : named1[index - 4u];
        shade = vec4(bytes & 255u, (bytes >> 8) & 255u, (bytes >> 16) & 255u, bytes >> 24) / 255.0;
    } else if (shape.x != 0.0) {
        shade.rgb = turnHue(shade.rgb, shape.x);
    }
    shade.rgb = mix(shade.rgb, flash.rgb * 1.6, flash.a) * tint.rgb;
    shade.a *= tint.a;

    gl_Position = viewProjection * vec4(world, 1.0);
    if (normal.w > 0.0) {  // the sun shines through cloth, which casts no shadow on itself
        worldNormal = normalize(worldNormal) + sunDirection * 1.15;
        world += sunDirection * 0.4;
    }
    if (outline.x > 0.0) {
        vec3 out3 = vec3(dot(row0.xyz, outward.xyz), dot(row1.xyz, outward.xyz), dot(row2.xyz, outward.xyz));
        vec2 way = (viewProjection * vec4(out3, 0.0)).xy;
        // What points at the eye has no way to go: it would stick out anywhere.
        float share = smoothstep(0.0, 0.35, length(way) / max(length(out3), 1e-5));
        if (share > 0.0) gl_Position.xy += normalize(way) * outline * gl_Position.w * share;
        const float foam = 1.3;  // metres: so much nearer it is seen upon what washes round a hull
        vec4 nearer = viewProjection * vec4(world + normalize(eye - world) * foam, 1.0);
        if (nearer.w > 0.0) gl_Position.z = nearer.z / nearer.w * gl_Position.w;
    }
}
