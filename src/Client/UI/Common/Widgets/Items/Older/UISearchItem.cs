namespace UI;

public sealed class UISearchItemData : UIData
{
    public required int id;
}

/// <summary>A row in a list of search results. The selected one has a frame and is slightly lower.</summary>
public sealed class UISearchItem(UISearchItemData found) : UIBase(found)
{
    static readonly Vector3 selectedOffset = new(0, -12, 0);

    [PopupField("Selected")] SceneObject frame;
    [PopupField("Item")] SceneObject item;

    Vector3 place;

    public override string assetPath => "";

    public int Id => found.id;

    /// <summary>Takes effect with the next <see cref="RefreshItem"/>.</summary>
    public bool IsSelected { get; set; }

    public void RefreshItem()
    {
        frame.Active = IsSelected;
        item.Transform.LocalPosition = IsSelected ? place + selectedOffset : place;
    }

    protected override void OnLoad() => place = item.Transform.LocalPosition;
}
