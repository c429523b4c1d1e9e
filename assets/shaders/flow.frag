// Slime that flows: arrows run the way it goes, and paler drops lag behind them.
in vec3 world;
in vec3 worldNormal;
in vec4 shade;
in vec4 flow;
out vec4 result;

void main() {
    float arrow = fract((flow.y + flow.z) * 4.0 - abs(flow.x) * 0.9);
    arrow = smoothstep(0.0, 0.06, arrow) * smoothstep(0.46, 0.4, arrow) * smoothstep(0.46, 0.4, abs(flow.x));
    float along = (flow.y + flow.w) * 6.2831853;
    float drops = sin(along * 5.0 + flow.x * 9.0) * sin(along * 3.0 - flow.x * 17.0);
    vec3 c = mix(shade.rgb, shade.rgb * 0.72, smoothstep(0.35, 0.55, drops));
    c = mix(c, vec3(0.95, 1.0, 0.9), arrow * 0.75);
    result = vec4(surface(c, world, normalize(worldNormal)), 1.0);
}
