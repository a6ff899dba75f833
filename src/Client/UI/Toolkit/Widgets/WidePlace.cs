namespace Skeln;

/// <summary>
/// Another place for its node while the screen has room at both sides. What isn't written stays as it is; code must leave the place alone.
/// </summary>
public sealed class WidePlace : Component
{
    /// <summary>Width to height, from which on a screen is wide.</summary>
    public const float Shape = 1.2f;

    /// <summary>As in <c>at="top 24"</c>, but always with two numbers.</summary>
    public TextAlign? At;

    /// <inheritdoc cref="At"/>
    public Vector2 Offset;

    public Vector2? Size;

    /// <summary>How it arranges its children then.</summary>
    public LayoutKind? Layout;

    Narrow? narrow;

    public static bool IsWide => Screen.Width >= Shape * Screen.Height;

    protected override void OnEnable() => Fit();

    protected override void OnLateUpdate() => Fit();

    void Fit()
    {
        if (IsWide == narrow.HasValue) return;

        var group = SceneObject.Find<LayoutGroup>();
        if (narrow is { } before)
        {
            before.ApplyTo(RectTransform);
            group.Alive?.Kind = before.Layout;
            narrow = null;
            return;
        }

        narrow = Narrow.Of(RectTransform, group.Alive?.Kind ?? default);
        if (Layout is { } kind) group.Alive?.Kind = kind;
        if (At is { } spot)
            RectTransform.Place(new()
            {
                At = spot, Offset = Offset, Width = Length(0, RectTransform.WidthRule), Height = Length(1, RectTransform.HeightRule),
            });
        else if (Size is { } size)
            RectTransform.Size = size;
    }

    Extent Length(int axis, Extent rule) => Size?[axis] ?? (rule.Rule == Sizing.Fixed ? RectTransform.Size[axis] : rule);

    readonly record struct Narrow(
        Vector2 AnchorMin, Vector2 AnchorMax, Vector2 Pivot, Vector2 Size, Vector2 Position, Extent Width, Extent Height, LayoutKind Layout)
    {
        public static Narrow Of(RectTransform rect, LayoutKind layout) => new(
            rect.AnchorMin, rect.AnchorMax, rect.Pivot, rect.SizeDelta, rect.AnchoredPosition, rect.WidthRule, rect.HeightRule, layout);

        public void ApplyTo(RectTransform rect)
        {
            (rect.AnchorMin, rect.AnchorMax, rect.Pivot) = (AnchorMin, AnchorMax, Pivot);
            (rect.SizeDelta, rect.AnchoredPosition) = (Size, Position);

            // A size that is set ends the rules.
            (rect.WidthRule, rect.HeightRule) = (Width, Height);
        }
    }
}
