in vec4 tint;

out vec4 pixel;

void main()
{
    pixel = vec4(pow(tint.rgb, vec3(2.2)), tint.a);
}
