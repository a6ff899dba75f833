using Skeln.Map;

namespace UI;

/// <summary>
/// The arrow to the player's city, with the way that it is. It moves along the rim of the rectangle in which it is, and a click leads home.
/// </summary>
public sealed class UILocator(SceneObject parent) : UIWidgetBase(ResourceMgr.LoadSceneObject(ResourceDict.UIWndQ5R8("MainCity/UiLocator")))
{
    /// <summary>How far the middle of this button stays from that of another round one.</summary>
    const float Apart = 132;

    [PopupField("cursor")] SceneObject cursor;
    [PopupField("btn")] SceneObject button;
    [PopupField("down_txt")] Text below;
    [PopupField("up_txt")] Text above;

    CanvasGroup group = null!;
    (int Distance, bool IsAbove)? shown;

    /// <summary>Points from the view to the city, and gives way to what else is shown there.</summary>
    /// <param name="rallies">The round button that stands on the rim.</param>
    /// <param name="chat">The chat's latest line while it is open.</param>
    public void Refresh(SceneObject rallies, SceneObject? chat)
    {
        if (!rootObj.Active) return;

        UpdateCursor();
        KeepOff(rallies);
        if (chat != null) RiseAbove(chat);
        GiveWay();
    }

    void UpdateCursor()
    {
        var way = (LPlayer.I.GetMainCityPosition() - MapMgr.GetLookAtPosition()).XZ;
        if (way == default) return;

        rootObj.RectTransform.AnchoredPosition = OnRim(way);
        cursor.Transform.LocalEuler = new(0, 0, float.RadiansToDegrees(MathF.Atan2(-way.Y, -way.X)));
        UpdateDistance((int)MathF.Ceiling(way.Length()), isAbove: way.Y > 0);
    }

    /// <summary>Moves the button aside where its way along the rim leads over another one.</summary>
    void KeepOff(SceneObject other)
    {
        if (!other.IsActiveInScene) return;

        var place = rootObj.RectTransform.AnchoredPosition;
        var taken = OnSheet(other, other.RectTransform.Rect.Center);
        if (MathF.Abs(place.X - taken.X) < Apart && MathF.Abs(place.Y - taken.Y) < Apart)
            rootObj.RectTransform.AnchoredPosition = place with { X = taken.X - Apart };
    }

    /// <summary>In a tall window the chat's latest line opens over the lower left corner of the rim.</summary>
    void RiseAbove(SceneObject bubble)
    {
        const float radius = 68;
        if (!bubble.IsActiveInScene) return;

        var area = bubble.RectTransform.Rect;
        var from = OnSheet(bubble, area.Min);
        var to = OnSheet(bubble, area.Max);
        var place = rootObj.RectTransform.AnchoredPosition;
        bool isBeside = place.X <= from.X - radius || place.X >= to.X + radius;
        bool isAboveOrBelow = place.Y <= from.Y - radius || place.Y >= to.Y + radius;
        if (!isBeside && !isAboveOrBelow)
            rootObj.RectTransform.AnchoredPosition = place with { Y = to.Y + radius };
    }

    /// <summary>
    /// Hides the button where it lies over a thing whose window is open, or over a fight. A line-up comes from home, so it would cover its
    /// victory.
    /// </summary>
    void GiveWay()
    {
        var sheet = parent.RectTransform;
        var point = rootObj.RectTransform.AnchoredPosition + sheet.Rect.Center;
        bool isOverChosen = !WndMgr.IsOnTop<IMainScreen>() && RMap.Chosen is { } thing && UIFightHead.IsNear(thing, sheet, point);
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

    /// <summary>Where a point of another part of the screen lies on the sheet of this button.</summary>
    Vector2 OnSheet(SceneObject other, Vector2 point) =>
        parent.Transform.ToLocal(other.Transform.ToWorld(new(point, 0))).XY - parent.RectTransform.Rect.Center;

    Vector2 OnRim(Vector2 way)
    {
        var half = parent.RectTransform.Rect.Size / 2;
        return way / MathF.Max(MathF.Abs(way.X) / half.X, MathF.Abs(way.Y) / half.Y);
    }

    /// <summary>The distance stands on that side of the button which lies towards the middle.</summary>
    void UpdateDistance(int distance, bool isAbove)
    {
        if (shown == (distance, isAbove)) return;

        shown = (distance, isAbove);
        string words = $"{distance} {LocalizationMgr.Get("Map_Distance_Unit")}";
        below.Value = isAbove ? words : "";
        above.Value = isAbove ? "" : words;
    }
}
