layout(location = 0) in vec3 position;
layout(location = 1) in vec3 normal;
// In linear light.
layout(location = 2) in vec4 color;
layout(location = 3) in int bone;

// The first three rows of a matrix to the world for each bone of each instance.
uniform samplerBuffer poses;
uniform int first;
uniform int bones;
uniform mat4 toClip;
uniform mat4 toShadow0;
uniform mat4 toShadow1;
// The box around the mesh.
uniform vec3 low;
uniform vec3 size;
// Of the material.
uniform vec3 paint;

uniform vec3 eye;
// From there to what leaves and cloth do not hide; 0 without.
uniform vec3 toSubject;
uniform float hazeDistance;
uniform vec3 toSun;
uniform vec3 sunLight;
uniform vec3 above;
uniform vec3 below;
uniform vec3 toSecond;
uniform vec3 secondLight;

out vec3 worldPosition;
out vec3 worldNormal;
// In distances at which the haze takes half of the colour, and how far it leads towards the sun.
out vec4 toEye;
// What falls on it: without shadows the sun's too.
out vec3 light;
// How much the surface looks to the sun.
out float facing;
// From the mesh's lowest corner along the axes of the object, in metres, so that patterns fit every size.
out vec3 metres;
out vec3 localNormal;
out vec3 tint;
// Without it the thing shines by night.
out float dullness;
out vec3 shadow0;
out vec3 shadow1;
// Off the line from the eye to the subject, and along it, as shares of its length.
out vec4 bySubject;
flat out vec3 extent;
flat out float seed;

void main()
{
    int pose = (first + gl_InstanceID * bones + bone) * 3;
    vec4 row0 = texelFetch(poses, pose);
    vec4 row1 = texelFetch(poses, pose + 1);
    vec4 row2 = texelFetch(poses, pose + 2);
    vec4 local = vec4(position, 1.0);
    worldPosition = vec3(dot(row0, local), dot(row1, local), dot(row2, local));
    mat3 turn = transpose(mat3(row0.xyz, row1.xyz, row2.xyz));
    vec3 scale = vec3(length(turn[0]), length(turn[1]), length(turn[2]));
    worldNormal = turn * (normal / max(scale * scale, vec3(1e-6)));
    metres = (position - low) * scale;
    extent = size * scale;
    localNormal = normal;
    tint = color.rgb * paint;
    dullness = color.a;
    seed = Hash(vec2(row0.w, row2.w) * 0.037 + row1.w * 0.011);
    vec3 outwards = normalize(worldNormal);
    facing = clamp(dot(outwards, toSun), 0.0, 1.0);
    light = LightAround(outwards, above, below, toSecond, secondLight);
    if (shadows == 0)
        light += sunLight * facing;
    toEye.xyz = (eye - worldPosition) / hazeDistance;
    toEye.w = -dot(toEye.xyz, toSun);
    float way = max(length(toSubject), 1e-3);
    bySubject.w = dot(worldPosition - eye, toSubject) / (way * way);
    bySubject.xyz = (worldPosition - eye - toSubject * bySubject.w) / way;
    // From a little above the surface, or it would throw its shadow on itself.
    shadow0 = (toShadow0 * vec4(worldPosition + outwards * 0.03, 1.0)).xyz * 0.5 + 0.5;
    shadow1 = (toShadow1 * vec4(worldPosition + outwards * 0.15, 1.0)).xyz * 0.5 + 0.5;
    gl_Position = toClip * vec4(worldPosition, 1.0);
}
