// Constants of this program: `effects`, `hasShade`, and `smooths` for a picture whose edges have steps.
in vec2 place;

uniform sampler2D picture;
uniform sampler2D shade;
// A colour over everything, and its share.
uniform vec3 flash;
uniform float flashed;
uniform float exposure;
uniform float contrast;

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

// As bright as it looks.
float Brightness(ivec2 at)
{
    vec3 light = texelFetch(picture, clamp(at, ivec2(0), textureSize(picture, 0) - 1), 0).rgb;
    return sqrt(min(dot(light, vec3(0.3, 0.59, 0.11)), 1.0));
}

// Mixes a pixel with its neighbours along the edge that runs through it.
vec3 Smoothed()
{
    ivec2 at = ivec2(place * vec2(textureSize(picture, 0)));
    float leftUp = Brightness(at + ivec2(-1, 1));
    float rightUp = Brightness(at + ivec2(1, 1));
    float leftDown = Brightness(at + ivec2(-1, -1));
    float rightDown = Brightness(at + ivec2(1, -1));
    vec2 edge = vec2(leftDown + rightDown - leftUp - rightUp, leftUp + leftDown - rightUp - rightDown);
    float strength = max(abs(edge.x), abs(edge.y));
    // The flatter the edge, the longer its steps.
    vec2 along = clamp(edge / max(min(abs(edge.x), abs(edge.y)), 0.1 * strength + 1e-4), -3.0, 3.0);
    // A thin line is darker or brighter than all around it, and stays whole.
    float here = Brightness(at);
    float low = min(min(leftUp, rightUp), min(leftDown, rightDown));
    float high = max(max(leftUp, rightUp), max(leftDown, rightDown));
    float isEdge = smoothstep(0.06, 0.16, strength) * step(low - 0.02, here) * step(here, high + 0.02);
    along *= isEdge / vec2(textureSize(picture, 0));
    return 0.5 * (texture(picture, place - along * 0.25).rgb + texture(picture, place + along * 0.25).rgb);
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
        pixel = vec4(mix(pow(clamp(light, 0.0, 1.0), vec3(1.0 / 2.2)), flash, flashed), 1.0);
        return;
    }
    vec3 seen = pow(Film(light * exposure), vec3(1.0 / 2.2));
    seen = clamp((seen - 0.5) * contrast + 0.5, 0.0, 1.0);
    // A little contrast, warm lights and cool shadows.
    seen = mix(seen, seen * seen * (3.0 - 2.0 * seen), 0.35);
    float grey = dot(seen, vec3(0.3, 0.59, 0.11));
    seen = mix(vec3(grey), seen, 1.05) + mix(vec3(0.0, 0.004, 0.018), vec3(0.012, 0.004, -0.014), grey);
    vec2 off = place - 0.5;
    seen *= 1.0 - dot(off, off) * 0.22;
    pixel = vec4(mix(seen, flash, flashed), 1.0);
}
