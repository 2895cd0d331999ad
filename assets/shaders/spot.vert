layout(location = 0) in vec3 position;
layout(location = 1) in vec4 low;
layout(location = 2) in vec4 axes;

uniform mat4 toClip;

out vec3 corner;
flat out vec4 foot;
flat out vec4 turn;

void main()
{
    corner = position;
    foot = low;
    turn = axes;
    gl_Position = toClip * vec4(position, 1.0);
}
