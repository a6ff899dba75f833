namespace Skeln.UI;

/// <summary>Turns the sideways scroll area beside it into pages, one for each child of its content: a drag ends on the nearest.</summary>
public sealed class SkelnPageView : Component, IDragHandler, ITurnHandler
{
    /// <summary>The parent of the dots that show the page. Its first child is copied for the others.</summary>
    public SceneObject? toggleList;

    /// <summary>How many times its own length a drag carries on.</summary>
    public float sensitivity;

    /// <summary>A glide takes one second divided by this.</summary>
    public float smooting = 4;

    public Action<int>? OnPageChanged;

    ScrollArea rect = null!;
    int pageCount;
    int currentPageIndex = -1;
    float startDragHorizontal;

    /// <summary>How long it has been gliding, in seconds; null while it stands.</summary>
    float? glided;

    float Position { get => rect.Normalized.X; set => rect.Normalized = rect.Normalized with { X = value }; }

    /// <summary>Jumps to a page. One that doesn't exist is ignored.</summary>
    public void pageTo(int index)
    {
        SetUp();
        if (index < 0 || index >= pageCount) return;

        glided = null;
        Position = PositionOf(index);
        SetPageIndex(index);
    }

    public void OnBeginDrag(PointerData data)
    {
        glided = null;
        startDragHorizontal = Position;
    }

    public void OnEndDrag(PointerData data)
    {
        float aim = Math.Clamp(Position + (Position - startDragHorizontal) * sensitivity, 0, 1);

        // Halfway between two pages, the first wins.
        SetPageIndex((int)MathF.Ceiling(aim * (pageCount - 1) - .5f));
        glided = 0;
    }

    public void Turn(int by)
    {
        SetPageIndex(Math.Clamp(currentPageIndex + by, 0, pageCount - 1));
        glided = 0;
    }

    // A window that was closed during a drag never heard the release, and would stay between two pages.
    protected override void OnEnable() => glided = 0;

    protected override void OnStart() => SetUp();

    protected override void OnUpdate()
    {
        if (glided == null) return;

        glided += Clock.RealDelta;
        float share = Math.Min(1, glided.Value * smooting);
        Position = float.Lerp(Position, PositionOf(currentPageIndex), share);
        if (share == 1) glided = null;
    }

    /// <summary>Measures and counts the pages when first needed: a window may turn to one before the first frame.</summary>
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
