namespace Platform;

/// <summary>On a touch area whose picture stands elsewhere: the mouse lights that up.</summary>
public sealed class HoverLight : Component, IHoverHandler
{
    public RectTransform? Picture { get; set; }

    public void OnHover(bool isPointedAt) => Picture.Alive?.IsLit = isPointedAt;

    protected override void OnDisable() => OnHover(false);
}
