/*
 * Creates the views and turns the list's angle into their positions, scales and entries.
 * InitListData measures a straight list, then creates parked views; PlaceViews later gives each
 * slot its own angle and hands it to PlaceInList or PlaceOnCircle, which both finish in Place.
 * Drags and moves only change the shared angle and call PlaceViews again. Since the angle of one
 * entry depends on the number of views, toResize has to convert the angle when that number
 * changes.
 */
namespace Skeln.UI;

// Angles are in degrees. At angle 0 the first entry comes first, and each step of -angleSpace moves on to the next.
public sealed partial class ScrollViewPro
{
    const float angleMax = 0;

    /// <summary>How far past its start a list counts as pulled out. Also used for the end of a straight list that isn't dynamic.</summary>
    const float OverscrollAngle = 50;

    /// <summary>How close to the start it must be to count as back again.</summary>
    const float BackAngle = 5;

    sealed class View(RectTransform rect)
    {
        public readonly RectTransform Rect = rect;
        public readonly ScrollViewProItem? Item = rect.SceneObject.Find<ScrollViewProItem>();
        /// <summary>
        /// The entry that the view was last filled with. Null forces a refill the next time it is
        /// placed in a list.
        /// </summary>
        public int? Index;
    }

    readonly List<View> views = [];
    /// <summary>
    /// Scratch copy for SortByDepth. The order of views itself must stay, because a view's slot
    /// determines its angle and entry.
    /// </summary>
    readonly List<View> byDistance = [];
    int shownCount;

    /// <summary>Current rotation of the list.</summary>
    float angle;

    float wheelRadius = 300;
    float firstAngle;

    /// <summary>The length of the container, and that of a view with its gap.</summary>
    float showWindowWidth, itemShowWidth;

    bool outStartTriggered, outEndTriggered;

    bool IsStraight => type == DragCycleGroupType.NormalList;

    bool IsHorizontal => listDirection is Direction.horizontalRight or Direction.horizontalLeft;

    Vector2 Forward => listDirection switch
    {
        Direction.horizontalRight => Vector2.UnitX,
        Direction.horizontalLeft => -Vector2.UnitX,
        Direction.verticallyTop => Vector2.UnitY,
        _ => -Vector2.UnitY,
    };

    /// <summary>
    /// A full turn passes showNum entries, so with 6 views a step is 60 degrees, and a view that
    /// comes round again moves on by 6 entries.
    /// </summary>
    float angleSpace => 360f / showNum;

    /// <summary>Number of entries that fit into a straight list. A carousel with depth has one in front.</summary>
    float VisibleEntries => IsStraight ? (showWindowWidth + gap) / itemShowWidth : 1;

    /// <summary>
    /// The angle at which the last entry is flush with the end. With 20 entries, 4.1 of them
    /// visible and 60 degrees each, it is -954; it is 0 if they all fit.
    /// </summary>
    float angleMin => -angleSpace * Math.Max(0, maxNum - VisibleEntries);

    /// <summary>
    /// A dynamic list may go one step further, to show the extra entry after the last.
    /// </summary>
    float LowestAngle => isDynamicList ? angleMin - angleSpace : angleMin;

    /// <summary>Recreates all views.</summary>
    public void InitListData()
    {
        foreach (var view in views)
        {
            view.Rect.SceneObject.Active = false;
            view.Rect.SceneObject.Destroy();
        }

        views.Clear();
        if (dragItem != null) FollowDragsOn(dragItem);
        if (parent.FindAbove<ScrollViewPro>() != this) FollowDragsOn(parent);
        // Must come before CreateViews, as it can change the number of views, and measures the
        // prototype before that is deactivated.
        calcNormalListParams();
        baseItem.Active = false;
        CreateViews();
    }

    /// <summary>Creates the views on first use. Returns false if there still are none.</summary>
    bool IsReady()
    {
        if (views.Count == 0 && parent != null && baseItem != null) InitListData();
        return views.Count > 0;
    }

    void CreateViews()
    {
        while (views.Count > showNum)
        {
            views[^1].Rect.SceneObject.Active = false;
            views[^1].Rect.SceneObject.Destroy();
            views.RemoveAt(views.Count - 1);
        }

        while (views.Count < showNum)
        {
            var view = baseItem.Clone(parent);
            view.Active = true;
            views.Add(new(view.RectTransform));
            Park(views[^1]);
        }
    }

    float LengthOf(SceneObject node) => IsHorizontal ? node.RectTransform.Size.X : node.RectTransform.Size.Y;

    /// <summary>Chooses a circle on which the views of a straight list are one length apart, with the first flush with the start.</summary>
    void calcNormalListParams()
    {
        if (!IsStraight) return;

        RectTransform.LayoutNow();
        baseItem.RectTransform.LayoutNow();
        showWindowWidth = LengthOf(parent);
        itemShowWidth = Math.Max(1, LengthOf(baseItem) + gap);
        if (touchDir != 0) return;

        // One view more than fit, so that partly visible rows at both ends are covered: 4.1
        // visible entries need 6 views. Sets the field, since the showNum setter would recreate
        // existing views. The radius below depends on the new count.
        if (!useShowNum) shownCount = (int)MathF.Ceiling(VisibleEntries) + 1;
        // PlaceInList halves the arc, hence the factor 2: a step of angleSpace then moves a view
        // by exactly itemShowWidth.
        wheelRadius = 2 * itemShowWidth / float.DegreesToRadians(angleSpace);
        firstAngle = -float.RadiansToDegrees((showWindowWidth + gap - itemShowWidth) / wheelRadius);
    }

    void toResize()
    {
        needResize = false;
        // Remembers the position in entries, because angleSpace may change below. At 60 degrees,
        // -120 is -2 entries, which becomes -80 at 40 degrees. A running move is dropped as its
        // angles are in the old scale.
        float entriesBefore = angle / angleSpace;
        calcNormalListParams();
        CreateViews();
        canMove = HasOverflow;
        move = null;
        angle = connectBeginEnd ? entriesBefore * angleSpace : Limited(entriesBefore * angleSpace);
        refresh_list();
    }

    bool HasOverflow => maxNum > 1 && maxNum >= VisibleEntries;

    /// <summary>
    /// Runs after the count changes. Too few entries jump back to the start, a position now past an
    /// end glides back, and otherwise views are placed at once to show or park entries.
    /// </summary>
    void FitToCount()
    {
        canMove = HasOverflow;
        if (IsStraight && maxNum < VisibleEntries)
            index = 1;
        else if (angle != Limited(angle))
            MoveTo(Limited(angle), .5f, Method.EASE_OUT);
        else
            PlaceViews();
    }

    float AngleOf(int entry) => -angleSpace * (Math.Min(maxNum, entry) - 1);

    float Limited(float wanted) => Math.Clamp(wanted, angleMin, angleMax);

    /// <summary>
    /// The result is at least 0 and below the period, even for negative values, unlike with the %
    /// operator: -30 in a period of 360 gives 330.
    /// </summary>
    static float Wrap(float value, float period) => value - MathF.Floor(value / period) * period;

    /// <summary>
    /// Needs a maxNum above 0. In a ring of 10, entry 0 becomes 10 and entry 11 becomes 1.
    /// </summary>
    int WrapEntry(int entry) => (int)Wrap(entry - 1, maxNum) + 1;

    void PlaceViews()
    {
        // Read once, so that a callback that moves the list can't mix two angles in one pass.
        float turned = angle;
        if (type != DragCycleGroupType.Cycle) ReportOverscroll(turned);

        for (int slot = 0; slot < views.Count; slot++)
        {
            float viewAngle = turned + slot * angleSpace;
            if (type == DragCycleGroupType.Cycle)
                PlaceOnCircle(views[slot], viewAngle);
            else
                PlaceInList(views[slot], slot, viewAngle);
        }

        if (!IsStraight) SortByDepth();
    }

    void SortByDepth()
    {
        byDistance.Clear();
        byDistance.AddRange(views);
        byDistance.Sort(static (a, b) => a.Rect.LocalScale.X.CompareTo(b.Rect.LocalScale.X));
        // The largest view becomes the last sibling, the next largest the one before it, and so
        // on.
        for (int i = 1; i <= byDistance.Count; i++)
            byDistance[^i].Rect.SceneObject.SiblingIndex = parent.Children.Count - i;
    }

    void ReportOverscroll(float turned)
    {
        bool outAtEnd = turned <= (isDynamicList || !IsStraight ? LowestAngle : angleMin - OverscrollAngle);
        if (outAtEnd != outEndTriggered)
        {
            outEndTriggered = outAtEnd;
            onOutEnd?.Invoke(outAtEnd);
        }

        // Two thresholds keep the event from flickering: it fires at 50 degrees, stays out at 20
        // and is only withdrawn at 5.
        bool outAtStart = outStartTriggered ? turned > BackAngle : turned >= OverscrollAngle;
        if (outAtStart == outStartTriggered) return;

        outStartTriggered = outAtStart;
        onOutStart?.Invoke(outAtStart);
    }

    void PlaceInList(View view, int slot, float viewAngle)
    {
        // Brings the angle into -180 to 180 and counts the turns removed, each worth showNum
        // entries. With 6 views and no offset, slot 0 at -240 has turned -1 times, so it shows
        // entry 7, at 120 degrees.
        float turns = MathF.Floor((viewAngle + offsetAngle + 180) / 360);
        float along = radius * float.DegreesToRadians(viewAngle + offsetAngle - turns * 360) / 2;
        int entry = slot - showNum * (int)turns + 1;
        if (connectBeginEnd && maxNum > 0) entry = WrapEntry(entry);

        bool exists = entry >= 1 && entry <= (isDynamicList ? maxNum + 1 : maxNum);
        if (!exists)
        {
            Park(view);
            return;
        }

        if (IsStraight)
        {
            Place(view, along, scale: 1, alignedScale: 1);
        }
        else
        {
            float scale = PlaceWithDepth(view, viewAngle, along);
            bool isInFront = Math.Abs(scale - 1) < 1e-5f;
            if (isInFront && !connectBeginEnd) onCenterItemChange?.Invoke(view.Rect.SceneObject, entry);
        }

        if (view.Index == entry) return;

        // Set before the callback, so that placing the views again from within it doesn't fill
        // this one twice.
        view.Index = entry;
        onInitializeItem?.Invoke(view.Rect.SceneObject, entry);
    }

    /// <summary>Places a view and returns its scale.</summary>
    float PlaceWithDepth(View view, float viewAngle, float along)
    {
        float farSide = 180 - offsetAngle;
        float around = Wrap(viewAngle, 360);
        // Falls from 1 at angle 0 to 0 at the far side and rises again towards 360, even if the
        // offset makes the two sides unequal.
        float nearness = around < farSide ? (farSide - around) / farSide : (around - farSide) / (360 - farSide);

        // Stops darkening where the scale reaches its minimum: scales from .5 to 1 with a limit of
        // .6 keep light at .2 or more.
        float light = Math.Max(nearness, (minScaleLimit - farScale) / (nearScale - farScale));
        view.Item.Alive?.depth = DepthOf(nearness);
        view.Item.Alive?.color = new(_fadeColor.R + light, _fadeColor.G + light, _fadeColor.B + light, Math.Min(1, _fadeColor.A + light));

        float scale = Math.Max(float.Lerp(farScale, nearScale, nearness), minScaleLimit);
        // Both formulas reach the radius at the far side, but the first one packs distant views
        // closer together: nearness .25 gives .875 of the radius.
        float place = distanceFollowScale ? MathF.CopySign(radius - MathF.Pow(nearness, 1.5f) * radius, along) : along * 2 / MathF.PI;
        Place(view, place, scale, scale);
        return scale;
    }

    /// <summary>
    /// The sine gives the position along the list and the cosine the nearness, so views at 0 and
    /// 180 degrees share the middle, one behind the other. Views have no entry here, and the
    /// callback runs on each placement.
    /// </summary>
    void PlaceOnCircle(View view, float viewAngle)
    {
        var (sin, cos) = MathF.SinCos(float.DegreesToRadians(viewAngle));
        float nearness = (cos + 1) / 2;
        float scale = float.Lerp(farScale, nearScale, nearness);
        view.Item.Alive?.depth = DepthOf(scale);
        view.Item.Alive?.color = Color.Lerp(_fadeColor, Color.White, nearness);
        Place(view, radius * sin, Math.Max(scale, minScaleLimit), scale);
        onInitializeItem?.Invoke(view.Rect.SceneObject, 0);
    }

    static int DepthOf(float nearness) => (int)(nearness * 100) * 500;

    void Place(View view, float along, float scale, float alignedScale)
    {
        // Half of the height lost by scaling; shifting by it keeps one edge in place. At height
        // 100 and scale .5 it is 25.
        float shrunk = (1 - alignedScale) * (itemHeight / 2);
        float across = along == 0 ? 0 : alignType switch
        {
            Align.Top => shrunk,
            Align.Bottom => -shrunk,
            Align.TopBottom => -Math.Sign(along) * shrunk,
            Align.BottomTop => Math.Sign(along) * shrunk,
            _ => 0,
        };
        var middle = parent.RectTransform.Rect.Center + Forward * along + (IsHorizontal ? Vector2.UnitY : Vector2.UnitX) * across;
        view.Rect.LocalScale = new(scale);
        // Subtracting the scaled centre puts the middle of the view at the target, wherever its
        // pivot is.
        view.Rect.LocalPosition = new(middle - view.Rect.Rect.Center * scale, 0);
    }

    /// <summary>Puts a view out of sight but leaves it active, so that scrolling never runs activation code.</summary>
    static void Park(View view)
    {
        view.Index = null;
        view.Rect.LocalScale = Vector3.Zero;
        view.Rect.LocalPosition = new(-99999, 0, 0);
    }
}
