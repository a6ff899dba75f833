namespace Skeln.UI;

/// <summary>While enabled, draws the picture on the same node with a special shader.</summary>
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

    /// <summary>Passes the settings to the shader.</summary>
    protected abstract void Describe(ShaderValues values);
}

/// <summary>A coloured outline around the visible part of a picture.</summary>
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

/// <summary>A flash of light that repeatedly moves across the picture. Times are in seconds.</summary>
public sealed class SpriteFlashLight() : ImageShader("Sprites/FlashLight")
{
    public Color color = Color.White;

    /// <summary>Angle of the flash, in degrees.</summary>
    public float angle = 100;

    /// <summary>Width as a fraction of the picture.</summary>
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

/// <summary>
/// Scrolls the picture inside its frame. Adapts the height to the shape of the screen, so that the picture isn't distorted.
/// </summary>
public sealed class ScrollImageUV : Component
{
    /// <summary>Aspect ratio (width / height) of the screen that the picture was made for.</summary>
    public float ScreenWdivH = .5625f;

    /// <summary>Movement in a thirtieth of a second, as a fraction of the picture. Multiplied by <see cref="m_UV"/>.</summary>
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

/// <summary>Lets animations change the tiling, offset and tint of a picture's material.</summary>
public sealed class UIImagePropertyHelper : Component
{
    public float tilingX = 1, tilingY = 1, offsetX, offsetY;

    /// <summary>0 keeps the colours, 1 tints them, 2 also brightens them. Values in between blend these effects.</summary>
    public float colorMode = 1;

    /// <summary>Factor by which the picture is brightened.</summary>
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
