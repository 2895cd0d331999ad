// One triangle over the whole screen. It reads for all pixels what they would pay for one by one.
uniform vec3 forward;
uniform vec3 right;
uniform vec3 up;
uniform vec2 spread;
uniform vec3 toSun;
uniform vec3 sunLight;
uniform vec3 toSecond;
uniform vec3 secondLight;
uniform vec3 zenith;
uniform vec3 horizon;
uniform vec3 ground;
uniform vec3 water;
uniform float night;
uniform float time;

out vec3 view;
out Heaven
{
    flat vec3 toSun;
    flat vec3 sunLight;
    flat vec3 toSecond;
    flat vec3 secondLight;
    flat vec3 zenith;
    flat vec3 horizon;
    flat vec3 ground;
    flat vec3 water;
    flat float night;
    flat float time;
} heaven;

void main()
{
    heaven.toSun = toSun;
    heaven.sunLight = sunLight;
    heaven.toSecond = toSecond;
    heaven.secondLight = secondLight;
    heaven.zenith = zenith;
    heaven.horizon = horizon;
    heaven.ground = ground;
    heaven.water = water;
    heaven.night = night;
    heaven.time = time;
    vec2 at = vec2(gl_VertexID == 1 ? 3.0 : -1.0, gl_VertexID == 2 ? 3.0 : -1.0);
    view = forward + right * (at.x * spread.x) + up * (at.y * spread.y);
    gl_Position = vec4(at, 1.0, 1.0);
}
