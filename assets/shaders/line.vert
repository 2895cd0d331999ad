layout(location = 0) in vec3 position;
layout(location = 1) in vec4 color;

uniform mat4 toClip;

out vec4 tint;

void main()
{
    tint = color;
    gl_Position = toClip * vec4(position, 1.0);
}
