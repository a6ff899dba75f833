namespace Skeln.UI;

/// <summary>Lets the player drag this panel around, inside its canvas.</summary>
public sealed class DragHandler : Component, IDragHandler
{
    /// <summary>Offset from the point that was grabbed to the pivot, in the canvas.</summary>
    Vector2 pointerOffset;

    RectTransform? Area => SceneObject.Parent.Alive?.FindAbove<Canvas>()?.RectTransform;

    public void OnBeginDrag(PointerData data)
    {
        SceneObject.SiblingIndex = int.MaxValue;
        if (Area.Alive is { } area && area.ScreenToLocal(data.PressPosition, data.Camera, out var grabbed))
            pointerOffset = area.ToLocal(Transform.Position).XY - grabbed;
    }

    public void OnDrag(PointerData data)
    {
        if (Area.Alive is not { } area || !area.ScreenToLocal(data.Position, data.Camera, out var pointer))
            return;

        Transform.Position = area.ToWorld(new(ClampToWindow(pointer + pointerOffset, area.Rect), 0));
    }

    Vector2 ClampToWindow(Vector2 place, Rect window) =>
        Vector2.Min(Vector2.Max(place, window.Min - RectTransform.Rect.Min), window.Max - RectTransform.Rect.Max);
}
