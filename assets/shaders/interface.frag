in vec2 place;
in vec4 tint;

uniform sampler2D atlas;
uniform int isPicture;

out vec4 pixel;

void main()
{
    vec4 found = texture(atlas, place);
    pixel = isPicture != 0 ? found * tint : vec4(tint.rgb, tint.a * found.r);
}
