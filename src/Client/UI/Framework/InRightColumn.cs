namespace DeepUI;

/// <summary>
/// Puts a part of a page into the right column, where the screen has room for two: the sheet about what is chosen in the list. The page
/// itself then stands at the left, as beside a window that it has opened.
/// </summary>
public sealed class InRightColumn : Component
{
    static readonly List<InRightColumn> running = [];

    /// <summary>Covers all of its parent's place there.</summary>
    public bool Fills;

    /// <summary>Lies in a part that goes there, and only shows itself.</summary>
    public bool Stays;

    /// <summary>Can't be seen on a narrow screen.</summary>
    public bool OnlyThere;

    /// <summary>Reaches as far down as the part did that has left it.</summary>
    public RectTransform? Frees;

    (Vector2 Min, Vector2 Max, Vector2 OffsetMin, Vector2 OffsetMax) ownPlace;
    Vector2 foot;
    bool? isThere;

    public static int Count => running.Count;

    public static bool IsUsedBy(WindowBase window) =>
        running.Exists(part => part.SceneObject.FindAbove<Canvas>()?.Root.SceneObject == window.sceneObject);

    protected override void OnStart()
    {
        ownPlace = (RectTransform.AnchorMin, RectTransform.AnchorMax, RectTransform.OffsetMin, RectTransform.OffsetMax);
        foot = Frees.Alive?.OffsetMin ?? default;
        Fit();
    }

    protected override void OnEnable() => running.Add(this);

    protected override void OnDisable() => running.Remove(this);

    protected override void OnLateUpdate() => Fit();

    void Fit()
    {
        if (isThere == Columns.HaveRoom) return;

        bool goes = Columns.HaveRoom;
        isThere = goes;
        var (min, max, offsetMin, offsetMax) = goes && Fills ? (Vector2.Zero, Vector2.One, default, default) : ownPlace;
        (RectTransform.AnchorMin, RectTransform.AnchorMax) = (min, max);
        var way = new Vector2(goes && !Stays ? Columns.Width : 0, 0);
        (RectTransform.OffsetMin, RectTransform.OffsetMax) = (offsetMin + way, offsetMax + way);
        if (OnlyThere) RectTransform.LocalScale = goes ? Vector3.One : Vector3.Zero;
        Frees.Alive?.OffsetMin = goes ? new(foot.X, RectTransform.OffsetMin.Y) : foot;
    }
}
