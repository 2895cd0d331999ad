// One triangle over the whole screen. It reads for all pixels what they would pay for one by one.
uniform vec4 flash;
uniform vec2 grade;

out vec2 place;
flat out vec4 flashOver;
flat out vec2 tone;

void main()
{
    flashOver = flash;
    tone = grade;
    place = vec2(gl_VertexID == 1 ? 2.0 : 0.0, gl_VertexID == 2 ? 2.0 : 0.0);
    gl_Position = vec4(place * 2.0 - 1.0, 1.0, 1.0);
}
