#version 330 core

in vec2 place;

uniform sampler2D picture;
uniform int effects;

out vec4 pixel;

// Bright parts roll off instead of clipping.
vec3 Film(vec3 x)
{
    return clamp((x * (2.51 * x + 0.03)) / (x * (2.43 * x + 0.59) + 0.14), 0.0, 1.0);
}

void main()
{
    vec3 light = texture(picture, place).rgb;
    if (effects == 0)
    {
        pixel = vec4(pow(clamp(light, 0.0, 1.0), vec3(1.0 / 2.2)), 1.0);
        return;
    }
    vec3 seen = pow(Film(light * 0.78), vec3(1.0 / 2.2));
    float grey = dot(seen, vec3(0.3, 0.59, 0.11));
    seen = mix(vec3(grey), seen, 1.12);
    vec2 off = place - 0.5;
    seen *= 1.0 - dot(off, off) * 0.32;
    pixel = vec4(seen, 1.0);
}
