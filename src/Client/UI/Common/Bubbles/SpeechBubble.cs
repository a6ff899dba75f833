namespace UI;

public enum ArrowDir { Left, Right, Top, Down }

/// <summary>Places a bubble so that its arrow points at its target and the whole bubble is on the screen.</summary>
/// <param name="body">Anchored and pivoted at its centre, inside a parent that fills the window.</param>
/// <param name="arrows">In the order of <see cref="ArrowDir"/>, each anchored at the middle of its side.</param>
public sealed class SpeechBubble(RectTransform body, IReadOnlyList<SceneObject> arrows)
{
    const float ScreenMargin = 24;
    const float ArrowLength = 22;
    const float Corner = 44;

    Rect Area => body.SceneObject.Parent!.RectTransform.Rect;

    /// <summary>
    /// Converts a point in the world to the space in which the bubble is placed. On a wide screen, this may first move the bubble's column.
    /// </summary>
    public Vector2 Locate(Vector3 point)
    {
        Columns.Follow(body, point);
        return body.SceneObject.Parent!.Transform.ToLocal(point).XY - Area.Center;
    }

    /// <summary>Places the bubble beside a point near the left or right edge, above one near the bottom, and below any other.</summary>
    public void PointAt(Vector3 worldPoint)
    {
        const float gap = 28;
        const float sideBand = .25f, footBand = 1 / 6f;

        var point = Locate(worldPoint);
        var arrow = (point / Area.Size) switch
        {
            { X: < -sideBand } => ArrowDir.Left,
            { X: > sideBand } => ArrowDir.Right,
            { Y: < -footBand } => ArrowDir.Down,
            _ => ArrowDir.Top,
        };
        PointAt(point + Away(arrow) * gap, arrow, new(2 * gap));
    }

    /// <summary>Places the bubble next to a point, with the arrow on the given side of the bubble.</summary>
    /// <param name="thingSize">If there is no room, the bubble goes to the opposite side of an object of this size.</param>
    public void PointAt(Vector2 point, ArrowDir side, Vector2 thingSize = default)
    {
        body.LayoutNow();
        var maxOffset = Vector2.Max((Area.Size - body.Size) / 2 - new Vector2(ScreenMargin), Vector2.Zero);
        var distance = body.Size / 2 + new Vector2(ArrowLength);
        var targetPosition = point + Away(side) * distance;

        bool isOffScreen = Vector2.Dot(targetPosition, Away(side)) > Vector2.Dot(maxOffset, Vector2.Abs(Away(side)));
        if (isOffScreen)
        {
            side = Opposite(side);
            targetPosition = point + Away(side) * (distance + thingSize);
        }

        body.AnchoredPosition = Vector2.Clamp(targetPosition, -maxOffset, maxOffset);
        PlaceArrow(point, side);
    }

    /// <summary>Moves the arrow along its side until it is level with the point, but not into a corner.</summary>
    void PlaceArrow(Vector2 point, ArrowDir side)
    {
        var slide = Vector2.Max(body.Size / 2 - new Vector2(Corner), Vector2.Zero);
        var along = Vector2.One - Vector2.Abs(Away(side));
        arrows[(int)side].RectTransform.AnchoredPosition = Vector2.Clamp(point - body.AnchoredPosition, -slide, slide) * along;

        for (int i = 0; i < arrows.Count; i++) arrows[i].Active = i == (int)side;
    }

    static ArrowDir Opposite(ArrowDir side) => side switch
    {
        ArrowDir.Left => ArrowDir.Right,
        ArrowDir.Right => ArrowDir.Left,
        ArrowDir.Top => ArrowDir.Down,
        _ => ArrowDir.Top,
    };

    /// <summary>The direction from the point towards the bubble.</summary>
    static Vector2 Away(ArrowDir side) => side switch
    {
        ArrowDir.Left => Vector2.UnitX,
        ArrowDir.Right => -Vector2.UnitX,
        ArrowDir.Top => -Vector2.UnitY,
        _ => Vector2.UnitY,
    };
}
