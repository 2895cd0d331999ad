// A line around the mask, behind the player's hands.
in vec2 place;

uniform sampler2D mask;
uniform sampler2D depth;
uniform vec2 planes;
// Pixels.
uniform float width;

out vec4 pixel;

void main()
{
    if (texture(mask, place).a > 0.5 || Ahead(texture(depth, place).r, planes) < HandReach)
        discard;
    vec2 reach = width / vec2(textureSize(mask, 0));
    vec4 near = vec4(0);
    for (int i = 0; i < 16; ++i)
    {
        float angle = float(i) * 0.3927;
        vec2 off = vec2(cos(angle), sin(angle)) * reach;
        near = max(near, max(texture(mask, place + off), texture(mask, place + off * 0.5)));
    }
    pixel = vec4(near.rgb / max(near.a, 0.01), near.a);
}
