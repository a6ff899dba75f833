namespace Skeln.UI;

/// <summary>Several drop-down lists, of which at most one is open. Each has a button to open it and one to close it.</summary>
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
            bool isOpen = i == index;
            btnHideUps[i].Active = isOpen;
            listViews[i].Active = isOpen;
            btnDropDowns[i].Active = !isOpen;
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

/// <summary>A button that opens and closes a list.</summary>
public sealed class BtnDropDown : Component
{
    public SceneObject ListView;

    public void OnBtnDropDownClicked() => ListShowControl(!ListView.Active);

    public void ListShowControl(bool show) => ListView.Active = show;

    protected override void OnStart() => SceneObject.GetOrAdd<Button>().Clicked += OnBtnDropDownClicked;
}

/// <summary>A button that turns its arrow, "IconArrow", round with every click.</summary>
public sealed class BtnGiftController : Component
{
    public void OnClick()
    {
        var arrow = UIMgr.GetChild(SceneObject, "IconArrow").Alive ?? Scenes.Find("IconArrow");
        arrow.Alive?.Transform.LocalEuler += new Vector3(0, 0, 180);
    }

    protected override void OnStart() => SceneObject.GetOrAdd<Button>().Clicked += OnClick;
}
