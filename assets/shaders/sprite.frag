in vec2 place;
in vec4 tint;

uniform sampler2D picture;
uniform float least;

out vec4 pixel;

void main()
{
    vec4 found = texture(picture, place) * tint;
    if (found.a < least)
        discard;
    pixel = vec4(pow(found.rgb, vec3(2.2)), found.a);
}
