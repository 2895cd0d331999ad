layout(location = 0) in vec3 position;
layout(location = 1) in vec3 stretch;
// Metres across, degrees.
layout(location = 2) in vec2 form;
layout(location = 3) in vec4 color;

uniform mat4 toClip;
uniform vec3 eye;
uniform vec3 right;
uniform vec3 up;

out vec2 place;
out vec4 tint;
flat out float seed;

void main()
{
    place = vec2(gl_VertexID & 1, gl_VertexID >> 1) * 2.0 - 1.0;
    vec3 toEye = eye - position;
    vec2 half_ = vec2(form.x * 0.5);
    vec3 x = right;
    vec3 y = up;
    float way = length(stretch);
    if (way > 0.0001)
    {
        y = stretch / way;
        x = normalize(cross(y, toEye) + right * 0.0001);
        half_.y += way * 0.5;
    }
    else
    {
        float angle = radians(form.y);
        x = right * cos(angle) + up * sin(angle);
        y = up * cos(angle) - right * sin(angle);
        // Chips tumble: they turn their edge to the viewer now and then.
        if (shape == 3)
            half_.y *= 0.25 + 0.75 * abs(cos(angle * 1.7));
    }
    tint = color;
    // Nothing jumps into the viewer's face.
    tint.a *= smoothstep(0.15, 0.8, length(toEye));
    seed = form.y;
    gl_Position = toClip * vec4(position + x * (place.x * half_.x) + y * (place.y * half_.y), 1.0);
    // They count as nearer than they are, or the ground would cut clouds off along a line.
    vec4 nearer = toClip * vec4(position + toEye * min(half_.x / length(toEye), 0.5), 1.0);
    gl_Position.z = nearer.z / nearer.w * gl_Position.w;
}
