namespace Skeln.Map;

/// <summary>Shows the rectangles in <see cref="ViewRects"/> on the ground.</summary>
public sealed class ViewRectDebug : Component
{
    /// <summary>The most recently created component.</summary>
    public static ViewRectDebug? Instance { get; private set; }

    public Dictionary<string, (Rect Area, Color Color)> ViewRects { get; } = [];

    internal static void Draw(Rect area, Color color)
    {
        Vector2 min = area.Min, max = area.Max;
        Vector2[] corners = [min, new(min.X, max.Y), max, new(max.X, min.Y), min];
        CustomGizmos.DrawLine(Array.ConvertAll(corners, corner => corner.OnGround), color, WireBox.DefaultWidth);
    }

    protected override void OnCreate() => Instance = this;

    protected override void OnUpdate()
    {
        foreach (var (area, color) in ViewRects.Values) Draw(area, color);
    }
}
