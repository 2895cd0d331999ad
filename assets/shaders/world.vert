layout(location = 0) in vec3 position;
layout(location = 1) in vec3 normal;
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

out vec3 worldPosition;
out vec3 worldNormal;
// From the mesh's lowest corner along the axes of the object, in metres, so that patterns fit every size.
out vec3 metres;
out vec3 localNormal;
// In linear light.
out vec4 tint;
out vec3 shadow0;
out vec3 shadow1;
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
    tint = vec4(pow(color.rgb, vec3(2.2)), color.a);
    seed = Hash(vec2(row0.w, row2.w) * 0.037 + row1.w * 0.011);
    // From a little above the surface, or it would throw its shadow on itself.
    vec3 above = normalize(worldNormal);
    shadow0 = (toShadow0 * vec4(worldPosition + above * 0.03, 1.0)).xyz * 0.5 + 0.5;
    shadow1 = (toShadow1 * vec4(worldPosition + above * 0.15, 1.0)).xyz * 0.5 + 0.5;
    gl_Position = toClip * vec4(worldPosition, 1.0);
}
