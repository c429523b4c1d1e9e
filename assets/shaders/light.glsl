// What all lit surfaces share.
uniform highp sampler2DShadow shadowMap;

vec3 onShadowMap(vec3 place) { return (shadowMatrix * vec4(place, 1.0)).xyz * 0.5 + 0.5; }

float litBeyond(vec3 p, float lit) {  // the map's edge
    vec2 edge = abs(p.xy - 0.5) * 2.0;
    return max(max(lit, clamp((max(edge.x, edge.y) - 0.8) * 5.0, 0.0, 1.0)), 1.0 - hasShadow);
}

float sunlight(vec3 place) {
    vec3 p = onShadowMap(place);
#ifdef SEEN_THROUGH
    return litBeyond(p, texture(shadowMap, p));
#endif
    const vec3 one = vec3(0.45, 1.2, 0.0) / 1024.0, two = vec3(-1.26, -0.21, 0.0) / 1024.0;  // looks soften the steps
    float lit = texture(shadowMap, p + one) + texture(shadowMap, p + two) + texture(shadowMap, p - one - two);
    return litBeyond(p, smoothstep(0.1, 0.9, lit / 3.0));
}

// In the storm little light is left, and less colour: what is calm stands out from it, whatever colour its sea has.
vec3 inGloom(vec3 colour, vec3 place, float share) {
    float beyond = length(place.xz - gloom.xy) - gloom.z;
    share *= smoothstep(-max(gloom.w, 0.01), max(gloom.w, 0.01), beyond);
    vec3 grey = vec3(dot(colour, vec3(0.3, 0.5, 0.2)));
    return mix(colour, mix(colour, grey, gloomLight.a) * gloomLight.rgb, share);
}

vec3 lit(vec3 colour, vec3 place, vec3 n) {
    float facing = dot(n, sunDirection);
    float sun = clamp(facing * 0.85 + 0.15, 0.0, 1.0) * (facing > 0.0 ? sunlight(place + n * 0.07) : 1.0);
    vec3 light = ambient * mix(1.0, 0.72 + 0.28 * n.y, skyAmbient) + sunColour * sun;
    for (int i = 0; i < int(lampCount); ++i) {
        vec3 way = lamps[i].xyz - place;
        float far = length(way);
        float near = clamp(1.0 - far / max(lamps[i].w, 0.001), 0.0, 1.0);
        light += lampColours[i].rgb * near * near * clamp(dot(n, way / max(far, 0.001)) * 0.6 + 0.4, 0.0, 1.0);
    }
#ifndef GROUND
    light += vec3(0.06, 0.12, 0.2) * (1.0 - sun);  // the sea throws light into the shade
#endif
    light *= colour;
    float most = max(max(light.r, light.g), max(light.b, 0.001)), over = max(most - 0.8, 0.0);
    light *= (most - over + over / (1.0 + 3.0 * over)) / most;  // what is bright keeps its colour
#ifdef GROUND
    const float dark = 0.75;
#else
    const float dark = 0.2;  // in the storm the ships stand out
#endif
    return inGloom(light, place, dark);
}

#ifdef GROUND
uniform sampler2D ripples;

// Land is rippled by the wind, and dark where waves have wetted it; what always lies below them is bright.
vec3 weathered(vec3 colour, vec3 place, vec3 n) {
    vec2 pattern = textureLod(ripples, place.xz * vec2(0.07, 0.1), 1.0).rg;
    float wet = clamp(min(0.78 - place.y - pattern.r * 0.5, place.y + 0.5) * 2.6, 0.0, 1.0);
    return colour * (1.0 + (min(pattern.g, 0.6) - 0.3) * 0.66 * n.y) * mix(vec3(0.97, 0.95, 0.92), vec3(0.66, 0.67, 0.69), wet);
}
#endif

// With a gleam along its rim, which lifts ships off the sea.
vec3 surface(vec3 colour, vec3 place, vec3 n) {
#ifdef GROUND
    const vec3 gleam = vec3(0.09, 0.108, 0.126);
#else
    const vec3 gleam = vec3(0.2, 0.25, 0.3);
#endif
    float rim = 1.0 - clamp(dot(n, normalize(eye - place)), 0.0, 1.0);
    return lit(colour, place, n) + gleam * (rim * rim * rim);
}
