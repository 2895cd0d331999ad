in vec2 place;
in vec4 tint;
in float near;

uniform sampler2D atlas;
uniform int isPicture;
// Of the world behind the interface.
uniform sampler2D depth;
uniform vec2 planes;

out vec4 pixel;

void main()
{
    // What hangs on a wall may lie a little in it.
    if (near > 0.0 && near * Ahead(texelFetch(depth, ivec2(gl_FragCoord.xy), 0).r, planes) < 0.995)
        discard;
    vec4 found = texture(atlas, place);
    pixel = isPicture != 0 ? found * tint : vec4(tint.rgb, tint.a * found.r);
}
