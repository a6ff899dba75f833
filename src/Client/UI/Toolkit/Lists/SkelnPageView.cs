namespace Skeln.UI;

/// <summary>Turns the sideways scroll area beside it into pages, one for each child of its content: a drag ends on the nearest.</summary>
public sealed class SkelnPageView : Component, IDragHandler
{
    /// <summary>The parent of the dots that show the page. Its first child is copied for the others.</summary>
    public SceneObject? toggleList;

    /// <summary>How many times its own length a drag carries on.</summary>
    public float sensitivity;

    /// <summary>A glide takes one second divided by this.</summary>
    public float smooting = 4;

    public Action<int>? OnPageChanged;

    ScrollArea m_rect = null!;
    int pageCount, m_currentPageIndex = -1;
    float m_startDragHorizontal;

    /// <summary>Null while it isn't gliding.</summary>
    float? m_startTime;

    float Position { get => m_rect.Normalized.X; set => m_rect.Normalized = m_rect.Normalized with { X = value }; }

    /// <summary>Jumps; a page that doesn't exist is ignored.</summary>
    public void pageTo(int index)
    {
        SetUp();
        if (index < 0 || index >= pageCount) return;

        m_startTime = null;
        Position = PositionOf(index);
        SetPageIndex(index);
    }

    public void OnBeginDrag(PointerData data) => (m_startTime, m_startDragHorizontal) = (null, Position);

    public void OnDrag(PointerData data) { }

    public void OnEndDrag(PointerData data)
    {
        float aim = Math.Clamp(Position + (Position - m_startDragHorizontal) * sensitivity, 0, 1);

        // Halfway between two pages, the first wins.
        SetPageIndex((int)MathF.Ceiling(aim * (pageCount - 1) - .5f));
        m_startTime = 0;
    }

    // The release of a drag that the window's closing has cut off never comes: else it would rest between two pages.
    protected override void OnEnable() => m_startTime = 0;

    protected override void OnStart() => SetUp();

    protected override void OnUpdate()
    {
        if (m_startTime == null) return;

        m_startTime += Clock.RealDelta;
        float share = Math.Min(1, m_startTime.Value * smooting);
        Position = float.Lerp(Position, PositionOf(m_currentPageIndex), share);
        if (share == 1) m_startTime = null;
    }

    /// <summary>A window may turn to a page before the first frame.</summary>
    void SetUp()
    {
        if (pageCount > 0) return;

        m_rect = SceneObject.Get<ScrollArea>();
        RectTransform.LayoutNow();
        pageCount = m_rect.Content.SceneObject.Children.Count;
        m_rect.Content.Size = RectTransform.Size * new Vector2(pageCount, 1);
        while (toggleList != null && toggleList.Children.Count < pageCount) AddToggele(toggleList);
    }

    static void AddToggele(SceneObject dots)
    {
        var first = dots.Children[0].Get<Toggle>();
        bool on = first.On;
        first.SceneObject.Clone(dots).Get<Toggle>().On = false;
        first.On = on;
    }

    float PositionOf(int page) => pageCount > 1 ? Math.Max(0, page) / (pageCount - 1f) : 0;

    void SetPageIndex(int index)
    {
        toggleList.Alive?.Children[index].Get<Toggle>().On = true;
        if (index == m_currentPageIndex) return;

        m_currentPageIndex = index;
        OnPageChanged?.Invoke(index);
    }
}
