in vec2 place;
in vec4 tint;
flat in float seed;

// Of the day, for those that have none of their own.
uniform vec3 light;
uniform int glows;

out vec4 pixel;

// Which of these this program draws is its constant `shape`.
const int Soft = 0, Puff = 1, Disc = 2, Chip = 3, Star = 4, Ring = 5, Cross = 6;

float Cover()
{
    float far = length(place);
    if (shape == Soft)
        return pow(max(1.0 - far, 0.0), 1.5);
    if (shape == Puff)
    {
        float ragged = Noise(place * 2.2 + seed) * 0.65 + Noise(place * 5.0 - seed) * 0.35;
        return smoothstep(1.0, 0.25, far + ragged * 0.55) * (0.6 + 0.4 * ragged);
    }
    if (shape == Disc)
        return smoothstep(1.0, 0.85, far);
    if (shape == Star)
    {
        float around = atan(place.x, place.y) * 5.0 / 6.2831853;
        float tip = abs(fract(around + 0.5) - 0.5) * 2.0;
        return smoothstep(0.05, 0.0, far - mix(1.0, 0.42, tip));
    }
    if (shape == Ring)
        return smoothstep(0.28, 0.0, abs(far - 0.72));
    if (shape == Cross)
        return step(min(abs(place.x), abs(place.y)), 0.3);
    return 1.0;
}

void main()
{
    float opacity = Cover() * tint.a;
    vec3 color = pow(tint.rgb, vec3(2.2));
    // What glows outshines the day and hides most of it, or flames would be pale before a bright wall. The rest is a
    // little darker below, as round things are.
    color *= glows != 0 ? vec3(1.4) : light * (0.9 + 0.1 * place.y);
    pixel = vec4(color * opacity, glows != 0 ? opacity * 0.75 : opacity);
}
