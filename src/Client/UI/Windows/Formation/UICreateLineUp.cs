using Game.Data;

namespace UI;

/// <summary>Chooses who leads each of the first two line-ups. Above stands the line-up, below all heroes who are free.</summary>
public sealed class UICreateLineUp : UIBase
{
    const string Roster = "Top/GoOnBettle/Buttom/";
    const float FlightTime = .8f;

    /// <summary>The ways to sort the free heroes; of equal ones the strongest comes first.</summary>
    static readonly (string TextKey, Func<HeroData, int> Rank)[] Orders =
    [
        ("Hero_List_Sortorder1", hero => hero.Level),
        ("Hero_List_Sortorder2", hero => hero.StarLv),
        ("Hero_List_Sortorder3", hero => -(hero.HeroCfg?.SoldiersType ?? 0)),
    ];

    [PopupField("Top/Tabs")] SceneObject tabs;
    [PopupField("Top/GoOnBettle/Top")] UITop top;
    [PopupField(Roster + "Button/Text")] Text orderText;
    [PopupField(Roster + "List")] SkelnScrollRect list;
    [PopupField(Roster + "List/Viewport/Content")] UIGrid cards;
    [PopupField(Roster + "SelectedItem")] SceneObject selected;
    [PopupField(Roster + "Locked")] SceneObject waiting;

    HeroData? chosen;
    NTimer.Timer? flight;
    int order;

    public override string assetPath => "Formation/UICreateLineUp";

    public override EPopPanelType PopPanelType => EPopPanelType.PopUp;

    static HeroGameData Heroes => GameData.I.HeroData;

    protected override void OnLoad()
    {
        foreach (var tab in tabs.AllBelow<SkelnTab>(inactive: true)) tab.onTabClick = (clicked, _) => ShowPage(int.Parse(clicked.TabTag));
        sceneObject.Child(Roster + "Button").OnClick(ChangeOrder);
        selected.Child("UseBtn").OnClick(Use);
        selected.Child("InfoBtn").OnClick(ShowDetails);
        selected.Child("HeroItem").OnClick(Cancel);
        waiting.OnClick(Cancel);
        list.onDrag = _ => Cancel();
        top.Tapped = TakePlace;
        top.ShowLineUp(0);
    }

    protected override void OnShown()
    {
        Every(1, top.ShowPower);
        ShowLineUps();
        ShowHeroes();
    }

    protected override void OnHidden(bool isClearAll) => Cancel();

    [PopupEvent(TEventType.RefreshLineData)]
    void ShowLineUps()
    {
        foreach (var tab in tabs.AllBelow<SkelnTab>(inactive: true)) tab.SceneObject.Child("Locked").Active = UITop.IsLocked(int.Parse(tab.TabTag));
        top.Refresh();
    }

    /// <summary>Whoever marches already, or has a twin who does, is left out.</summary>
    [PopupEvent(TEventType.RefreshHeroData)]
    void ShowHeroes()
    {
        var notLeading = Heroes.GetOutBattleHeros();
        var marching = notLeading.FindAll(hero => hero.IsBattle != HeroStatus.HeroStatusIdle).Select(hero => hero.ModelId).ToHashSet();
        List<HeroData> free =
        [
            .. notLeading.Where(hero => !marching.Contains(hero.ModelId))
                .OrderByDescending(Orders[order].Rank).ThenByDescending(hero => hero.Power),
        ];

        if (flight == null) Cancel();
        orderText.Value = LocalizationMgr.Get(Orders[order].TextKey);
        cards.Clear();
        foreach (var (place, hero) in free.Index()) ShowHero(cards.AddItem<UIGridItem>().SceneObject, hero, place);
    }

    void ShowHero(SceneObject card, HeroData hero, int place)
    {
        card.Name = $"Hero{place}";
        UIHeroNewUtils.SetHeroItemData(card.Child("HeroItem"), hero);
        card.Get<Text>("Attack/Text").Value = UIStringUtils.ExchangeValue(hero.Power, 1);
        card.Get<Text>("Name").Value = LocalizationMgr.Get(hero.HeroCfg?.Name ?? "");
        card.OnClick(() => Choose(hero, card));
    }

    void ShowPage(int page)
    {
        Cancel();
        top.ShowPage(page);
    }

    void ChangeOrder()
    {
        order = (order + 1) % Orders.Length;
        ShowHeroes();
    }

    void Choose(HeroData hero, SceneObject card)
    {
        Cancel();
        chosen = hero;
        selected.Active = true;
        selected.Transform.Position = card.Transform.Position;
        selected.Child("UseBtn").Active = top.TakesHero;
        UIHeroNewUtils.SetHeroItemData(selected.Child("HeroItem"), hero);
        selected.Child("HeroItem").OnClick(Cancel);
    }

    void ShowDetails()
    {
        if (chosen != null) PopupManager.I.ShowLayer<HeroShowView>(new UIHeroInfoPopData { heroData = chosen, isGet = true });
    }

    /// <summary>An empty place is taken at once. Else the hero waits until the player taps the one who has to go.</summary>
    void Use()
    {
        if (chosen == null) return;

        selected.Active = false;
        top.AwaitTap(true);
        if (!top.HasHero)
        {
            TakePlace();
            return;
        }

        waiting.Active = true;
        UIHeroNewUtils.SetHeroItemData(waiting.Child("HeroItem"), chosen);
    }

    void TakePlace()
    {
        if (chosen is not { } hero || flight != null) return;

        if (waiting.Active) waiting.Get<Animation>().Play("fly");
        flight = NTimer.CountDownNoPool(FlightTime, () =>
        {
            Cancel();
            top.SetLeader(hero);
        });
    }

    void Cancel()
    {
        NTimer.SafeDestroy(ref flight);
        chosen = null;
        selected.Active = waiting.Active = false;
        top.AwaitTap(false);
    }
}
