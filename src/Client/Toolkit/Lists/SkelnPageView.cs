namespace Skeln.UI;

/// <summary>
/// Divides the horizontal scroll area on the same node into pages, one per child of its content. A drag ends on a whole page.
/// </summary>
public sealed class SkelnPageView : Component, IDragHandler, ITurnHandler
{
    /// <summary>The parent of the dots that show the page. Its first child is copied for the others.</summary>
    public SceneObject? toggleList;

    /// <summary>How far a drag is extended to determine the page on which it ends, as a multiple of its length.</summary>
    public float sensitivity;

    /// <summary>Moving to a page takes one second divided by this value.</summary>
    public float smooting = 4;

    public Action<int>? OnPageChanged;

    ScrollArea rect = null!;
    int pageCount;
    int currentPageIndex = -1;
    float startDragHorizontal;

    /// <summary>Seconds since the view started moving to a page; null while it isn't moving.</summary>
    float? glideSeconds;

    float Position { get => rect.Normalized.X; set => rect.Normalized = rect.Normalized with { X = value }; }

    /// <summary>Jumps to a page. Does nothing if there is no such page.</summary>
    public void pageTo(int index)
    {
        SetUp();
        if (index < 0 || index >= pageCount) return;

        glideSeconds = null;
        Position = PositionOf(index);
        SetPageIndex(index);
    }

    public void OnBeginDrag(PointerData data)
    {
        glideSeconds = null;
        startDragHorizontal = Position;
    }

    public void OnEndDrag(PointerData data)
    {
        float targetPosition = Math.Clamp(Position + (Position - startDragHorizontal) * sensitivity, 0, 1);

        // Halfway between two pages, the first wins.
        SetPageIndex((int)MathF.Ceiling(targetPosition * (pageCount - 1) - .5f));
        glideSeconds = 0;
    }

    public void Turn(int by)
    {
        SetPageIndex(Math.Clamp(currentPageIndex + by, 0, pageCount - 1));
        glideSeconds = 0;
    }

    // If the window was closed during a drag, the release event never arrived, and the view would stay between two pages.
    protected override void OnEnable() => glideSeconds = 0;

    protected override void OnStart() => SetUp();

    protected override void OnUpdate()
    {
        if (glideSeconds == null) return;

        glideSeconds += Clock.RealDelta;
        float share = Math.Min(1, glideSeconds.Value * smooting);
        Position = float.Lerp(Position, PositionOf(currentPageIndex), share);
        if (share == 1) glideSeconds = null;
    }

    /// <summary>Measures and counts the pages on first use, since a window may switch to one before the first frame.</summary>
    void SetUp()
    {
        if (pageCount > 0) return;

        rect = SceneObject.Get<ScrollArea>();
        RectTransform.LayoutNow();
        pageCount = rect.Content.SceneObject.Children.Count;
        rect.Content.Size = RectTransform.Size * new Vector2(pageCount, 1);
        while (toggleList != null && toggleList.Children.Count < pageCount) AddToggle(toggleList);
    }

    static void AddToggle(SceneObject dots)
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
        if (index == currentPageIndex) return;

        currentPageIndex = index;
        OnPageChanged?.Invoke(index);
    }
}
