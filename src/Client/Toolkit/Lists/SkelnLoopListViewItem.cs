namespace Skeln.UI;

/// <summary>The root of one row of a <see cref="SkelnLoopListView"/>. It shows other indexes as the list scrolls.</summary>
public class SkelnLoopListViewItem : Component
{
    public int ItemIndex { get; internal set; } = -1;

    /// <summary>Changes every time the row is taken from the pool.</summary>
    public int ItemId { get; internal set; } = -1;

    public SkelnLoopListView ParentListView { get; internal set; } = null!;

    public string ItemTemplateName { get; internal set; } = "";

    /// <summary>The gap after the row.</summary>
    public float Padding { get; set; }

    /// <summary>Position across the list.</summary>
    public float StartPosOffset { get; set; }

    /// <summary>How far the content must move to put the row on the snap point.</summary>
    public float DistanceWithViewPortSnapCenter { get; internal set; }

    /// <summary>Whether the row has been set up, for windows that do this only once per row.</summary>
    public bool IsInitHandlerCalled { get; set; }

    public object? UserObjectData { get; set; }

    public int UserIntData1 { get; set; }

    public int UserIntData2 { get; set; }

    public string? UserStringData1 { get; set; }

    public string? UserStringData2 { get; set; }

    public RectTransform CachedRectTransform => RectTransform;

    public float ItemSize => ParentListView.IsVertList ? RectTransform.Size.Y : RectTransform.Size.X;

    public float ItemSizeWithPadding => ItemSize + Padding;

    /// <summary>The edges, relative to the row's anchors.</summary>
    public float TopY => Edges.Max.Y;

    public float BottomY => Edges.Min.Y;

    public float LeftX => Edges.Min.X;

    public float RightX => Edges.Max.X;

    internal int ItemCreatedCheckFrameCount { get; set; }

    /// <summary>Distance from the start of the content, regardless of the list's direction.</summary>
    internal float Start
    {
        get => Vector2.Dot(RectTransform.AnchoredPosition, ParentListView.Forward);
        set => RectTransform.AnchoredPosition = ParentListView.Forward * value + ParentListView.Across * StartPosOffset;
    }

    internal float End => Start + ItemSize;

    Rect Edges => RectTransform.Rect with
    {
        X = RectTransform.Rect.X + RectTransform.AnchoredPosition.X,
        Y = RectTransform.Rect.Y + RectTransform.AnchoredPosition.Y,
    };

    public void forceRefeshSize() => RectTransform.LayoutNow();
}

/// <summary>One kind of row. Code asks for it by the name of its prototype.</summary>
public sealed class ItemTemplateConfData
{
    public SceneObject? mItemTemplate;

    /// <summary>The gap after each row.</summary>
    public float mPadding;

    public int mInitCreateCount;

    /// <summary>Position of the rows across the list.</summary>
    public float mStartPosOffset;
}
