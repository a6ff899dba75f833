namespace Skeln;

/// <summary>Decides at the start of each drag on a row whether it scrolls the container (along its axis) or drags the row.</summary>
public sealed class ScrollRectFilter : Component
{
    public SkelnScrollRect? m_kScrollRect;
    public ScrollViewPro? m_kScrollViewPro;
    public SkelnLoopListView? mLoopListView;
    public bool m_bVertical;

    /// <summary>In seconds. A click passed to <see cref="FilterEvent"/> is ignored if the press was longer.</summary>
    public float m_fClickableTime = 1;

    /// <summary>Whether the press has become a drag, and therefore isn't a click.</summary>
    bool isDrag;

    /// <summary>Whether the drag scrolls the container.</summary>
    bool isScrolling;

    float pointDownTime;

    public void FilterEvent(EventTriggerType type, EventTriggerListener listener, PointerData data, bool interactable = true)
    {
        switch (type)
        {
            case EventTriggerType.Down:
                isDrag = false;
                pointDownTime = Clock.Time;
                break;
            case EventTriggerType.Click when interactable && !isDrag && Clock.Time - pointDownTime < m_fClickableTime:
                listener.onClick?.Invoke(listener.SceneObject, data);
                break;
            case EventTriggerType.BeginDrag:
                var delta = Vector2.Abs(data.Position - data.PressPosition);
                isDrag = true;
                isScrolling = m_bVertical ? delta.X < delta.Y : delta.X > delta.Y;
                Route(listener, listener.onBeginDrag, data, static (container, data) => container.OnBeginDrag(data));
                break;
            case EventTriggerType.Drag:
                Route(listener, listener.onDrag, data, static (container, data) => container.OnDrag(data));
                break;
            case EventTriggerType.EndDrag:
                Route(listener, listener.onEndDrag, data, static (container, data) => container.OnEndDrag(data));
                break;
        }
    }

    void Route(EventTriggerListener listener, UIEvent? rowHandlers, PointerData data, Action<IDragHandler, PointerData> scroll)
    {
        if (!isScrolling)
        {
            rowHandlers?.Invoke(listener.SceneObject, data);
            return;
        }

        if (m_kScrollRect != null) scroll(m_kScrollRect, data);
        if (m_kScrollViewPro != null) scroll(m_kScrollViewPro, data);
        if (mLoopListView != null) scroll(mLoopListView, data);
    }
}
