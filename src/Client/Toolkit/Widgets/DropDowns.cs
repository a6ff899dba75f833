namespace Skeln.UI;

/// <summary>Several lists of which at most one is folded out. Each has a button to open it and one to close it.</summary>
public sealed class DropDownList : Component
{
    public SceneObject[] btnDropDowns = [], listViews = [], btnHideUps = [];
    public int defaultListViewIndex;

    /// <summary>-1 while all are closed.</summary>
    public int currentActiveIndex { get; private set; } = -1;

    public void ShowListView(int index)
    {
        currentActiveIndex = index;
        for (int i = 0; i < listViews.Length; i++)
        {
            listViews[i].Active = btnHideUps[i].Active = i == index;
            btnDropDowns[i].Active = i != index;
        }
    }

    public void HideListView(int index)
    {
        if (index == currentActiveIndex) ShowListView(-1);
    }

    protected override void OnStart()
    {
        foreach (int i in Enumerable.Range(0, listViews.Length))
        {
            btnDropDowns[i].GetOrAdd<Button>().Clicked += () => ShowListView(i);
            btnHideUps[i].GetOrAdd<Button>().Clicked += () => HideListView(i);
        }

        ShowListView(defaultListViewIndex);
    }
}

/// <summary>A button that folds one list out and in.</summary>
public sealed class BtnDropDown : Component
{
    public SceneObject ListView = null!;

    public void OnBtnDropDownClicked() => ListShowControl(!ListView.Active);

    public void ListShowControl(bool show) => ListView.Active = show;

    protected override void OnStart() => SceneObject.GetOrAdd<Button>().Clicked += OnBtnDropDownClicked;
}

/// <summary>A button whose every click turns the arrow "IconArrow" round.</summary>
public sealed class BtnGiftController : Component
{
    public void OnClick()
    {
        var arrow = UIMgr.GetChild(SceneObject, "IconArrow").Alive ?? Scenes.Find("IconArrow");
        arrow.Alive?.Transform.LocalEuler += new Vector3(0, 0, 180);
    }

    protected override void OnStart() => SceneObject.GetOrAdd<Button>().Clicked += OnClick;
}

/// <summary>Shows one of several options, and folds out the list of all to choose from.</summary>
public sealed class SkelnDropdown : Control, IClickHandler
{
    public Text Caption = null!;

    /// <summary>What folds out, and the prototype of an option inside it.</summary>
    public SceneObject List = null!, Item = null!;

    public List<string> Options = [];

    /// <summary>Hears the player's choices only.</summary>
    public Action<int>? Changed;

    readonly List<SceneObject> rows = [];

    public int Value
    {
        get;
        set
        {
            field = value;
            if (Options.ElementAtOrDefault(value) is { } option) Caption.Value = option;
        }
    }

    /// <summary>The back key. False when none is open.</summary>
    public static bool FoldOpenOne()
    {
        var open = UIInput.Selected.Alive?.Find<SkelnDropdown>();
        if (open == null || !open.List.Active) return false;

        open.List.Active = false;
        return true;
    }

    public void OnPointerClick(PointerData data)
    {
        Input.SpendClick();
        List.Active = Interactable && !List.Active;
        Item.Active = false;
        while (rows.Count < Options.Count) rows.Add(Item.Clone(Item.Parent));
        foreach (var (index, row) in rows.Index())
        {
            row.Active = index < Options.Count;
            row.FindBelow<Text>(inactive: true)!.Value = Options.ElementAtOrDefault(index) ?? "";
            row.OnClick(() => Choose(index));
        }
    }

    /// <summary>A press anywhere else folds the list in.</summary>
    public override void OnDeselect(PointerData? data)
    {
        base.OnDeselect(data);
        if (data?.Hit.Alive?.FindAbove<SkelnDropdown>() != this) List.Active = false;
    }

    void Choose(int index)
    {
        List.Active = false;
        if (index == Value) return;

        Value = index;
        Changed?.Invoke(index);
    }
}
