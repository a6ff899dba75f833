namespace UI;

/// <summary>A row of a tree whose children can be collapsed.</summary>
public sealed class TreeViewItem : Component
{
    public SceneObject? ObjBtn;

    public bool IsOpen { get; private set; } = true;
    public List<SceneObject> SubItemList { get; } = [];

    /// <summary>Adds a child row. It is hidden while this row is collapsed or itself hidden.</summary>
    public void AddItem(SceneObject child)
    {
        child.Active = IsOpen && SceneObject.Active;
        SubItemList.Add(child);
        ShowButton();
    }

    public void Clear()
    {
        SubItemList.Clear();
        ShowButton();
    }

    public void SetToggle(bool isOpen)
    {
        IsOpen = isOpen;
        ShowChildren(isOpen);
    }

    protected override void OnCreate()
    {
        ObjBtn.Alive?.OnClick(() => SetToggle(!IsOpen));
        ShowButton();
    }

    protected override void OnEnable() => ShowChildren(IsOpen);

    protected override void OnDisable() => ShowChildren(false);

    void ShowChildren(bool shown)
    {
        foreach (var child in SubItemList) child.Alive?.Active = shown;
    }

    /// <summary>Shows the button only if there are children. If the whole row is the button, it always stays visible.</summary>
    void ShowButton()
    {
        if (ObjBtn != SceneObject) ObjBtn.Alive?.Active = SubItemList.Count > 0;
    }
}
