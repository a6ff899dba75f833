namespace Platform;

/// <summary>Highlights a picture elsewhere while the mouse points at this touch area.</summary>
public sealed class HoverLight : Component, IHoverHandler
{
    public RectTransform? Picture { get; set; }

    public void OnHover(bool isPointedAt) => Picture.Alive?.IsLit = isPointedAt;

    protected override void OnDisable() => OnHover(false);
}
