#version 330 core

// One instance of a mesh: the first three rows of its matrix.
layout(location = 0) in vec3 position;
layout(location = 1) in vec3 normal;
layout(location = 2) in vec4 color;
layout(location = 3) in vec4 row0;
layout(location = 4) in vec4 row1;
layout(location = 5) in vec4 row2;

uniform mat4 toClip;
uniform mat4 toShadow0;
uniform mat4 toShadow1;

out vec3 worldPosition;
out vec3 worldNormal;
// In metres, along the axes of the object, so that patterns fit every size.
out vec3 metres;
out vec3 localNormal;
out vec4 tint;
out vec3 shadow0;
out vec3 shadow1;
flat out float seed;

void main()
{
    vec4 local = vec4(position, 1.0);
    worldPosition = vec3(dot(row0, local), dot(row1, local), dot(row2, local));
    mat3 turn = transpose(mat3(row0.xyz, row1.xyz, row2.xyz));
    vec3 scale = vec3(length(turn[0]), length(turn[1]), length(turn[2]));
    worldNormal = turn * (normal / max(scale * scale, vec3(1e-6)));
    metres = position * scale;
    localNormal = normal;
    tint = color;
    seed = fract(sin(dot(vec3(row0.w, row1.w, row2.w), vec3(12.9898, 78.233, 37.719))) * 43758.5453);
    shadow0 = (toShadow0 * vec4(worldPosition, 1.0)).xyz * 0.5 + 0.5;
    shadow1 = (toShadow1 * vec4(worldPosition, 1.0)).xyz * 0.5 + 0.5;
    gl_Position = toClip * vec4(worldPosition, 1.0);
}
