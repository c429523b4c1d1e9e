// What all lit surfaces share.
uniform vec3 sunDirection;  // towards the sun
uniform vec3 sunColour;
uniform vec3 ambient;
uniform float skyAmbient;  // 1: less light from below
uniform vec4 lamps[4];     // place, range
uniform vec3 lampColours[4];
uniform int lampCount;
uniform mat4 shadowMatrix;
uniform float hasShadow;
uniform highp sampler2DShadow shadowMap;

float sunlight(vec3 place) {
    if (hasShadow < 0.5) return 1.0;
    vec3 p = (shadowMatrix * vec4(place, 1.0)).xyz * 0.5 + 0.5;
    vec2 edge = abs(p.xy - 0.5) * 2.0;
    if (max(edge.x, edge.y) > 1.0 || p.z > 1.0) return 1.0;
    float step = 1.0 / 1024.0, lit = 0.0;
    lit += texture(shadowMap, vec3(p.xy + vec2(-step, -step), p.z));
    lit += texture(shadowMap, vec3(p.xy + vec2(step, -step), p.z));
    lit += texture(shadowMap, vec3(p.xy + vec2(-step, step), p.z));
    lit += texture(shadowMap, vec3(p.xy + vec2(step, step), p.z));
    return mix(lit * 0.25, 1.0, smoothstep(0.8, 1.0, max(edge.x, edge.y)));
}

vec3 lit(vec3 colour, vec3 place, vec3 n) {
    float facing = dot(n, sunDirection);
    float sun = clamp(facing * 0.85 + 0.15, 0.0, 1.0) * (facing > 0.0 ? sunlight(place + n * 0.07) : 1.0);
    vec3 light = ambient * mix(1.0, 0.72 + 0.28 * n.y, skyAmbient) + sunColour * sun;
    for (int i = 0; i < lampCount; ++i) {
        vec3 way = lamps[i].xyz - place;
        float far = length(way);
        float near = clamp(1.0 - far / max(lamps[i].w, 0.001), 0.0, 1.0);
        light += lampColours[i] * near * near * clamp(dot(n, way / max(far, 0.001)) * 0.6 + 0.4, 0.0, 1.0);
    }
    return colour * light;
}
