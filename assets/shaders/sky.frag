// Constants of this program: `dark` shows stars and moon, `clouds` are missing on a stage, `diving` is seen from below
// the water.
in vec3 view;
in Heaven
{
    flat vec3 toSun;
    flat vec3 sunLight;
    // By night the moon.
    flat vec3 toSecond;
    flat vec3 secondLight;
    flat vec3 zenith;
    flat vec3 horizon;
    flat vec3 ground;
    flat vec3 water;
    flat float night;
    flat float time;
} heaven;

out vec4 pixel;

void main()
{
    vec3 direction = normalize(view);
    if (diving != 0)
    {
        // The surface from below.
        vec2 wave = direction.xz / max(direction.y, 0.05) * 3.0;
        float ripple = Noise(wave + heaven.time * vec2(0.6, 0.35)) * Noise(wave * 1.7 - heaven.time * vec2(0.3, 0.5));
        float clear = smoothstep(0.05, 0.7, direction.y);
        pixel = vec4(Underwater(direction, heaven.water) * (1.0 + clear * (0.35 + 2.2 * smoothstep(0.25, 0.6, ripple))), 1.0);
        return;
    }
    vec3 sky = SkyColor(direction, heaven.zenith, heaven.horizon, heaven.ground);
    float towards = dot(direction, heaven.toSun);
    if (dark != 0 && direction.y > 0.0)
    {
        // Stars on a grid around the zenith, one here and there.
        vec2 cell = direction.xz / (direction.y + 0.4) * 90.0;
        vec2 off = fract(cell) - 0.2 - 0.6 * vec2(Hash(floor(cell) + 3.0), Hash(floor(cell) + 7.0));
        float bright = step(0.96, Hash(floor(cell))) * pow(Hash(floor(cell) + 11.0), 3.0);
        sky += heaven.night * bright * exp(-dot(off, off) * 90.0) * smoothstep(0.0, 0.3, direction.y) * 1.2;
        float moon = dot(direction, heaven.toSecond);
        sky += heaven.night * (vec3(0.9, 0.92, 0.85) * smoothstep(0.99955, 0.99965, moon) + heaven.secondLight * 0.25 * pow(max(moon, 0.0), 200.0));
    }
    if (clouds != 0 && direction.y > 0.02)
    {
        vec2 plane = direction.xz / (direction.y + 0.15) * 1.1 + heaven.time * 0.003;
        float puff = 0.0;
        float share = 0.55;
        vec2 scaled = plane;
        for (int i = 0; i < 4; ++i)
        {
            puff += Noise(scaled) * share;
            scaled = scaled * 2.3 + 17.0;
            share *= 0.46;
        }
        float cover = smoothstep(0.52, 0.68, puff) * smoothstep(0.02, 0.2, direction.y);
        // Thick middles are a little darker than the edges.
        vec3 white = (heaven.horizon + heaven.sunLight * 0.3) * mix(0.85, 0.62, smoothstep(0.6, 0.9, puff));
        sky = mix(sky, white, cover * 0.85);
    }
    sky += SunHaze(towards, heaven.sunLight) + heaven.sunLight * smoothstep(0.9993, 0.9997, towards) * 4.0;
    pixel = vec4(sky, 1.0);
}
