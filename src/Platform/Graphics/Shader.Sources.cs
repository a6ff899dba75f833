namespace Platform;

public sealed partial class Shader
{
    const string Tinted = "void main() { pixel = texture(_MainTex, uv) * tint; }";
    const string Additive = "void main() { pixel = vec4((texture(_MainTex, uv) * tint).rgb, 0); }";

    // Brightens what is already drawn. The added light has no colour, since the picture below may be drawn in grey.
    const string Light = "void main() { pixel = vec4(vec3(dot((texture(_MainTex, uv) * tint).rgb, vec3(.299, .587, .114))) * .1, 0); }";

    const string Plain = "void main() { pixel = tint; }";
    const string Solid = "void main() { pixel = vec4((texture(_MainTex, uv) * tint).rgb, tint.a); }";
    const string Mask = "void main() { if (texture(_MainTex, uv).a < .5) discard; pixel = vec4(0); }";

    const string Grey = """
        void main()
        {
            vec4 c = texture(_MainTex, uv) * tint;
            pixel = vec4(vec3(dot(c.rgb, vec3(.299, .587, .114))), c.a);
        }

        """;

    // The mask covers the whole quad, because the picture may be anywhere on its texture.
    const string Blended = """
        uniform sampler2D _Mask;
        uniform vec4 _MaskColor, MULTIPLY, OVERLAY;
        void main()
        {
            vec4 c = texture(_MainTex, uv), mask = texture(_Mask, inQuad);
            vec3 under = c.rgb / max(c.a, 1e-4), over = mask.rgb / max(mask.a, 1e-4) * _MaskColor.rgb;
            vec3 overlaid = mix(2 * under * over, 1 - 2 * (1 - under) * (1 - over), step(.5, under));
            vec3 blend = OVERLAY.x > 0 ? overlaid : MULTIPLY.x > 0 ? under * over : under;
            pixel = vec4(mix(under, blend, mask.a * _MaskColor.a) * c.a, c.a) * tint;
        }

        """;

    // In pictures of units, only cloth is pure grey. It is multiplied by the colour, so its shading is kept.
    const string Dyed = """
        uniform vec4 _Color;
        void main()
        {
            vec4 c = texture(_MainTex, uv);
            float chroma = max(c.r, max(c.g, c.b)) - min(c.r, min(c.g, c.b));
            float dye = (1 - smoothstep(4 / 255., 8 / 255., chroma)) * _Color.a;
            pixel = vec4(c.rgb * mix(vec3(1), _Color.rgb, dye), c.a) * vertexTint;
        }

        """;

    const string Outlined = """
        uniform vec4 _OutlineColor, _Width;
        void main()
        {
            vec2 reach = _Width.x / textureSize(_MainTex, 0);
            float near = 0;
            for (int i = 0; i < 8; i++) near = max(near, texture(_MainTex, uv + reach * vec2(cos(i * .7854), sin(i * .7854))).a);
            vec4 c = texture(_MainTex, uv);
            pixel = c * tint + vec4(_OutlineColor.rgb, 1) * _OutlineColor.a * near * (1 - c.a) * tint.a;
        }

        """;

    const string Scrolling = """
        uniform vec4 _SpeedU, _SpeedV, _Time;
        void main() { pixel = texture(_MainTex, fract(uv - vec2(_SpeedU.x, _SpeedV.x) * _Time.x)) * tint; }
        """;

    // The mask covers the whole mesh. Its red channel is the share of the second ground texture.
    const string GroundBlend = """
        uniform sampler2D _Tex, _MaskTex;
        uniform vec4 _MainTex_ST;
        void main()
        {
            float share = texture(_MaskTex, (uv - _MainTex_ST.zw) / _MainTex_ST.xy).r;
            pixel = vec4((mix(texture(_MainTex, uv), texture(_Tex, uv), share) * tint).rgb, 1);
        }

        """;

    const string CrossFade = """
        uniform sampler2D _Tex;
        uniform vec4 _Strength;
        void main() { pixel = mix(texture(_MainTex, uv), texture(_Tex, uv), clamp(_Strength.x, 0, 1)); }
        """;

    // Replaces the kept picture with the new one, from the centre outward.
    const string RadialFade = """
        uniform sampler2D _Tex;
        uniform vec4 _Strength;
        void main()
        {
            vec2 size = vec2(textureSize(_MainTex, 0));
            float way = length((uv - .5) * size) / length(size) * 2;
            float reach = _Strength.x * 1.5;
            pixel = mix(texture(_Tex, uv), texture(_MainTex, uv), smoothstep(way, way + .5, reach));
        }

        """;

    // The position of the mask on the map. The range is the distance from a rim, in world units, up to which the mask is precise.
    const string CloudMask = """
        uniform vec4 _CloudCenterX, _CloudCenterY, _CloudWidth, _CloudHeight;
        const float range = 8;

        """;

    // Covers the map with paper discs, at most one per square. The soft mask in the middle of a square determines the size of its disc, so
    // the edges of the clouds consist of half-moons. The result is how far each point is inside the nearest disc; .5 is its rim.
    const string CloudHems = CloudMask + """
        const float square = 15;
        void main()
        {
            vec2 middle = vec2(_CloudCenterX.x, _CloudCenterY.x), size = vec2(_CloudWidth.x, _CloudHeight.x);
            vec2 spot = middle + (uv - .5) * size;
            float within = -range;
            for (int i = 0; i < 9; i++)
            {
                vec2 corner = floor(spot / square) + vec2(i % 3, i / 3) - 1;
                uint dice = (uint(int(corner.x)) * 1597334673u ^ uint(int(corner.y)) * 3812015801u) * 2747636419u;
                vec2 disc = (corner + .25 + .5 * vec2(dice >> 8 & 255u, dice >> 16 & 255u) / 255) * square;
                float share = smoothstep(.4, .6, texture(_MainTex, ((corner + .5) * square - middle) / size + .5).a);
                float radius = share * (1.1 + .1 * float(dice >> 24) / 255) * square;
                if (share > .4) within = max(within, radius - distance(spot, disc));
            }

            pixel = vec4(.5 + within / range / 2);
        }

        """;

    // Draws the paper, its edge a few pixels below, and the shade below that.
    const string MaskedClouds = CloudMask + """
        uniform sampler2D _CloudMask;
        void main()
        {
            vec2 size = vec2(_CloudWidth.x, _CloudHeight.x), spot = (place.xz - vec2(_CloudCenterX.x, _CloudCenterY.x)) / size + .5;
            float pixelSize = fwidth(place.z), down = pixelSize / size.y;
            vec3 within = vec3(
                texture(_CloudMask, spot).a,
                texture(_CloudMask, spot + vec2(0, 5 * down)).a,
                texture(_CloudMask, spot + vec2(0, 14 * down)).a);
            vec3 cover = clamp((within - .5) * 2 * range / pixelSize + .5, 0, 1);
            vec4 below = mix(vec4(.04, .03, .03, .18) * tint.a * cover.z, vec4(.87, .83, .78, 1) * tint, cover.y);
            pixel = mix(below, tint, cover.x);
        }

        """;

    // Each flat face computes its own normal. The same shader draws a light's shadow map, with the distance encoded in three bytes. There,
    // anything with an alpha below .6 is left out and casts no shadow.
    const string Lit = """
        uniform mat4 _depthVPBias;
        uniform sampler2D _shadowMap;
        uniform vec4 SIMPLE, SHADOW_PASS, SHADOW_ON, PCF_ON, _ShadowIntensity, _lightShadowMapbias, _shadowMapSize;
        uniform vec4 ADDLIGHT_ON, _PBRLightsDir0, _PBRLightsDir1, _PBRLightsDir2, _PBRLightsDir3;
        uniform vec4 _PBRLightsColor0, _PBRLightsColor1, _PBRLightsColor2, _PBRLightsColor3;

        float hidden(vec3 spot, vec2 aside)
        {
            float nearest = dot(texture(_shadowMap, spot.xy + aside).rgb, vec3(1, 1 / 255., 1 / 65025.));
            return step(nearest, spot.z - _lightShadowMapbias.x);
        }

        void main()
        {
            if (SHADOW_PASS.x > 0)
            {
                if (tint.a < .6) discard;
                vec3 parts = fract(gl_FragCoord.z * vec3(1, 255, 65025));
                pixel = vec4(parts - vec3(parts.yz / 255, 0), 1);
                return;
            }

            vec3 light = vec3(1), up = normalize(cross(dFdy(place), dFdx(place)));
            if (ADDLIGHT_ON.x > 0)
                light = vec3(.5)
                    + max(0, dot(up, _PBRLightsDir0.xyz)) * _PBRLightsColor0.rgb
                    + max(0, dot(up, _PBRLightsDir1.xyz)) * _PBRLightsColor1.rgb
                    + max(0, dot(up, _PBRLightsDir2.xyz)) * _PBRLightsColor2.rgb
                    + max(0, dot(up, _PBRLightsDir3.xyz)) * _PBRLightsColor3.rgb;

            vec3 spot = (_depthVPBias * vec4(place, 1)).xyz;
            if (SHADOW_ON.x > 0 && spot == clamp(spot, 0, 1))
            {
                float dark = hidden(spot, vec2(0));
                if (SIMPLE.x == 0 && PCF_ON.x > 0)
                {
                    vec2 step = 1 / max(_shadowMapSize.xx, 1);
                    float across = hidden(spot, vec2(step.x, -step.y)) + hidden(spot, vec2(-step.x, step.y));
                    dark = (hidden(spot, -step) + hidden(spot, step) + across) / 4;
                }

                light *= 1 - dark * _ShadowIntensity.x;
            }

            pixel = vec4((texture(_MainTex, uv) * tint).rgb * light, tint.a);
        }

        """;

    const string Shade = "void main() { pixel = tint * texture(_MainTex, uv).a; }";
    const string Flattened = "gl_Position = toClip * inverse(toWorld) * _PlanarShadowProjectionMatrix * toWorld * vec4(position, 1);";

    // Each vertex has a position on the ground and an offset from it. _Pixel determines how the offset grows with the distance from the
    // camera, so that lines and rims keep a minimum width in pixels.
    const string PixelsAside = """
        vec4 spot = toClip * vec4(position, 1);
        float unit = max(spot.w * _Pixel.x, _Pixel.y);
        gl_Position = spot + toClip * vec4(corner.x, 0, corner.y * _Pixel.z, 0) * unit;
        """;

    // The y coordinate of a vertex isn't a height but its place along the line, which is 0 at the end and negative before it. Vertices
    // alternate between both sides.
    const string AlongLine = """
        place.y = position.y;
        inQuad.x = gl_VertexID & 1;
        vec4 spot = toClip * vec4(position.x, 0, position.z, 1);
        gl_Position = spot + toClip * vec4(corner.x, 0, corner.y, 0) * max(spot.w * _Pixel.x, _Pixel.y);
        """;

    // Chevrons that move along a line.
    const string Running = """
        uniform vec4 _Run;
        void main()
        {
            float lead = (1 - abs(2 * inQuad.x - 1)) * _Run.w;
            float at = (place.y - lead - _Run.z) / _Run.x;
            pixel = tint * clamp((_Run.y / 2 - abs(fract(at) - .5)) / fwidth(at) + .5, 0, 1);
        }

        """;

    // The offset in pixels determines what is drawn on a sheet's rim: the lip above it, or the edge and then the shade below it.
    const string Sheets = """
        uniform vec4 _Thickness;
        void main()
        {
            float shade = -uv.y - _Thickness.x;
            float dark = mix(.17, .065, clamp(shade - 3, 0, 1)) * clamp(9 - shade, 0, 1);
            pixel = mix(tint * clamp(3 - uv.y, 0, 1), vec4(.227, .173, .184, 1) * dark, clamp(shade, 0, 1));
        }

        """;

    // Slightly sharper than the graphics card's own choice of mipmap.
    const string Stepped = "void main() { pixel = texture(_MainTex, uv, -.6) * tint; }";

    // A bright band crosses the picture, then pauses.
    const string FlashLight = """
        uniform vec4 _FlashColor, _Angle, _Width, _FlashTime, _DelayTime, _LoopInterval, _Time;
        void main()
        {
            vec4 c = texture(_MainTex, uv);
            float slope = radians(_Angle.x), round = _DelayTime.x + _FlashTime.x + _LoopInterval.x;
            float way = (mod(_Time.x, max(round, .01)) - _DelayTime.x) / max(_FlashTime.x, .01) * (2 + 2 * _Width.x) - .5 - _Width.x;
            float across = dot(inQuad, vec2(sin(slope), -cos(slope)));
            float near = 1 - smoothstep(0, _Width.x / 2, abs(across - way));
            pixel = c * tint + vec4(_FlashColor.rgb * near * _FlashColor.a * c.a * tint.a, 0);
        }

        """;

    // Slanted bands of another colour move across the whole text. They use screen coordinates, because each letter is a separate picture.
    // Lengths are fractions of the screen height.
    const string RunningLight = """
        uniform vec4 _LightColor, _Distance, _Width, _Speed, _Time, _Screen;
        void main()
        {
            float way = (gl_FragCoord.x + .4 * gl_FragCoord.y) / _Screen.y - _Speed.x * _Time.x;
            float away = abs(fract(way / _Distance.x) - .5) * _Distance.x;
            float near = (1 - smoothstep(0, _Width.x / 2, away)) * _LightColor.a;
            vec4 c = texture(_MainTex, uv) * tint;
            pixel = vec4(mix(c.rgb, _LightColor.rgb * c.a, near), c.a);
        }

        """;

    // Fills clockwise from the top.
    const string FillingRing = """
        uniform vec4 _FillAmount;
        void main()
        {
            vec2 way = inQuad - .5;
            float share = fract(atan(way.x, way.y) / 6.28319);
            pixel = texture(_MainTex, uv) * tint * (share < _FillAmount.x ? 1. : 0.);
        }

        """;

    // Shows the left part of the picture, up to the given fraction.
    const string Clipped = """
        uniform vec4 _Clip;
        void main() { pixel = texture(_MainTex, uv) * tint * step(inQuad.x, _Clip.x); }
        """;

    // The texture contains frames, row by row from the top. Its tiling is the size of a frame. They are played by the clock.
    const string Frames = """
        uniform vec4 _MainTex_ST, _AnimStart, _AnimEnd, _AnimOff, _Speed, _Time;
        void main()
        {
            float count = max(1, _AnimEnd.x - _AnimStart.x);
            float frame = _AnimStart.x + floor(mod(_Time.x * _Speed.x + _AnimOff.x, count));
            vec2 sheet = round(1 / _MainTex_ST.xy), cell = vec2(mod(frame, sheet.x), sheet.y - 1 - floor(frame / sheet.x));
            pixel = texture(_MainTex, uv + cell * _MainTex_ST.xy) * tint;
        }

        """;

    // _ColorMode: 0 keeps the colours, 1 tints them, 2 tints them and brightens them by _ColorScale.
    const string Recolored = """
        uniform vec4 _TintColor, _ColorMode, _ColorScale;
        void main()
        {
            vec4 c = texture(_MainTex, uv) * vertexTint * _TintColor.a;
            vec3 dye = mix(vec3(1), _TintColor.rgb, clamp(_ColorMode.x, 0, 1));
            float light = mix(1., _ColorScale.x, clamp(_ColorMode.x - 1, 0, 1));
            pixel = vec4(min(c.rgb * dye * light, c.a), c.a);
        }

        """;

    static readonly Dictionary<string, Shader> all = new Shader[]
    {
        new("Sprites/Default", DepthUse.Test, Tinted),
        new("Sprites/Additive", DepthUse.Test, Additive),
        new("Sprites/Outline", DepthUse.Test, Outlined),
        new("Sprites/FlashLight", DepthUse.Test, FlashLight),
        new("Sprites/Recolored", DepthUse.Test, Recolored),
        new("Sprites/SoliderWithColor", DepthUse.Test, Dyed),
        new("Skeln/ImageGray", DepthUse.Test, Grey),
        new("UI/Grey", DepthUse.Test, Grey),
        new("UI/Light", DepthUse.Test, Light),
        new("UI/RunningLight", DepthUse.Test, RunningLight),
        new("Q5/UI/Image", DepthUse.Test, Blended),
        new("Unlit/Color", DepthUse.Solid, Plain),
        new("Unlit/Texture", DepthUse.Solid, Solid),
        new("Unlit/GroundBlend", DepthUse.Solid, GroundBlend),
        new("Unlit/GroundFading", DepthUse.None, Tinted),
        new("Unlit/ScrollingLine", DepthUse.Test, Scrolling),
        new("Gridwright/Color", DepthUse.Solid, Plain),
        new("Gridwright/ColorTransparent", DepthUse.Test, Plain),
        new("Gridwright/ColorNoDepthTest", DepthUse.None, Plain),
        new("Gridwright/Transparent", DepthUse.Test, Tinted),
        new("Gridwright/DiffuseTransparent", DepthUse.Test, Tinted),
        new("Lit/Paper", DepthUse.Solid, Lit),
        new("Lit/Shade", DepthUse.Test, Shade),
        new("Lit/PlanarShadow", DepthUse.Test, new ShaderPass(Plain, Flattened)),
        new("Effects/Clip", DepthUse.Test, Clipped),
        new("Effects/Frames", DepthUse.Test, Frames),
        new("Effects/Blur", DepthUse.None, Blur(along: "1, 0"), Blur(along: "0, 1")),
        new("Shaders/SwitchShader", DepthUse.None, CrossFade),
        new("Hidden/Mask", DepthUse.None, Mask),
        new("Map/RadialFade", DepthUse.None, RadialFade),
        new("Map/FillingRing", DepthUse.Test, FillingRing),
        new("Map/CloudHems", DepthUse.None, CloudHems),
        new("Map/MaskedClouds", DepthUse.None, MaskedClouds),
        new("Map/Land", DepthUse.None, new ShaderPass(Plain, PixelsAside)),
        new("Map/Running", DepthUse.None, new ShaderPass(Running, AlongLine)),
        new("Map/Sheets", DepthUse.None, new ShaderPass(Sheets, PixelsAside)),
        new("Map/Pictures", DepthUse.None, Stepped),
    }.ToDictionary(shader => shader.Name);

    static string Blur(string along) => $$"""
        uniform vec4 _BlurSize;
        void main()
        {
            vec2 reach = vec2({{along}}) * _BlurSize.x / textureSize(_MainTex, 0);
            pixel = .4026 * texture(_MainTex, uv)
                + .2442 * (texture(_MainTex, uv + reach) + texture(_MainTex, uv - reach))
                + .0545 * (texture(_MainTex, uv + 2 * reach) + texture(_MainTex, uv - 2 * reach));
        }

        """;
}
