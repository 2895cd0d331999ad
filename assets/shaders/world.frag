#version 330 core

in vec3 worldPosition;
in vec3 worldNormal;
in vec3 metres;
in vec3 localNormal;
in vec4 tint;
in vec3 shadow0;
in vec3 shadow1;
flat in float seed;

uniform int surface;
uniform vec3 color;
uniform vec3 detail;
uniform float scale;
uniform float gloss;

uniform vec3 eye;
uniform vec3 toSun;
uniform vec3 sunLight;
uniform vec3 zenith;
uniform vec3 horizon;
uniform vec3 ground;
uniform float ambient;
uniform float hazeDistance;
uniform float time;
uniform int shadows;
uniform sampler2DShadow shadowMap0;
uniform sampler2DShadow shadowMap1;

out vec4 pixel;

const int Plain = 0, Windows = 1, Bricks = 2, Paving = 3, Asphalt = 4, Grass = 5, Water = 6, Glass = 7, Leaves = 8,
          Tiles = 9, Glow = 10;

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

// Soft edges of one pixel, and nothing where a pattern is finer than the pixels.
float Band(float at, float half_, float width)
{
    return 1.0 - smoothstep(half_ - width, half_ + width, abs(at));
}

vec3 SkyTowards(vec3 direction)
{
    float up = direction.y;
    vec3 sky = mix(horizon, zenith, pow(clamp(up, 0.0, 1.0), 0.55));
    return mix(sky, ground, smoothstep(0.0, -0.25, up));
}

float ShadowAt(sampler2DShadow map, vec3 at, float size)
{
    float lit = 0.0;
    for (int x = -1; x <= 1; ++x)
        for (int y = -1; y <= 1; ++y)
            lit += texture(map, vec3(at.xy + vec2(x, y) / size, at.z));
    return lit / 9.0;
}

float SunShare()
{
    if (shadows == 0)
        return 1.0;
    float size0 = float(textureSize(shadowMap0, 0).x);
    vec3 edge = abs(shadow0 - 0.5);
    if (max(edge.x, edge.y) < 0.48)
        return ShadowAt(shadowMap0, shadow0, size0);
    edge = abs(shadow1 - 0.5);
    float far = max(edge.x, edge.y);
    if (far > 0.5 || shadow1.z > 1.0)
        return 1.0;
    return mix(ShadowAt(shadowMap1, shadow1, size0), 1.0, smoothstep(0.42, 0.5, far));
}

void main()
{
    vec3 normal = normalize(worldNormal);
    vec3 toEye = normalize(eye - worldPosition);
    vec3 flat_ = abs(localNormal);
    bool level = flat_.y > 0.7;
    // Ground patterns run through from one tile to the next.
    vec2 at = level ? worldPosition.xz : flat_.x > flat_.z ? metres.zy : metres.xy;
    float pixelSize = max(length(fwidth(at)), 1e-4);
    float fade = clamp(1.0 - pixelSize / (0.35 * scale), 0.0, 1.0);

    vec3 base = color * pow(tint.rgb, vec3(2.2));
    float shine = gloss;
    float mirror = 0.0;
    vec3 glow = vec3(0);

    if (surface == Plain)
    {
        base *= 0.95 + 0.1 * Noise(at * 1.7 + seed * 50.0);
    }
    else if (surface == Windows && !level)
    {
        vec2 cell = at / scale + 0.5;
        vec2 id = floor(cell);
        vec2 inside = fract(cell) - 0.5;
        float width = pixelSize / scale;
        float frame = Band(inside.x, 0.30, width) * Band(inside.y + 0.02, 0.34, width);
        float pane = Band(inside.x, 0.26, width) * Band(inside.y + 0.02, 0.30, width);
        pane *= 1.0 - Band(inside.x, 0.012, width);
        float sill = Band(inside.y + 0.37, 0.02, width) * Band(inside.x, 0.33, width);
        base *= 0.96 + 0.08 * Noise(at * 0.6 + seed * 9.0);
        base = mix(base, base * 0.82, Band(inside.y - 0.49, 0.015, width) * fade);
        base = mix(base, vec3(0.8), max(frame - pane, sill) * 0.75 * fade);
        float lamp = step(0.86, Hash(id + floor(seed * 100.0)));
        vec3 room = mix(detail * 0.35, vec3(0.9, 0.62, 0.3), lamp * 0.5);
        float share = pane * mix(0.45, 1.0, fade);
        base = mix(base, room, share);
        mirror = share * 0.55;
        shine = mix(shine, 0.9, share);
    }
    else if (surface == Bricks || surface == Paving)
    {
        vec2 size = surface == Bricks ? vec2(0.5, 0.2) * scale : vec2(scale);
        vec2 cell = at / size;
        cell.x += 0.5 * mod(floor(cell.y), 2.0);
        vec2 inside = abs(fract(cell) - 0.5);
        vec2 width = vec2(pixelSize) / size;
        float joint = max(smoothstep(0.47 - width.x, 0.47 + width.x, inside.x),
                          smoothstep(0.46 - width.y, 0.46 + width.y, inside.y));
        base *= 0.88 + 0.24 * Hash(floor(cell)) * fade + 0.12 * (1.0 - fade);
        base = mix(base, detail, joint * fade * 0.8);
    }
    else if (surface == Asphalt)
    {
        float wear = Noise(at * 0.23) * 0.6 + Noise(at * 1.9) * 0.25 + Noise(at * 23.0) * 0.15 * fade;
        base = mix(base, detail, wear * 0.5);
    }
    else if (surface == Grass)
    {
        float tuft = Noise(at * 0.35) * 0.5 + Noise(at * 2.3) * 0.3 + Noise(at * 17.0) * 0.2;
        base = mix(base, detail, smoothstep(0.25, 0.8, tuft));
    }
    else if (surface == Leaves)
    {
        vec2 spot = metres.xz + metres.y * vec2(0.9, -0.7) + seed * 30.0;
        float leaf = Noise(spot * 2.0) * 0.5 + Noise(spot * 9.0) * 0.5 * fade + 0.25 * (1.0 - fade);
        base = mix(base, detail, leaf) * (0.55 + 0.6 * clamp(localNormal.y * 0.5 + 0.5, 0.0, 1.0));
    }
    else if (surface == Tiles)
    {
        vec2 cell = vec2(at.x / (0.35 * scale), metres.y / (0.22 * scale));
        float row = fract(cell.y);
        base *= 0.8 + 0.3 * row * fade + 0.12 * Hash(floor(cell)) * fade;
    }
    else if (surface == Water)
    {
        vec2 wave = worldPosition.xz * 0.35 + time * vec2(0.35, 0.2);
        float a = Noise(wave) + 0.5 * Noise(wave * 2.7 - time * 0.4);
        float b = Noise(wave + 40.0) + 0.5 * Noise(wave * 2.7 + time * 0.3);
        normal = normalize(vec3((a - 0.75) * 0.22, 1.0, (b - 0.75) * 0.22));
        base = mix(base, detail, clamp(a * 0.5, 0.0, 1.0));
        mirror = 0.9;
        shine = 0.97;
    }
    else if (surface == Glass)
    {
        mirror = 0.8;
        shine = 0.95;
    }
    else if (surface == Glow)
    {
        glow = base * 2.5;
    }

    float facing = clamp(dot(normal, toSun), 0.0, 1.0);
    float sun = facing > 0.0 ? SunShare() : 0.0;
    vec3 skyLight = mix(ground * 0.9 + horizon * 0.15, zenith * 0.55 + horizon * 0.6, normal.y * 0.5 + 0.5) * ambient;
    // Light from many sides has lost most of its blue.
    skyLight = mix(skyLight, vec3(dot(skyLight, vec3(0.3, 0.5, 0.2))) * vec3(1.02, 1.0, 1.03), 0.62);
    // A little bounce keeps the shaded side of a street warm.
    vec3 bounce = sunLight * ground * 0.06 * clamp(0.6 - normal.y, 0.0, 1.0);
    vec3 light = sunLight * facing * sun + skyLight + bounce;
    vec3 result = base * light + glow;

    float fresnel = 0.04 + 0.96 * pow(1.0 - clamp(dot(normal, toEye), 0.0, 1.0), 5.0);
    vec3 mirrored = reflect(-toEye, normal);
    result = mix(result, SkyTowards(vec3(mirrored.x, abs(mirrored.y), mirrored.z)), mirror * clamp(fresnel * 1.4 + 0.08, 0.0, 1.0));
    vec3 halfway = normalize(toSun + toEye);
    float spark = pow(clamp(dot(normal, halfway), 0.0, 1.0), mix(8.0, 400.0, shine * shine));
    result += sunLight * sun * spark * shine * shine * mix(0.05, 1.2, fresnel);

    // Haze takes the colour of the sky behind, warmer towards the sun.
    float distance_ = length(eye - worldPosition);
    float haze = 1.0 - exp2(-distance_ / hazeDistance);
    vec3 behind = SkyTowards(vec3(-toEye.x, max(-toEye.y, 0.0) * 0.3, -toEye.z));
    behind += sunLight * 0.05 * pow(clamp(dot(-toEye, toSun), 0.0, 1.0), 6.0);
    pixel = vec4(mix(result, behind, haze), 1.0);
}
