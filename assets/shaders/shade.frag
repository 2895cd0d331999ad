// Corners and the ground below things get less light from around them.
in vec2 place;

uniform sampler2D depth;
uniform vec2 spread;
uniform vec2 planes;
uniform int samples;

out vec4 pixel;

const float Reach = 1.8;

// What the pixel there shows, as seen from the camera, z ahead.
vec3 PointAt(vec2 at)
{
    vec2 size = vec2(textureSize(depth, 0));
    vec2 middle = (floor(at * size) + 0.5) / size;
    return vec3((middle * 2.0 - 1.0) * spread, 1.0) * Ahead(texture(depth, middle).r, planes);
}

void main()
{
    // The middle of a pixel here, which has half of their number, is a corner there.
    vec2 step_ = 1.0 / vec2(textureSize(depth, 0));
    vec2 here = place + 0.5 * step_;
    vec3 point = PointAt(here);
    float far = smoothstep(60.0, 110.0, point.z);
    if (far >= 1.0)
    {
        pixel = vec4(1.0);
        return;
    }
    // Of the two neighbours on each axis the one on the same surface.
    vec3 right = PointAt(here + vec2(step_.x, 0)) - point;
    vec3 left = point - PointAt(here - vec2(step_.x, 0));
    vec3 up = PointAt(here + vec2(0, step_.y)) - point;
    vec3 down = point - PointAt(here - vec2(0, step_.y));
    vec3 normal = normalize(cross(abs(up.z) < abs(down.z) ? up : down, abs(right.z) < abs(left.z) ? right : left));

    // Each pixel of a 4 by 4 tile looks in other directions; the tile's mean is taken when the picture is finished.
    ivec2 tile = ivec2(gl_FragCoord.xy) & 3;
    float turn = float((tile.x * 4 + tile.y * 7 + (tile.x ^ tile.y) * 5) & 15) / 16.0;
    float radius = min(Reach / point.z, 0.25) / spread.y * 0.5;
    vec2 direction = vec2(cos(turn * 6.2832), sin(turn * 6.2832));
    float hidden = 0.0;
    for (int i = 0; i < samples; ++i)
    {
        float away = (float(i) + turn + 0.1) / float(samples);
        vec2 off = vec2(direction.x * spread.y / spread.x, direction.y) * radius * away;
        // On by the golden angle.
        direction = mat2(-0.737369, 0.675490, -0.675490, -0.737369) * direction;
        vec3 there = PointAt(here + off);
        vec3 other = there - point;
        float length2 = dot(other, other);
        float above = max(dot(other, normal) - 0.02 - 0.002 * point.z, 0.0);
        // The player's own hands would blacken the wall before him.
        hidden += above * inversesqrt(length2 + 1e-4) * clamp(1.0 - length2 / (Reach * Reach), 0.0, 1.0) *
                  smoothstep(0.7, 1.2, there.z);
    }
    float open = clamp(1.0 - 3.6 * hidden / float(samples), 0.0, 1.0);
    pixel = vec4(mix(open, 1.0, far));
}
