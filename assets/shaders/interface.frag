#version 330 core

in vec2 place;
in vec4 tint;

uniform sampler2D atlas;

out vec4 pixel;

void main()
{
    pixel = vec4(tint.rgb, tint.a * texture(atlas, place).r);
}
