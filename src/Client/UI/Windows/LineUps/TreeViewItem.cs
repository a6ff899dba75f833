namespace UI;

/// <summary>A row of a tree whose children can be folded away.</summary>
public sealed class TreeViewItem : Component
{
    public SceneObject? ObjBtn;

    public bool IsOpen { get; private set; } = true;
    public List<SceneObject> SubItemList { get; } = [];

    /// <summary>Where this row is folded away itself, so is what hangs on it.</summary>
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

    /// <summary>A row that is its own button stays.</summary>
    void ShowButton()
    {
        if (ObjBtn != SceneObject) ObjBtn.Alive?.Active = SubItemList.Count > 0;
    }
}
