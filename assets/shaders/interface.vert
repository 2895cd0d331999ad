layout(location = 0) in vec2 position;
layout(location = 1) in vec2 uv;
layout(location = 2) in vec4 color;
layout(location = 3) in float nearness;

// Pixels of the interface.
uniform vec2 size;
// Of the world's camera.
uniform vec2 planes;

out vec2 place;
out vec4 tint;
// Where the world's depth is read, and the least at which it does not cover the interface.
out vec2 behind;
out float least;

void main()
{
    place = uv;
    tint = color;
    behind = position / size;
    // What hangs on a wall may lie a little in it.
    float ahead = 0.995 / max(nearness, 1e-6);
    float seen = (planes.x + planes.y - 2.0 * planes.x * planes.y / ahead) / (planes.y - planes.x);
    least = nearness > 0.0 ? seen * 0.5 + 0.5 : -1.0;
    gl_Position = vec4(behind * 2.0 - 1.0, 0.0, 1.0);
}
