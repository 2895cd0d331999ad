// Darkens the ground below a thing, over the finished picture.
in vec3 corner;
// Its middle at its lower end, and how dark it is.
flat in vec4 foot;
// Into its own measure: 1 at its sides.
flat in vec4 turn;

uniform sampler2D depth;
uniform vec2 planes;
uniform vec2 size;
uniform vec3 eye;

out vec4 pixel;

void main()
{
    ivec2 at = ivec2(gl_FragCoord.xy / size * vec2(textureSize(depth, 0)));
    vec3 seen = eye + (corner - eye) * Ahead(texelFetch(depth, at, 0).r, planes) * gl_FragCoord.w;
    vec3 off = seen - foot.xyz;
    vec2 own = vec2(dot(off.xz, turn.xy), dot(off.xz, turn.zw));
    own *= own;
    float away = sqrt(sqrt(dot(own, own)));
    float ground = smoothstep(-0.7, -0.35, off.y) * (1.0 - smoothstep(0.02, 0.12, off.y));
    // Above the eye is a ceiling: of what stands on the next deck.
    ground *= step(seen.y, eye.y);
    pixel = vec4(0.0, 0.0, 0.0, foot.w * ground * (1.0 - smoothstep(0.5, 1.3, away)));
}
