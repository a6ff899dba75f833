/*
 * Draws a single quad with the part of Texture that Uv selects, and reports that part's size in
 * texture pixels as its content size, so a change to either property also requests a new layout.
 */
namespace Platform;

/// <summary>Shows a texture or, without one, a rectangle in its colour. For an exception, see <see cref="Graphic.IsLeftBlank"/>.</summary>
public class RawImage : Graphic
{
    public Texture? Texture { get; set => Change(ref field, value, layout: true); }
    public Rect Uv { get; set => Change(ref field, value, layout: true); } = new(0, 0, 1, 1);

    public override Texture? MainTexture => Texture.Alive;

    /// <summary>
    /// Abs keeps the size positive for a negative Uv width or height: 200 x 100 pixels with a Uv
    /// size of (-0.5, 1) give 100 x 100.
    /// </summary>
    Vector2 NativeSize => Texture == null ? default : new Vector2(Texture.Width, Texture.Height) * Vector2.Abs(Uv.Size);

    public void SetNativeSize()
    {
        if (Texture != null) RectTransform.SetOwnSize(NativeSize);
    }

    protected override void Build(QuadMesh mesh)
    {
        if (Texture != null || !IsStillBlank) mesh.Add(RectTransform.Rect, Uv, Color);
    }

    internal override float ContentWidth() => NativeSize.X;

    internal override float ContentHeight(float width) => NativeSize.Y;
}
