// Where a processor draws, a pixel pays for each number that it reads from a uniform as for twenty additions: what can be
// worked out at the corners comes from there.
in vec3 worldPosition;
in vec3 worldNormal;
in vec4 toEye;
in vec3 light;
in float facing;
in vec3 metres;
in vec3 localNormal;
in vec3 tint;
in float dullness;
in vec3 shadow0;
in vec3 shadow1;
in vec4 bySubject;
flat in vec3 extent;
flat in float seed;

uniform vec3 detail;
uniform float scale;
uniform float gloss;

uniform vec3 toSun;
uniform vec3 sunLight;
// By night the moon.
uniform vec3 toSecond;
uniform vec3 secondLight;
uniform vec3 zenith;
uniform vec3 horizon;
uniform vec3 ground;
// Light from the sky, and what the ground throws back.
uniform vec3 above;
uniform vec3 below;
uniform float night;
uniform float hazeDistance;
// Of the sea around the camera; black in the air.
uniform vec3 water;
uniform float time;

struct Lamp
{
    vec3 position;
    // 1 / range².
    float fall;
    vec3 light;
    // Cosine at the edge of its cone, and how quickly it grows bright from there.
    float edge;
    vec3 direction;
    float rise;
};
layout(std140) uniform Lamps
{
    Lamp lamps[32];
};
// For each tile of the picture how many lamps shine there, and their numbers.
uniform usamplerBuffer lampTiles;
uniform vec2 tilesPerPixel;

uniform float shadowStrength;
// The sharp shadow about the viewer on the left, the wide one on the right.
uniform sampler2DShadow shadowMap;

out vec4 pixel;

// Constants of this program:
// `surface`: which of these it draws.
// `shadows`: reads of the shadow along each axis; more make softer edges, 0 none.
// `dark`: whether lamps burn or night falls.
// `glossy`: whether more than panes and water mirror.
// `diving`: whether the camera is under water.
const int Plain = 0, Windows = 1, Bricks = 2, Paving = 3, Asphalt = 4, Grass = 5, Water = 6, Glass = 7, Leaves = 8,
          Tiles = 9, Glow = 10, Shops = 11, Flat = 12, Cloth = 13;

// What a pattern makes of the pixel.
vec3 base;
vec3 normal;
float shine;
// Share of the surface that mirrors like a pane.
float mirror = 0.0;
vec3 glow = vec3(0);

// Metres on the surface, and how many of them a pixel covers.
vec2 at;
vec2 pixelSize;
// 0 where a pattern is finer than the pixels and only its mean is left.
float fine;

// Whether the pixel is left out, so that whom the camera follows stays in sight: all are along the line to him, fewer and
// fewer around it.
bool IsBeforeSubject()
{
    // Wider near the eye, where a single leaf fills the picture.
    float beside = length(bySubject.xyz) + 0.3 * bySubject.w;
    float share = max(smoothstep(0.45, 0.6, beside), smoothstep(0.75, 0.9, bySubject.w));
    // Even noise, which shows neither rows nor lumps.
    return share <= fract(52.9829 * fract(dot(gl_FragCoord.xy, vec2(0.06711056, 0.00583715))));
}

// How much of the pixel lies within `half_` of the middle.
float Span(float place, float half_, float width)
{
    return clamp((half_ - abs(place)) / width + 0.5, 0.0, 1.0);
}

float Box(vec2 place, vec2 half_)
{
    return Span(place.x, half_.x, pixelSize.x) * Span(place.y, half_.y, pixelSize.y);
}

float SunShare()
{
    if (shadows == 0)
        return 1.0;
    vec2 edge = abs(shadow0.xy - 0.5);
    // The seam between the two is scattered, so that no line shows.
    bool isNear = max(edge.x, edge.y) + 0.012 * Hash(gl_FragCoord.xy * 0.1) < 0.49;
    vec3 place = isNear ? shadow0 : shadow1;
    edge = abs(shadow1.xy - 0.5);
    float lost = isNear ? 0.0 : smoothstep(0.42, 0.49, max(edge.x, edge.y));
    if (lost >= 1.0)
        return 1.0;
    place.x = (place.x + (isNear ? 0.0 : 1.0)) * 0.5;
    vec2 step_ = 0.8 / vec2(textureSize(shadowMap, 0));
    float lit = 0.0;
    for (int i = 0; i < shadows * shadows; ++i)
    {
        vec2 off = vec2(i % shadows, i / shadows) * 2.0 - float(shadows - 1);
        lit += texture(shadowMap, vec3(place.xy + off * step_, place.z));
    }
    lit /= float(shadows * shadows);
    return mix(1.0, lit, shadowStrength * (1.0 - lost));
}

vec3 LampLight()
{
    vec3 sum = vec3(0);
    ivec2 tile = ivec2(gl_FragCoord.xy * tilesPerPixel);
    int first = (tile.y * 32 + tile.x) * 33;
    int count = int(texelFetch(lampTiles, first).r);
    for (int i = 1; i <= count; ++i)
    {
        Lamp lamp = lamps[texelFetch(lampTiles, first + i).r];
        vec3 toLamp = lamp.position - worldPosition;
        float share = dot(toLamp, toLamp) * lamp.fall;
        if (share >= 1.0)
            continue;
        toLamp = normalize(toLamp);
        float cone = clamp((-dot(toLamp, lamp.direction) - lamp.edge) * lamp.rise, 0.0, 1.0);
        float strength = cone * cone * (3.0 - 2.0 * cone);
        strength *= (1.0 - share) * (1.0 - share) / (1.0 + 10.0 * share);
        sum += lamp.light * strength * clamp(dot(normal, toLamp), 0.0, 1.0);
    }
    return sum;
}

// Size of the rooms that fit a wall's width and height.
vec2 RoomSize()
{
    vec2 wall = vec2(abs(localNormal.x) > abs(localNormal.z) ? extent.z : extent.x, extent.y);
    return wall / max(round(wall / scale), 1.0);
}

// Where somebody is the lights go on one after the other, in so large a share of the rooms.
float LampsOn(float chance, float share)
{
    return smoothstep(0.0, 0.15, night - 0.8 * fract(chance * 57.0)) * step(fract(chance * 91.0), share);
}

// A wall with rows of windows that fit it.
void PaintWindows()
{
    vec2 unit = RoomSize();
    vec2 cell = at / unit;
    vec2 id = floor(cell) + floor(seed * 90.0);
    vec2 place = (fract(cell) - 0.5) * unit;
    vec2 half_ = vec2(mix(0.16, 0.24, fract(seed * 7.0)), 0.28) * min(unit, vec2(scale));
    place.y += 0.02 * scale;

    base *= 0.97 + 0.06 * Noise(at * 0.5 + seed * 9.0);
    // A ledge between the storeys, with its shadow.
    float storey = (1.0 - fract(cell.y)) * unit.y;
    base *= 1.0 + fine * (0.10 * Span(storey - 0.06, 0.06, pixelSize.y) - 0.14 * Span(storey - 0.17, 0.05, pixelSize.y));

    vec3 trim = mix(vec3(0.85), base, 0.25);
    float frame = Box(place, half_ + 0.10);
    float sill = Box(place + vec2(0, half_.y + 0.12), vec2(half_.x + 0.18, 0.06));
    float under = Box(place + vec2(0, half_.y + 0.24), vec2(half_.x + 0.16, 0.07));
    float pane = Box(place, half_);
    float bars = max(Span(place.x, 0.03, pixelSize.x), Span(place.y - half_.y * 0.35, 0.025, pixelSize.y));

    // Half of the houses have shutters.
    if (fract(seed * 13.0) > 0.5)
    {
        vec2 wing = vec2(abs(place.x) - half_.x * 1.55 - 0.10, place.y);
        float shutter = Box(wing, vec2(half_.x * 0.5, half_.y + 0.04));
        float slats = 0.86 + 0.14 * step(0.5, fract(place.y * 9.0)) * fine + 0.07 * (1.0 - fine);
        base = mix(base, mix(detail, vec3(0.25, 0.42, 0.36), fract(seed * 31.0)) * slats, shutter * (1.0 - frame));
    }

    // The room behind: darker above, where the wall's thickness throws its shadow; here and there a blind or curtains.
    float chance = Hash(id);
    float depth = clamp(place.y / half_.y * 0.5 + 0.5, 0.0, 1.0);
    vec3 room = detail * mix(0.75, 0.35, depth);
    float blind = step(1.3 - chance * 0.7, depth) * step(0.7, chance);
    float curtain = step(half_.x * 0.62, abs(place.x)) * step(chance, 0.35);
    vec3 cloth = mix(vec3(0.75, 0.72, 0.66), vec3(0.66, 0.42, 0.32), step(0.75, fract(chance * 17.0)));
    room = mix(room, cloth * 0.62, max(blind, curtain));
    room *= 1.0 - 0.5 * smoothstep(half_.y - 0.22, half_.y, place.y);

    base = mix(base, base * 0.72, under * fine);
    base = mix(base, trim, max(frame, sill) * fine);
    float glass = pane * (1.0 - bars * fine);
    base = mix(base, room, glass);
    if (dark != 0)
        glow += mix(vec3(0.95, 0.62, 0.30), vec3(0.80, 0.78, 0.62), fract(chance * 23.0)) * (0.35 + 0.65 * room / detail * 0.5) * glass * LampsOn(chance, 0.4);
    mirror = glass * (1.0 - 0.6 * max(blind, curtain));
    shine = mix(shine, 0.9, glass);
}

const vec3 ShopPaints[7] = vec3[](vec3(0.05, 0.12, 0.09), vec3(0.05, 0.10, 0.18), vec3(0.27, 0.05, 0.05),
                                  vec3(0.55, 0.33, 0.10), vec3(0.10, 0.24, 0.26), vec3(0.60, 0.53, 0.42),
                                  vec3(0.07, 0.07, 0.08));

// The ground floor of a house: shops side by side, each with a door, a pane and a sign of its own colour.
void PaintShops()
{
    float wall = abs(localNormal.x) > abs(localNormal.z) ? extent.z : extent.x;
    float unit = wall / max(round(wall / scale), 1.0);
    float id = floor(at.x / unit) + floor(seed * 90.0);
    float side = Hash(vec2(id, 3.0)) > 0.5 ? 1.0 : -1.0;
    vec2 place = vec2((fract(at.x / unit) - 0.5) * unit * side, at.y);
    float top = extent.y;
    float hue = Hash(vec2(id, 7.0));
    vec3 paint = ShopPaints[int(hue * 6.99)];

    float half_ = unit * 0.5 - 0.28;
    float front = Box(place - vec2(0, top * 0.42), vec2(half_, top * 0.42));
    base = mix(base, paint, front);

    float sign_ = Box(place - vec2(0, top * 0.83), vec2(half_ + 0.1, top * 0.085));
    base = mix(base, paint * 1.25, sign_);
    // Letters that nobody can read.
    vec2 letter = vec2(place.x * side / 0.2, (place.y - top * 0.83) / 0.13);
    float word = Span(place.x, half_ * mix(0.35, 0.7, hue), pixelSize.x) * step(0.2, Hash(vec2(floor(letter.x), id)));
    float strokes = Span(fract(letter.x) - 0.45, 0.32, pixelSize.x / 0.2) * Span(letter.y, 0.75 + 0.25 * Hash(vec2(id, floor(letter.x))), pixelSize.y / 0.13);
    base = mix(base, vec3(0.86, 0.80, 0.66), word * strokes * fine);

    // The door takes the left end, the pane the rest.
    float doorMiddle = -half_ + 0.75;
    float door = Box(place - vec2(doorMiddle, top * 0.34), vec2(0.5, top * 0.32));
    vec2 paneHalf = vec2(half_ - 0.85, top * 0.27);
    vec2 inPane = place - vec2(0.65, top * 0.43);
    float pane = max(Box(inPane, paneHalf), door * step(top * 0.16, place.y));
    float bars = Span(fract(inPane.x / 1.5) - 0.5, 0.02, pixelSize.x / 1.5) * (1.0 - door);
    float glass = pane * (1.0 - bars * fine);

    // Warm light and shelves behind the pane.
    float shelf = smoothstep(0.35, 0.4, fract(inPane.y * 1.6)) * step(0.3, Hash(floor(vec2(inPane.x * 2.6, inPane.y * 1.6)) + id));
    vec3 goods = vec3(0.45, 0.33, 0.22) + 0.14 * cos(6.283 * (Hash(floor(vec2(inPane.x * 2.6, inPane.y * 1.6))) + vec3(0.0, 0.2, 0.35)));
    vec3 room = mix(detail, vec3(0.50, 0.36, 0.20), 0.35 + 0.3 * clamp(inPane.y / paneHalf.y, -1.0, 1.0));
    room = mix(room, goods, shelf * fine * 0.6 * (1.0 - door));
    base = mix(base, room, glass);
    glow += room * glass * mix(0.12, 1.6, night);
    mirror = glass;
    shine = mix(shine, 0.9, glass);
}

// Rooms behind panes, some of them lit by night, as bright as `detail`.
void LightRooms()
{
    vec2 unit = RoomSize();
    vec2 cell = at / unit;
    vec2 id = floor(cell) + floor(seed * 90.0);
    vec2 place = fract(cell) * unit;
    float chance = Hash(id);
    // On some storeys hardly anybody is left, on others most still work. Panes that are lower than a room are those of
    // shops, which show what they have by night, too.
    float share = extent.y < scale ? 0.8 : mix(0.15, 0.8, Hash(vec2(id.y, 5.0)));
    float lit = LampsOn(chance, share) * Box(place - 0.5 * unit, 0.5 * unit - 0.04);
    // It falls from the ceiling, and what stands in the room hides some of it.
    float thing = 1.1 * Hash(id + floor(place.x / 0.45) * 0.37);
    float height = place.y / unit.y;
    float light = mix(0.45, 1.0, height * height) * (1.0 - 0.65 * fine * step(place.y, thing));
    vec3 hue = mix(vec3(1.0, 0.66, 0.34), vec3(0.72, 0.85, 1.0), smoothstep(0.35, 0.65, fract(chance * 23.0)));
    glow += detail * hue * light * lit * mix(0.55, 1.0, fract(chance * 37.0));
}

void PaintCourses(vec2 brick, float joint)
{
    vec2 cell = at / brick;
    cell.x += 0.5 * mod(floor(cell.y), 2.0);
    vec2 place = abs(fract(cell) - 0.5) * brick;
    float stone = Box(place, brick * 0.5 - joint);
    vec2 id = floor(cell);
    base *= mix(1.0, 0.9 + 0.2 * Hash(id), fine) * (0.96 + 0.08 * Noise(at * 0.4));
    base = mix(base, detail, (1.0 - stone) * fine * 0.75);
}

void PaintLeaves()
{
    // Facets like folded paper, softened by the round shape below.
    vec3 facet = normalize(cross(dFdy(worldPosition), dFdx(worldPosition)));
    facet *= sign(dot(facet, toEye.xyz));
    normal = normalize(mix(normal, facet, 0.55));
    float height = clamp(metres.y / max(extent.y, 0.01), 0.0, 1.0);
    float leaf = Noise(worldPosition.xz * 2.3 + worldPosition.y * 1.7);
    base = mix(base, detail, clamp(height * 0.75 + (leaf - 0.5) * 0.5 + (seed - 0.5) * 0.5, 0.0, 1.0));
    // Little light finds its way between the lower branches.
    base *= 0.62 + 0.38 * height;
}

void PaintWater()
{
    vec2 wave = worldPosition.xz * 0.35 + time * vec2(0.35, 0.2);
    float a = Noise(wave) + 0.5 * Noise(wave * 2.7 - time * 0.4);
    float b = Noise(wave + 40.0) + 0.5 * Noise(wave * 2.7 + time * 0.3);
    normal = normalize(vec3((a - 0.75) * 0.22, 1.0, (b - 0.75) * 0.22));
    base = mix(base, detail, clamp(a * 0.5, 0.0, 1.0));
    mirror = 1.0;
    shine = 0.97;
}

void main()
{
    normal = normalize(worldNormal);
    float away = length(toEye.xyz);
    vec3 ahead = -toEye.xyz / away;
    vec3 axis = abs(localNormal);
    bool level = axis.y > 0.7;
    // Ground patterns run through from one piece to the next.
    at = level ? worldPosition.xz : axis.x > axis.z ? metres.zy : metres.xy;
    pixelSize = max(fwidth(at), vec2(1e-4));
    fine = clamp(1.3 - max(pixelSize.x, pixelSize.y) * 7.0 / scale, 0.0, 1.0);
    base = tint;
    shine = gloss;
    if (surface == Flat)
    {
        pixel = vec4(base, 1.0);
        return;
    }

    if (surface == Windows && !level)
        PaintWindows();
    else if (surface == Shops && !level)
        PaintShops();
    else if (surface == Bricks)
        PaintCourses(vec2(0.5, 0.22) * scale, 0.012 * scale);
    else if (surface == Paving)
        PaintCourses(vec2(scale), 0.012);
    else if (surface == Asphalt)
        base = mix(base, detail, Noise(at * 0.23) * 0.5 + Noise(at * 1.9) * 0.2 + Noise(at * 23.0) * 0.3 * fine);
    else if (surface == Grass)
        base = mix(base, detail, smoothstep(0.2, 0.8, Noise(at * 0.13) * 0.5 + Noise(at * 1.1) * 0.3 + Noise(at * 9.0) * 0.2));
    else if (surface == Leaves)
        PaintLeaves();
    else if (surface == Tiles && axis.y < 0.05)
        base = detail;
    else if (surface == Tiles)
    {
        vec2 cell = vec2(at.x / (0.45 * scale), metres.y / (0.24 * scale));
        cell.x += 0.5 * mod(floor(cell.y), 2.0);
        base *= mix(1.0, (0.84 + 0.2 * fract(cell.y)) * (0.94 + 0.14 * Hash(floor(cell))), fine);
    }
    else if (surface == Water)
        PaintWater();
    else if (surface == Glass)
    {
        mirror = 1.0;
        shine = 0.95;
        if (dark != 0 && !level)
            LightRooms();
    }
    else if (surface == Glow)
        glow = base * mix(1.2, 3.0, night);
    else
        // Fixed to the thing, which may move.
        base *= 0.97 + 0.06 * Noise((level ? metres.xz : at) * 1.3);
    if (dark != 0)
        glow += base * (1.0 - dullness) * night * 1.5;

    // Leaves and waves turn the surface at each pixel.
    bool isBent = surface == Leaves || surface == Water;
    bool mirrors = glossy != 0 || surface == Windows || surface == Shops || surface == Water || surface == Glass;
    float towardsSun = isBent || mirrors ? clamp(dot(normal, toSun), 0.0, 1.0) : facing;
    float sun = towardsSun > 0.0 ? SunShare() : 0.0;
    vec3 received = isBent ? LightAround(normal, above, below, toSecond, secondLight) : light;
    if (isBent || shadows != 0)
        received += sunLight * towardsSun * sun;
    if (dark != 0)
        received += LampLight();
    vec3 result = base * received + glow;

    // Panes show the sky, and near the horizon the other side of the street.
    if (mirrors)
    {
        float across = 1.0 - clamp(-dot(normal, ahead), 0.0, 1.0);
        float fresnel = across * across * across * across * across;
        vec3 mirrored = reflect(ahead, normal);
        vec3 seen = SkyColor(vec3(mirrored.x, abs(mirrored.y), mirrored.z), zenith, horizon, ground);
        if (surface != Water)
            seen = mix(mix(ground, horizon, 0.25), seen, smoothstep(0.05, 0.45, mirrored.y + 0.1 * Noise(at * 0.7)));
        result = mix(result, seen, clamp(mirror * (0.14 + 0.8 * fresnel) + gloss * gloss * (0.06 + 0.6 * fresnel), 0.0, 1.0));
        float spark = pow(clamp(dot(normal, normalize(toSun - ahead)), 0.0, 1.0), mix(10.0, 500.0, shine * shine));
        result += sunLight * sun * spark * shine * shine * mix(0.25, 2.0, fresnel);
    }

    // Haze takes the colour of the sky behind, warmer towards the sun.
    float haze = 1.0 - exp2(-away);
    vec3 behind = ClearSky(max(ahead.y, 0.0) * 0.3, zenith, horizon) + SunHaze(toEye.w / away, sunLight);
    if (diving != 0)
    {
        result *= mix(vec3(1), water * 2.5, 0.6);
        behind = Underwater(ahead, water);
        haze = 1.0 - exp2(-away * hazeDistance / 5.0);
    }
    // Not before: its neighbours compare themselves with it.
    if ((surface == Leaves || surface == Cloth) && IsBeforeSubject())
        discard;
    pixel = vec4(mix(result, behind, haze), 1.0);
}
