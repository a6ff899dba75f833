namespace UI;

/// <summary>A row of a tree whose children can be folded away.</summary>
public sealed class TreeViewItem : Component
{
    public SceneObject? ObjBtn;

    public bool IsOpen { get; private set; } = true;
    public List<SceneObject> SubItemList { get; } = [];

    /// <summary>Hangs a row below this one. It is hidden while this one is folded, or folded away itself.</summary>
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

    /// <summary>Shows the button while there is something to fold. A row that is its own button stays.</summary>
    void ShowButton()
    {
        if (ObjBtn != SceneObject) ObjBtn.Alive?.Active = SubItemList.Count > 0;
    }
}
