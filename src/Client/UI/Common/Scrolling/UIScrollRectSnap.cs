namespace UI;

/// <summary>Placed on a horizontal scroll area. After a drag, moves a child onto a marker.</summary>
public sealed class UIScrollRectSnap : Component, IDragHandler
{
    /// <summary>The marker. Defaults to the pivot of the scroll area.</summary>
    public RectTransform? CenterNode;
    public float MoveToCenterSpeed = 10;

    /// <summary>With 0, even a short drag moves on to the next child. With 0.5, the nearest child wins.</summary>
    public float DragAddition;

    /// <summary>-1 during a drag and before the first movement.</summary>
    public int CurCenterIndex = -1;

    Action<bool, int>? dragStateChange;
    Func<int>? getMaxIndex;
    float? targetPos;
    float startDragPos;

    public SceneObject? CurCenterChildItem => Pages.SceneObject.Children.ElementAtOrDefault(CurCenterIndex);

    ScrollArea Area => SceneObject.Get<ScrollArea>();
    RectTransform Pages => Area.Content;

    /// <summary>Called with (false, old index) when a movement starts, and with (true, new index) when it has ended.</summary>
    public void AddOnDragStateChange(Action<bool, int> action) => dragStateChange += action;
    public void RemoveOnDragStateChange(Action<bool, int> action) => dragStateChange -= action;

    /// <summary>Drags only end on the children before this index, or on the first one.</summary>
    public void SetGetMaxIndex(Func<int>? getFunc) => getMaxIndex = getFunc;

    /// <summary>Does nothing if the index is beyond the last child.</summary>
    public void JumpToChild(int index)
    {
        if (index >= Pages.SceneObject.Children.Count || Pages.SceneObject.Children.Count == 0) return;

        dragStateChange?.Invoke(false, CurCenterIndex);
        GlideTo(Math.Max(0, index));
    }

    public void OnBeginDrag(PointerData data)
    {
        dragStateChange?.Invoke(false, CurCenterIndex);
        targetPos = null;
        CurCenterIndex = -1;
        startDragPos = Pages.LocalPosition.X;
    }

    public void OnEndDrag(PointerData data)
    {
        var children = Pages.SceneObject.Children;
        if (children.Count == 0) return;

        int direction = startDragPos > Pages.LocalPosition.X ? -1 : 1;
        float bias = children[0].RectTransform.Size.X * (.5f - DragAddition) * direction;
        int count = Math.Clamp(getMaxIndex?.Invoke() ?? int.MaxValue, 0, children.Count);
        int nearest = Enumerable.Range(0, count)
            .Where(index => children[index].IsActiveInScene)
            .DefaultIfEmpty(0)
            .MinBy(index => Math.Abs(bias + OffsetOf(index)));
        GlideTo(nearest);
    }

    protected override void OnCreate() => Area.Unbounded = true;

    protected override void OnUpdate()
    {
        if (targetPos is not { } target) return;

        float x = float.Lerp(Pages.LocalPosition.X, target, Math.Min(1, MoveToCenterSpeed * Clock.RealDelta));
        bool settled = Math.Abs(x - target) < .1f;
        Area.Stop();
        Pages.LocalPosition = Pages.LocalPosition with { X = settled ? target : x };
        if (!settled) return;

        targetPos = null;
        dragStateChange?.Invoke(true, CurCenterIndex);
    }

    void GlideTo(int index)
    {
        Pages.LayoutNow();
        CurCenterIndex = index;
        targetPos = Pages.LocalPosition.X - OffsetOf(index);
    }

    float OffsetOf(int index) => (CenterNode.Alive ?? RectTransform).ToLocal(Pages.SceneObject.Children[index].Transform.Position).X;
}
