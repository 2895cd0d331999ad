// Stands before every shader.

// Metres ahead of a camera with these near and far planes.
float Ahead(float depth, vec2 planes)
{
    float seen = depth * 2.0 - 1.0;
    return 2.0 * planes.x * planes.y / (planes.x + planes.y - seen * (planes.y - planes.x));
}

// Metres ahead of his eyes within which the player's own hands are.
const float HandReach = 1.0;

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
    return mix(mix(Hash(cell), Hash(cell + vec2(1, 0)), f.x),
               mix(Hash(cell + vec2(0, 1)), Hash(cell + vec2(1, 1)), f.x), f.y);
}

// At a height from 0 to 1.
vec3 ClearSky(float height, vec3 zenith, vec3 horizon) { return mix(horizon, zenith, pow(height, 0.6)); }

// The clear sky, and the ground below the horizon.
vec3 SkyColor(vec3 direction, vec3 zenith, vec3 horizon, vec3 ground)
{
    return mix(ClearSky(clamp(direction.y, 0.0, 1.0), zenith, horizon), ground, smoothstep(0.0, -0.25, direction.y));
}

// Light that hangs in the air about the sun: a wide glow, the 5th power, and a narrow one, the 48th.
vec3 SunHaze(float towardsSun, vec3 sunLight)
{
    float near = clamp(towardsSun, 0.0, 1.0);
    float near2 = near * near;
    float near3 = near2 * near;
    float near12 = near3 * near3 * near3 * near3;
    float near24 = near12 * near12;
    return sunLight * (0.10 * near3 * near2 + 0.16 * near24 * near24);
}

// What falls on a surface from the sky, from the ground and from the second light.
vec3 LightAround(vec3 normal, vec3 above, vec3 below, vec3 toSecond, vec3 secondLight)
{
    return mix(below, above, normal.y * 0.5 + 0.5) + secondLight * clamp(dot(normal, toSecond), 0.0, 1.0);
}

// The sea around a diver: light from above, dark below.
vec3 Underwater(vec3 direction, vec3 water)
{
    float up = direction.y * 0.5 + 0.5;
    return water * mix(0.3, 1.7, up * up);
}
