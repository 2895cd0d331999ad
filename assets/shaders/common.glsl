// Stands before every shader.

// Metres ahead of a camera with these near and far planes.
float Ahead(float depth, vec2 planes)
{
    float seen = depth * 2.0 - 1.0;
    return 2.0 * planes.x * planes.y / (planes.x + planes.y - seen * (planes.y - planes.x));
}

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

// The clear sky, and the ground below the horizon.
vec3 SkyColor(vec3 direction, vec3 zenith, vec3 horizon, vec3 ground)
{
    vec3 sky = mix(horizon, zenith, pow(clamp(direction.y, 0.0, 1.0), 0.6));
    return mix(sky, ground, smoothstep(0.0, -0.25, direction.y));
}

// Light that hangs in the air about the sun.
vec3 SunHaze(float towardsSun, vec3 sunLight)
{
    float near = clamp(towardsSun, 0.0, 1.0);
    return sunLight * (0.10 * pow(near, 5.0) + 0.16 * pow(near, 48.0));
}

// The sea around a diver: light from above, dark below.
vec3 Underwater(vec3 direction, vec3 water)
{
    float up = direction.y * 0.5 + 0.5;
    return water * mix(0.3, 1.7, up * up);
}
