in vec2 place;
in vec4 tint;
in float near;

uniform sampler2D atlas;
uniform int isPicture;
// Of the world behind the interface, which may have fewer pixels.
uniform sampler2D depth;
uniform vec2 planes;
// Pixels of the interface.
uniform vec2 size;

out vec4 pixel;

void main()
{
    // What hangs on a wall may lie a little in it.
    ivec2 behind = ivec2(gl_FragCoord.xy / size * vec2(textureSize(depth, 0)));
    if (near > 0.0 && near * Ahead(texelFetch(depth, behind, 0).r, planes) < 0.995)
        discard;
    vec4 found = texture(atlas, place);
    pixel = isPicture != 0 ? found * tint : vec4(tint.rgb, tint.a * found.r);
}
