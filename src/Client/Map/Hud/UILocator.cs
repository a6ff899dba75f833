using Skeln.Map;

namespace UI;

/// <summary>
/// Arrow that points to the player's city, with its distance. It moves along the edges of its parent's rectangle. Clicking it moves the
/// camera to the city.
/// </summary>
public sealed class UILocator(SceneObject parent) : UIWidgetBase(ResourceMgr.LoadSceneObject(ResourceDict.UIWndQ5R8("MainCity/UiLocator")))
{
    /// <summary>Minimum distance between the centres of this button and another round one.</summary>
    const float MinSpacing = 132;

    [PopupField("cursor")] SceneObject cursor;
    [PopupField("btn")] SceneObject button;
    [PopupField("down_txt")] Text below;
    [PopupField("up_txt")] Text above;

    CanvasGroup group = null!;
    (int Distance, bool IsAbove)? shown;

    /// <summary>Points the arrow at the city. Moves or hides this button where it would cover something important.</summary>
    /// <param name="rallies">The round button for rallies, which is also at the edge.</param>
    /// <param name="chat">The bubble with the latest chat message; null while it isn't shown.</param>
    public void Refresh(SceneObject rallies, SceneObject? chat)
    {
        if (!rootObj.Active) return;

        UpdateCursor();
        AvoidOverlap(rallies);
        if (chat != null) MoveAbove(chat);
        UpdateVisibility();
    }

    void UpdateCursor()
    {
        var direction = (LPlayer.I.GetMainCityPosition() - MapMgr.GetLookAtPosition()).XZ;
        if (direction == default) return;

        rootObj.RectTransform.AnchoredPosition = ProjectToEdge(direction);
        cursor.Transform.LocalEuler = new(0, 0, float.RadiansToDegrees(MathF.Atan2(-direction.Y, -direction.X)));
        UpdateDistance((int)MathF.Ceiling(direction.Length()), isAbove: direction.Y > 0);
    }

    /// <summary>Moves this button to the side if it overlaps the other one.</summary>
    void AvoidOverlap(SceneObject other)
    {
        if (!other.IsActiveInScene) return;

        var place = rootObj.RectTransform.AnchoredPosition;
        var occupied = ToParentPoint(other, other.RectTransform.Rect.Center);
        if (MathF.Abs(place.X - occupied.X) < MinSpacing && MathF.Abs(place.Y - occupied.Y) < MinSpacing)
            rootObj.RectTransform.AnchoredPosition = place with { X = occupied.X - MinSpacing };
    }

    /// <summary>Moves this button above the chat bubble if they overlap.</summary>
    void MoveAbove(SceneObject bubble)
    {
        const float radius = 68;
        if (!bubble.IsActiveInScene) return;

        var area = bubble.RectTransform.Rect;
        var from = ToParentPoint(bubble, area.Min);
        var to = ToParentPoint(bubble, area.Max);
        var place = rootObj.RectTransform.AnchoredPosition;
        bool isBeside = place.X <= from.X - radius || place.X >= to.X + radius;
        bool isAboveOrBelow = place.Y <= from.Y - radius || place.Y >= to.Y + radius;
        if (!isBeside && !isAboveOrBelow)
            rootObj.RectTransform.AnchoredPosition = place with { Y = to.Y + radius };
    }

    /// <summary>Hides the button while it covers a fight, or an object whose window is open.</summary>
    void UpdateVisibility()
    {
        var sheet = parent.RectTransform;
        var point = rootObj.RectTransform.AnchoredPosition + sheet.Rect.Center;
        bool isOverChosen = !WndMgr.IsOnTop<IMainScreen>() && RMap.Chosen is { } chosen && UIFightHead.IsNear(chosen, sheet, point);
        bool isFree = !isOverChosen && !UIFightHead.I.IsAt(sheet, point);
        if (isFree != group.Touchable)
        {
            group.Alpha = isFree ? 1 : 0;
            group.Touchable = isFree;
        }
    }

    protected override void OnInit()
    {
        rootObj.SetParent(parent, keepPlace: false);
        group = rootObj.GetOrAdd<CanvasGroup>();
        button.OnClick(() => RMap.FlyTo(LPlayer.I.GetMainCityPosition()));
    }

    /// <summary>Converts a point of another UI element to a position relative to the parent's centre.</summary>
    Vector2 ToParentPoint(SceneObject other, Vector2 point) =>
        parent.Transform.ToLocal(other.Transform.ToWorld(new(point, 0))).XY - parent.RectTransform.Rect.Center;

    Vector2 ProjectToEdge(Vector2 direction)
    {
        var half = parent.RectTransform.Rect.Size / 2;
        return direction / MathF.Max(MathF.Abs(direction.X) / half.X, MathF.Abs(direction.Y) / half.Y);
    }

    /// <summary>Shows the distance on the side of the button that faces the middle of the screen.</summary>
    void UpdateDistance(int distance, bool isAbove)
    {
        if (shown == (distance, isAbove)) return;

        shown = (distance, isAbove);
        string text = $"{distance} {LocalizationMgr.Get("Map_Distance_Unit")}";
        below.Value = isAbove ? text : "";
        above.Value = isAbove ? "" : text;
    }
}
