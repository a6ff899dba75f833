namespace UI;

public sealed class UILineUpItemData : UIData
{
    /// <summary>Index of the line-up to show first; -1 for the city's defence.</summary>
    public int lineUpId;
}

/// <summary>Selects the leaders of the first two line-ups. The line-up is at the top, with all available heroes below it.</summary>
public sealed class UICreateLineUp : UIBase
{
    const string Roster = "Top/GoOnBettle/Buttom";

    /// <summary>Sort orders for the available heroes. Heroes with equal values are sorted by power.</summary>
    static readonly (string TextKey, Func<HeroData, long> Rank)[] orders =
    [
        ("Hero_List_Sortorder1", hero => hero.Quality),
        ("Hero_List_Sortorder2", hero => hero.Level),
        ("Hero_List_Sortorder3", hero => hero.Power),
    ];

    [PopupField("Top/Tabs")] SceneObject tabs;
    [PopupField("Top/GoOnBettle/Top")] UITop top;
    [PopupField(Roster + "/Button/Text")] Text sortText;
    [PopupField(Roster + "/List")] SkelnScrollRect list;
    [PopupField(Roster + "/List/Viewport/Content")] UIGrid cards;
    [PopupField(Roster)] UISelectedHeroItem selected;

    int order;

    public override string assetPath => "Formation/UICreateLineUp";

    public override EPopPanelType PopPanelType => EPopPanelType.PopUp;

    static HeroGameData Heroes => HeroGameData.I;

    protected override void OnLoad()
    {
        foreach (var tab in tabs.AllBelow<SkelnTab>(inactive: true))
            tab.onTabClick = (clicked, _) => ShowPage(int.Parse(clicked.TabTag));
        sceneObject.Child(Roster + "/Button").OnEachClick(CycleSortOrder);
        list.onDrag = _ => selected.Cancel();
        selected.SetTarget(top);
        top.ShowLineUp(0);
    }

    protected override void OnShown()
    {
        if (InitData is UILineUpItemData { lineUpId: var requestedId }) ShowFirst(requestedId);
        Every(1, top.ShowPower);
        ShowLineUps();
        ShowHeroes();
    }

    protected override void OnHidden(bool isClearAll) => selected.Cancel();

    [PopupEvent(TEventType.RefreshLineData)]
    void ShowLineUps()
    {
        foreach (var tab in tabs.AllBelow<SkelnTab>(inactive: true))
            tab.SceneObject.Child("Locked").Active = UITop.IsLocked(int.Parse(tab.TabTag));
        top.Refresh();
    }

    /// <summary>The heroes who aren't in any line-up. If a copy with the same stars is in one, they are left out, too.</summary>
    List<HeroData> GetFreeHeroes()
    {
        var notLeading = Heroes.GetOutBattleHeros();
        var followers = notLeading.FindAll(hero => hero.IsBattle != HeroStatusIdle).Select(hero => hero.ModelId).ToHashSet();
        return
        [
            .. notLeading.Where(hero => !followers.Contains(hero.ModelId))
                .OrderByDescending(orders[order].Rank).ThenByDescending(hero => hero.Power),
        ];
    }

    [PopupEvent(TEventType.RefreshHeroData)]
    void ShowHeroes()
    {
        var free = GetFreeHeroes();
        sortText.Value = LocalizationMgr.Get(orders[order].TextKey);
        cards.Clear();
        foreach (var (place, hero) in free.Index())
        {
            var card = cards.AddItem<UIHeroItem>();
            card.SceneObject.Name = $"Hero{place}";
            card.RefreshItem(hero, selected.Choose);
        }

        selected.Follow(free, cards);
    }

    void ShowFirst(int page)
    {
        tabs.AllBelow<SkelnTab>(inactive: true).First(tab => tab.TabTag == $"{page}").On = true;
        ShowPage(page);
    }

    void ShowPage(int page)
    {
        selected.Cancel();
        top.ShowPage(page);
    }

    void CycleSortOrder()
    {
        selected.Cancel();
        order = (order + 1) % orders.Length;
        ShowHeroes();
    }
}
