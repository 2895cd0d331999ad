// What is outlined, as far as nothing stands in front of it.
uniform sampler2D depth;
uniform vec2 planes;
uniform vec3 color;

out vec4 pixel;

float Ahead(float depth)
{
    return 2.0 * planes.x * planes.y / (planes.x + planes.y - (depth * 2.0 - 1.0) * (planes.y - planes.x));
}

void main()
{
    float own = Ahead(gl_FragCoord.z);
    if (own > Ahead(texelFetch(depth, ivec2(gl_FragCoord.xy), 0).r) * 1.01 + 0.05)
        discard;
    pixel = vec4(color, 1.0);
}
