// Constants of this program: `isPicture`, and `hangs` where something of it stands in the world.
in vec2 place;
in vec4 tint;
in vec2 behind;
in float least;

uniform sampler2D atlas;
// Of the world behind the interface, which may have fewer pixels.
uniform sampler2D depth;

out vec4 pixel;

void main()
{
    if (hangs != 0 && texture(depth, behind).r < least)
        discard;
    vec4 found = texture(atlas, place);
    pixel = isPicture != 0 ? found * tint : vec4(tint.rgb, tint.a * found.r);
}
