namespace Skeln.UI;

/// <summary>
/// A list or ring of similar rows, displayed by a few views on an imaginary circle. A single angle rotates all of them, and a view that
/// comes round again shows another index. Most windows only need <see cref="SetRows"/>. Everything else counts entries from 1.
/// </summary>
public sealed partial class ScrollViewPro : Component, ITemplateAware, IRowList
{
    /// <summary>NormalList is a straight line; the other two have depth.</summary>
    public enum DragCycleGroupType { List, NormalList, Cycle }

    /// <summary>The direction in which the indexes grow.</summary>
    public enum Direction { horizontalRight, horizontalLeft, verticallyTop, verticallyDown }

    /// <summary>The edge that stays in place when views shrink.</summary>
    public enum Align { Top, Center, Bottom, TopBottom, BottomTop }

    public DragCycleGroupType type = DragCycleGroupType.NormalList;
    public Direction listDirection;
    public Align alignType = Align.Center;

    /// <summary>The container of the views, and their prototype.</summary>
    public SceneObject parent, baseItem;

    /// <summary>Another object whose drags move the list.</summary>
    public SceneObject? dragItem;

    /// <summary>Whether the list is a ring, in which the first entry follows the last.</summary>
    public bool connectBeginEnd;

    /// <summary>Whether a straight list uses <see cref="showNum"/> instead of creating as many views as fit.</summary>
    public bool useShowNum;

    /// <summary>If this isn't 0, a straight list keeps the radius, offset angle and number of views that were set.</summary>
    public int touchDir;

    /// <summary>Space between the views of a straight list.</summary>
    public float gap;

    public int itemHeight = 100;
    public float minScaleLimit;

    /// <summary>The colour of a view on the far side.</summary>
    public Color _fadeColor = Color.Black;

    /// <summary>Called to fill a view with an entry. In a Cycle, the index is always 0.</summary>
    public Action<SceneObject, int>? onInitializeItem;

    public Action<SceneObject, int>? onCenterItemChange;

    /// <summary>Called with true when the list passes a threshold at its start or end, and with false when it is back.</summary>
    public Action<bool>? onOutStart, onOutEnd;

    Action<int>? indexChanged;
    bool isDynamicList;
    int selectedIndex;
    int curShowIndex = 1;

    public bool ResetsOnNextFill { private get; set; }

    /// <summary>The number of entries.</summary>
    public int maxNum
    {
        get;
        set
        {
            if (field == value) return;

            field = value;
            if (IsReady()) FitToCount();
        }
    }

    /// <summary>The number of views.</summary>
    public int showNum
    {
        get => shownCount;
        set
        {
            if (shownCount == value) return;

            shownCount = value;
            if (views.Count > 0) InitListData();
        }
    }

    public float radius { get => wheelRadius; set => SetLayoutValue(ref wheelRadius, value); }

    /// <summary>Added to each view's angle, except in a Cycle.</summary>
    public float offsetAngle { get => firstAngle; set => SetLayoutValue(ref firstAngle, value); }

    public float farScale { get; set => SetLayoutValue(ref field, value); } = .5f;

    public float nearScale { get; set => SetLayoutValue(ref field, value); } = 1;

    /// <summary>Whether views move closer together as they shrink.</summary>
    public bool distanceFollowScale { get; set => SetLayoutValue(ref field, value); }

    /// <summary>Makes a straight list measure its container again. That also happens automatically when its length changes.</summary>
    public bool needResize { get; set; }

    /// <summary>The entry that was last chosen as the first, by the player, <see cref="index"/> or <see cref="tweenToIndex"/>.</summary>
    public int curIndex
    {
        get => selectedIndex;
        private set
        {
            selectedIndex = value;
            indexChanged?.Invoke(value);
        }
    }

    /// <summary>Jumps to a position where the entry comes first, or as near to it as the end allows.</summary>
    public int index
    {
        set
        {
            if (!IsReady()) return;

            move = null;
            angle = Limited(AngleOf(value));
            selectedIndex = EntryAt(angle);
            PlaceViews();
        }
    }

    /// <summary>Jumps to a position where the entry is visible, and refills all views.</summary>
    public int showIndex
    {
        set
        {
            curShowIndex = value;
            if (!IsReady()) return;

            index = FirstToShow(value);
            refresh_list();
        }
    }

    public void SetRows(int count, Action<SceneObject, int> fill, bool resetPos = true)
    {
        // Changing the count moves the views, but they should only be filled once.
        onInitializeItem = null;
        maxNum = count;
        if (resetPos || ResetsOnNextFill) index = 1;
        ResetsOnNextFill = false;

        onInitializeItem = (row, number) =>
        {
            // A dynamic list requests one entry more.
            if (number <= count) fill(row, number - 1);
        };
        refresh_list();
    }

    public void ShowNext() => showIndex = curShowIndex + 1;

    public void ShowPrev() => showIndex = curShowIndex - 1;

    /// <summary>Refills all views without moving them.</summary>
    public void refresh_list()
    {
        if (!IsReady()) return;

        foreach (var view in views) view.Index = null;
        PlaceViews();
    }

    /// <summary>Unused. Allows one index after the last, for a view that says that more is loading.</summary>
    public void SetDynamic(bool isDynamic)
    {
        if (isDynamicList == isDynamic) return;

        isDynamicList = isDynamic;
        tweenToIndex(curIndex, moveslow: true);
    }

    /// <summary>Returns a view by its slot, regardless of the index that it shows.</summary>
    public SceneObject? GetSVItemSceneObject(int slot) => views.ElementAtOrDefault(slot)?.Rect.SceneObject;

    /// <summary>Sets the only listener, replacing any previous one.</summary>
    public void RegisterIndexChangeEvent(Action<int> changeEvent) => indexChanged = changeEvent;

    public void UnRegisterIndexChangeEvent() => indexChanged = null;

    void ITemplateAware.OnTemplateBuilt() => baseItem.Alive?.Active = false;

    // If the window was closed while the list was pulled out, the list never got the release event.
    protected override void OnEnable()
    {
        if (views.Count > 0 && !connectBeginEnd) SpringBack();
    }

    protected override void OnStart()
    {
        if (IsReady()) PlaceViews();
    }

    protected override void OnUpdate()
    {
        if (views.Count > 0 && IsStraight && (needResize || LengthOf(parent) != showWindowWidth)) toResize();
        if (move is { } current) tweenUpdate(current, Math.Max(Clock.RealDelta, .001f));
    }

    /// <summary>Returns the entry that must come first to make another one visible.</summary>
    int FirstToShow(int entry)
    {
        int requestedCount = Math.Min(maxNum, entry);
        int fitting = showNum - 1;
        if (requestedCount < fitting) return 1;
        if (requestedCount == fitting) return 2;
        return entry < maxNum ? requestedCount + 2 - fitting : requestedCount;
    }

    void SetLayoutValue<T>(ref T setting, T value)
    {
        if (EqualityComparer<T>.Default.Equals(setting, value)) return;

        setting = value;
        if (views.Count > 0) PlaceViews();
    }
}

/// <summary>On the prototype of a carousel with depth: the graphics that darken as the view moves away.</summary>
public sealed class ScrollViewProItem : Component
{
    public List<Graphic> colorControlList = [];

    /// <summary>Whether drags on this object move the carousel above it, in addition to any other listeners.</summary>
    public bool autoFindEnchanceScollView;

    /// <summary>Higher values are nearer.</summary>
    public int depth { get; set; } = -1;

    public Color color
    {
        set
        {
            foreach (var graphic in colorControlList) graphic.Color = value;
        }
    }

    protected override void OnStart()
    {
        if (autoFindEnchanceScollView) SceneObject.FindAbove<ScrollViewPro>()?.FollowDragsOn(SceneObject);
    }
}

/// <summary>Passes drags on this object to a carousel.</summary>
public sealed class ScrollViewProDragItem : Component
{
    public ScrollViewPro? esv;

    protected override void OnStart() => esv.Alive?.FollowDragsOn(SceneObject);
}
