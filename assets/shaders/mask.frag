// What is outlined, as far as nothing stands in front of it but the player's hands.
uniform sampler2D depth;
uniform vec2 planes;
uniform vec3 color;

out vec4 pixel;

void main()
{
    float own = Ahead(gl_FragCoord.z, planes);
    float seen = Ahead(texelFetch(depth, ivec2(gl_FragCoord.xy), 0).r, planes);
    if (own > seen * 1.01 + 0.05 && seen > HandReach)
        discard;
    pixel = vec4(color, 1.0);
}
