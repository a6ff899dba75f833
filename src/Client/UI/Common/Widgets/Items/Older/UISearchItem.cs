namespace UI;

public sealed class UISearchItemData : UIData
{
    public required int id;
}

/// <summary>Somebody whom a search has found, in the list that shows them. The chosen one is framed and stands a little lower.</summary>
public sealed class UISearchItem(UISearchItemData found) : UIBase(found)
{
    static readonly Vector3 shiftWhenSelected = new(0, -12, 0);

    [PopupField("Selected")] SceneObject frame;
    [PopupField("Item")] SceneObject item;

    Vector3 place;

    /// <summary>None: the list hands over a row of its own.</summary>
    public override string assetPath => "";

    public int Id => found.id;

    /// <summary>Shows with the next <see cref="RefreshItem"/>.</summary>
    public bool IsSelected { get; set; }

    public void RefreshItem()
    {
        frame.Active = IsSelected;
        item.Transform.LocalPosition = IsSelected ? place + shiftWhenSelected : place;
    }

    protected override void OnLoad() => place = item.Transform.LocalPosition;
}
