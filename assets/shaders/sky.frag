#version 330 core

in vec2 place;

uniform vec3 forward;
uniform vec3 right;
uniform vec3 up;
uniform vec2 spread;
uniform vec3 toSun;
uniform vec3 sunLight;
uniform vec3 zenith;
uniform vec3 horizon;
uniform vec3 ground;
uniform float time;

out vec4 pixel;

float Hash(vec2 p)
{
    p = fract(p * vec2(123.34, 456.21));
    p += dot(p, p + 45.32);
    return fract(p.x * p.y);
}

float Noise(vec2 p)
{
    vec2 cell = floor(p);
    vec2 f = fract(p);
    f = f * f * (3.0 - 2.0 * f);
    return mix(mix(Hash(cell), Hash(cell + vec2(1, 0)), f.x), mix(Hash(cell + vec2(0, 1)), Hash(cell + vec2(1, 1)), f.x),
               f.y);
}

void main()
{
    vec2 at = (place * 2.0 - 1.0) * spread;
    vec3 direction = normalize(forward + right * at.x + up * at.y);
    vec3 sky = mix(horizon, zenith, pow(clamp(direction.y, 0.0, 1.0), 0.55));
    sky = mix(sky, ground, smoothstep(0.0, -0.25, direction.y));
    if (direction.y > 0.02)
    {
        vec2 plane = direction.xz / (direction.y + 0.12) * 1.6 + time * 0.004;
        float cloud = 0.0;
        float share = 0.55;
        for (int i = 0; i < 5; ++i)
        {
            cloud += Noise(plane) * share;
            plane = plane * 2.1 + 17.0;
            share *= 0.5;
        }
        float cover = smoothstep(0.52, 0.85, cloud) * smoothstep(0.02, 0.25, direction.y);
        vec3 white = horizon * 0.75 + sunLight * 0.13;
        sky = mix(sky, white, cover * 0.75);
    }
    float towards = clamp(dot(direction, toSun), 0.0, 1.0);
    sky += sunLight * (smoothstep(0.9994, 0.9997, towards) * 4.0 + 0.10 * pow(towards, 40.0) + 0.04 * pow(towards, 6.0));
    pixel = vec4(sky, 1.0);
}
