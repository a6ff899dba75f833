namespace Skeln.UI;

/// <summary>Draws the picture beside it through a shader of its own, as long as it is enabled.</summary>
public abstract class ImageShader(string shader) : Component
{
    Material? material;

    protected override void OnEnable()
    {
        material = material.Alive ?? new(Shader.Find(shader)!);
        Describe(material.Values);
        SceneObject.Get<Graphic>().Material = material;
    }

    protected override void OnDisable()
    {
        if (SceneObject.Find<Graphic>().Alive is { } graphic) graphic.Material = null;
    }

    protected override void OnDestroy() => material.Alive?.Destroy();

    /// <summary>Hands its settings to the shader.</summary>
    protected abstract void Describe(ShaderValues values);
}

/// <summary>A coloured rim round what is drawn of a picture.</summary>
public sealed class SpriteOutline() : ImageShader("Sprites/Outline")
{
    public Color color = Color.White;

    /// <summary>In pixels of the picture.</summary>
    public float width = 2;

    public float intensity = 1;

    protected override void Describe(ShaderValues values)
    {
        values.Set("_OutlineColor", color with { A = color.A * intensity });
        values.Set("_Width", width);
    }
}

/// <summary>A flash of light runs over the picture, again and again. Times are in seconds.</summary>
public sealed class SpriteFlashLight() : ImageShader("Sprites/FlashLight")
{
    public Color color = Color.White;

    /// <summary>In degrees: how the flash leans.</summary>
    public float angle = 100;

    /// <summary>The width as a share of the picture.</summary>
    public float width = .5f;

    public float flashTime = .5f, delayTime = .5f, loopInterval = 2;

    protected override void Describe(ShaderValues values)
    {
        values.Set("_FlashColor", color);
        values.Set("_Angle", angle);
        values.Set("_Width", width);
        values.Set("_FlashTime", flashTime);
        values.Set("_DelayTime", delayTime);
        values.Set("_LoopInterval", loopInterval);
    }
}

/// <summary>Scrolls the picture through its frame. On screens of another shape its height changes, so that it isn't distorted.</summary>
public sealed class ScrollImageUV : Component
{
    /// <summary>Width by height of the screen for which it was drawn.</summary>
    public float ScreenWdivH = .5625f;

    /// <summary>How far the picture moves in a thirtieth of a second.</summary>
    public float m_fSpeed;

    public Vector2 m_UV;

    Rect original;

    protected override void OnStart() => original = SceneObject.Get<RawImage>().Uv;

    protected override void OnUpdate()
    {
        var image = SceneObject.Get<RawImage>();
        var corner = image.Uv.Min + 30 * Clock.Delta * m_fSpeed * m_UV;
        corner -= new Vector2(MathF.Floor(corner.X), MathF.Floor(corner.Y));
        image.Uv = new(corner.X, corner.Y, original.Width, original.Height * ScreenWdivH * Screen.Height / Screen.Width);
    }
}

/// <summary>Lets animations change how a picture's material lays and tints it.</summary>
public sealed class UIImagePropertyHelper : Component
{
    public float tilingX = 1, tilingY = 1, offsetX, offsetY;

    /// <summary>0 leaves the picture its colours, 1 tints them, 2 also brightens them. In between it does so in part.</summary>
    public float colorMode = 1;

    /// <summary>How many times as bright the brightened picture is.</summary>
    public float colorScale = 2;

    /// <summary>From 0 to 255.</summary>
    public int tintColorR = 255, tintColorG = 255, tintColorB = 255, tintColorA = 255;

    protected override void OnStart()
    {
        var image = SceneObject.Get<Graphic>();
        if (image.Material == null) image.Material = new(Shader.Find("Sprites/Recolored")!);
    }

    protected override void OnUpdate()
    {
        if (SceneObject.Get<Graphic>().Material.Alive is not { } material) return;

        material.TextureScale = new(tilingX, tilingY);
        material.TextureOffset = new(offsetX, offsetY);
        material.Values.Set("_ColorMode", colorMode);
        material.Values.Set("_ColorScale", colorScale);
        material.Values.Set("_TintColor", new Color(tintColorR / 255f, tintColorG / 255f, tintColorB / 255f, tintColorA / 255f));
    }
}
