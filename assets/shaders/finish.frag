// Constants of this program: `effects`, `hasShade`, and `smooths` for a picture whose edges have steps.
in vec2 place;

uniform sampler2D picture;
uniform sampler2D shade;
// A colour over everything, and its share.
flat in vec4 flashOver;
// Exposure and contrast.
flat in vec2 tone;

out vec4 pixel;

// Colours stay as they are until they come near to white; then they roll off and pale instead of clipping.
vec3 Film(vec3 light)
{
    const float start = 0.7;
    float peak = max(light.r, max(light.g, light.b));
    if (peak <= start)
        return light;
    float over = peak - start;
    float seen = start + (1.0 - start) * over / (over + 1.0 - start);
    return mix(light * (seen / peak), vec3(seen), 0.35 * over / (over + 1.0));
}

// From linear light to what screens are given: the power of 1 / 2.2, to half a step of theirs, in half of its time.
vec3 Encoded(vec3 light)
{
    vec3 root = sqrt(light);
    return 1.008 * root + 0.07 * sqrt(root) - 0.08 * light;
}

// As bright as it looks.
float Brightness(vec3 light) { return sqrt(min(dot(light, vec3(0.3, 0.59, 0.11)), 1.0)); }

// Mixes a pixel with its neighbours along the edge that runs through it. Each of them is read once and weighed by hand:
// where a processor draws, reads are what costs most here, and those between pixels twice as much.
vec3 Smoothed()
{
    vec2 source = place * vec2(textureSize(picture, 0));
    vec2 at = floor(source);
    vec2 pixelSize = 1.0 / vec2(textureSize(picture, 0));
    vec2 here = (at + 0.5) * pixelSize;
    vec3 middle = texture(picture, here).rgb;
    vec3 left = texture(picture, vec2(here.x - pixelSize.x, here.y)).rgb;
    vec3 right = texture(picture, vec2(here.x + pixelSize.x, here.y)).rgb;
    vec3 down = texture(picture, vec2(here.x, here.y - pixelSize.y)).rgb;
    vec3 up = texture(picture, vec2(here.x, here.y + pixelSize.y)).rgb;
    vec2 edge = 2.0 * vec2(Brightness(down) - Brightness(up), Brightness(left) - Brightness(right));
    vec2 steep = abs(edge);
    float strength = max(steep.x, steep.y);
    // The flatter the edge, the longer its steps.
    vec2 along = clamp(edge / max(min(steep.x, steep.y), 0.1 * strength + 1e-4), -3.0, 3.0);
    along *= 0.25 * smoothstep(0.06, 0.16, strength);
    // The mean of two places on the edge, as far as they lie towards each neighbour.
    vec2 off = source - at - 0.5;
    vec2 one = off - along;
    vec2 other = off + along;
    vec2 before = 0.5 * (max(-one, 0.0) + max(-other, 0.0));
    vec2 behind = 0.5 * (max(one, 0.0) + max(other, 0.0));
    // Far from the middle they would count more than once.
    float all = before.x + behind.x + before.y + behind.y;
    float share = 1.0 / max(all, 1.0);
    return (left * before.x + right * behind.x + down * before.y + up * behind.y) * share + middle * (1.0 - all * share);
}

void main()
{
    vec3 light = smooths != 0 ? Smoothed() : texture(picture, place).rgb;
    if (hasShade != 0)
    {
        // Each of the four smoothed places takes in four pixels: together the whole tile, and so no pattern is left.
        vec2 size = vec2(textureSize(shade, 0));
        vec2 corner = round(place * size);
        float open = 0.0;
        for (int i = 0; i < 4; ++i)
            open += texture(shade, (corner + vec2(i & 1, i >> 1) * 2.0 - 1.0) / size).r;
        // Never black: a shaded corner keeps a little warmth.
        light *= mix(vec3(0.20, 0.17, 0.18), vec3(1), open / 4.0);
    }
    if (effects == 0)
    {
        pixel = vec4(mix(Encoded(clamp(light, 0.0, 1.0)), flashOver.rgb, flashOver.a), 1.0);
        return;
    }
    vec3 seen = Encoded(Film(light * tone.x));
    seen = clamp((seen - 0.5) * tone.y + 0.5, 0.0, 1.0);
    // A little contrast, warm lights and cool shadows.
    seen *= 0.65 + 0.35 * seen * (3.0 - 2.0 * seen);
    float grey = dot(seen, vec3(0.3, 0.59, 0.11));
    seen = 1.05 * seen + vec3(0.0, 0.004, 0.018) - grey * vec3(0.038, 0.05, 0.082);
    vec2 off = place - 0.5;
    seen *= 1.0 - dot(off, off) * 0.22;
    pixel = vec4(mix(seen, flashOver.rgb, flashOver.a), 1.0);
}
