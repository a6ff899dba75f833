namespace UI;

/// <summary>
/// Selects the heroes of all line-ups. Nothing is sent until the player saves. A wide page shows the line-ups beside the heroes, with the
/// selected one in gold; a narrow page only has room for the selected one.
/// </summary>
[Popup("Formation/UIChangeHero", Level = UIWidgetType.WT_Layer)]
public sealed class UIChangeHero : HistoricPopupLayer
{
    const int AllKinds = 0;
    const int CellsPerRow = 4;
    const int CellsPerBroadRow = 7;

    public sealed class CreateData : PopupData
    {
        public int TeamIndex;
    }

    [PopupField("Root/TeamTabs/Tabs")] SkelnTabGroup teamTabs;
    [PopupField("Root/TeamPower/FightPower/Txt")] Text labPower;
    [PopupField("Root/HeroListTabs")] SkelnTabGroup kindTabs;
    [PopupField("Root/HeroListView/ScrollView")] ScrollViewPro heroScroll;
    [PopupField("Root/HeroListView/None")] SceneObject emptyHint;
    [PopupField("Root/ValueChangeTips")] ValueChangeTips valueChangeTips;

    readonly List<ChangeHeroItem> teamHeroObjList = [];
    readonly List<TeamCard> teamCards = [];

    LineUpDraft draft = null!;
    List<HeroData> allHeroList = [];

    /// <summary>The listed heroes, filtered by kind.</summary>
    List<HeroData> curHeroList = [];

    int curTeamIndex;
    int curKind;
    int heroesPerRow = 1;

    public override bool LFullScreen => true;

    static LineUpGameData LineUps => LineUpGameData.I;

    protected override void OnLoad()
    {
        sceneObject.Child("Root/TopBar/Close").OnClick(ConfirmClose);
        sceneObject.Child("Root/SaveInfo/BtnSave").OnClick(SaveChange);
        sceneObject.Child("Root/SaveInfo/BtnGoto").OnClick(() => HeroUtils.OpenTavern(), unless: () => HeroUtils.TavernLockReason);

        foreach (var tab in TabsOf(teamTabs))
            tab.onTabClick = (clicked, _) => SelectTeam(int.Parse(clicked.TabTag));
        foreach (var tab in TabsOf(kindTabs))
            tab.onTabClick = (clicked, _) => SelectKind(int.Parse(clicked.TabTag));

        foreach (int place in Enumerable.Range(0, HeroSlots.Count))
        {
            var slot = sceneObject.Get<ChangeHeroItem>($"Root/TeamHero/HeroList/HeroInfo{place + 1}");
            slot.clickCallback = _ => OnClickTeamHero(place);
            teamHeroObjList.Add(slot);
        }

        foreach (var (team, card) in sceneObject.Child("Root/Teams").Children.Index())
            teamCards.Add(new(card, () => SelectTab(team), place => OnSlotClicked(team, place)));
    }

    protected internal override void OnBack() => ConfirmClose();

    protected override void OnPreShown()
    {
        curTeamIndex = ((CreateData)Data!).TeamIndex;
        draft = new();
        ListHeroes();
    }

    protected override void OnShown()
    {
        foreach (var tab in TabsOf(teamTabs))
        {
            int team = int.Parse(tab.TabTag);
            tab.SceneObject.Active = team < LineUps.LockedCount;
            if (team == curTeamIndex) tab.On = true;
        }

        TabsOf(kindTabs).First(tab => tab.TabTag == $"{AllKinds}").On = true;
        ShowTeam();
        SelectKind(AllKinds);
    }

    /// <summary>Called when heroes have changed. A new one may have joined, for example after a stage was won in the background.</summary>
    [PopupEvent(TEventType.RefreshHeroData)]
    void OnHeroesChanged()
    {
        if (HeroGameData.I.CurHeroCount != allHeroList.Count) OnBackComplete();
    }

    /// <summary>Called when the player returns, for example from the tavern with a new hero. Unsaved choices are kept.</summary>
    protected override void OnBackComplete()
    {
        ListHeroes();
        draft.KeepOnly(allHeroList);
        ShowTeam();
        SelectKind(curKind);
    }

    protected override void OnHidden() => valueChangeTips.Stop();

    [PopupEvent(TEventType.RefreshLineData)]
    void OnLineUpsChanged()
    {
        draft.ApplyServerChanges();
        ShowTeam();
        heroScroll.refresh_list();
    }

    static IEnumerable<SkelnTab> TabsOf(SkelnTabGroup group) => group.SceneObject.AllBelow<SkelnTab>(inactive: true);

    void ListHeroes() => allHeroList =
    [
        .. HeroGameData.I.GetHaveHeroList()
            .OrderByDescending(hero => hero.Power)
            .ThenByDescending(hero => hero.Quality)
            .ThenByDescending(hero => hero.Level)
            .ThenBy(hero => hero.StarLv)
            .ThenByDescending(hero => hero.ModelId),
    ];

    void SelectTab(int team)
    {
        if (team != curTeamIndex) TabsOf(teamTabs).First(tab => tab.TabTag == $"{team}").On = true;
        SelectTeam(team);
    }

    void SelectTeam(int team)
    {
        curTeamIndex = team;
        ShowTeam();
        heroScroll.refresh_list();
    }

    void SelectKind(int kind)
    {
        curKind = kind;
        curHeroList = allHeroList.FindAll(hero => kind == AllKinds || hero.HeroCfg?.SoldiersType == kind);
        emptyHint.Active = curHeroList is [];

        int maxPerRow = Columns.IsBroad(sceneObject) ? CellsPerBroadRow : CellsPerRow;
        heroesPerRow = heroScroll.SceneObject.Get<LargeWhenFew>().Fit(maxPerRow, allHeroList.Count);
        int rows = (curHeroList.Count + heroesPerRow - 1) / heroesPerRow;
        heroScroll.SetRows(rows, FillRow);
    }

    void ShowTeam()
    {
        foreach (var (place, slot) in teamHeroObjList.Index())
            slot.ShowSlot(draft.HeroesOf(curTeamIndex).ElementAtOrDefault(place), place);
        labPower.Value = UIStringUtils.ExchangeValue(draft.PowerOf(curTeamIndex));
        ShowCards();
    }

    /// <summary>Shows the unlocked line-ups, and then the next one to be unlocked.</summary>
    void ShowCards()
    {
        foreach (var (team, card) in teamCards.Index())
        {
            card.IsShown = team <= LineUps.LockedCount;
            if (team == LineUps.LockedCount)
                card.ShowLocked(LockedLineUp.GetUnlockHint(team));
            else if (team < LineUps.LockedCount)
                card.Show(draft.HeroesOf(team), draft.PowerOf(team), isChosen: team == curTeamIndex);
        }
    }

    [PopupEvent(TEventType.ScreenLayoutChanged)]
    void OnScreenLayoutChanged() => SelectKind(curKind);

    void FillRow(SceneObject row, int index)
    {
        int first = heroesPerRow * index;
        foreach (var (column, cell) in row.Children.Index())
        {
            var item = cell.Get<ChangeHeroItem>();
            var hero = column < heroesPerRow ? curHeroList.ElementAtOrDefault(first + column) : null;
            item.SceneObject.Active = hero != null;
            if (hero == null) continue;

            item.SetData(hero);
            item.clickCallback = clicked => OnClickChangeHero(clicked!);
            ShowTeamOf(hero, item.objTag);
        }
    }

    /// <summary>Marks heroes who are in the selected line-up, who are in another one, and who can't be in any.</summary>
    void ShowTeamOf(HeroData hero, SceneObject tag)
    {
        int team = draft.TeamOf(hero);
        tag.Child("Select").Active = team == curTeamIndex;
        tag.Child("TeamInfo").Active = team >= 0 && team != curTeamIndex;
        tag.Get<Text>("TeamInfo/Text").Value = LocalizationMgr.Format("Formation_Text_23", team + 1);
        tag.Child("Lock").Active = team < 0 && draft.IsPartnerMarching(hero);
    }

    void OnClickChangeHero(HeroData hero)
    {
        if (draft.ReasonAgainst(hero, curTeamIndex) is { } reason)
            FloatTips.FloatKey(reason);
        else if (draft.TeamOf(hero) == curTeamIndex)
            Change(() => draft.Remove(hero));
        else
            Change(() => draft.Add(hero, curTeamIndex));
    }

    void OnSlotClicked(int team, int place)
    {
        SelectTab(team);
        OnClickTeamHero(place);
    }

    void OnClickTeamHero(int place)
    {
        if (!HeroSlots.IsOpen(place))
        {
            TaskUtils.JumpToEra(UIEra.eEraWidgetType.Tech);
        }
        else if (LineUpDraft.IsAway(curTeamIndex))
        {
            FloatTips.FloatKey("Formation_Text_10");
        }
        else if (draft.HeroesOf(curTeamIndex).ElementAtOrDefault(place) is { } hero)
        {
            Change(() => draft.Remove(hero));
        }
        else
        {
            FloatTips.FloatKey("Hero_choose");
        }
    }

    void Change(Action edit)
    {
        long before = draft.PowerOf(curTeamIndex);
        edit();
        ShowTeam();
        heroScroll.refresh_list();
        valueChangeTips.PlayUpText(before, draft.PowerOf(curTeamIndex), ChangeFightPower);
    }

    void ChangeFightPower(long before, long now, float part) =>
        labPower.Value = UIStringUtils.ExchangeValue(Math.Round(before + (now - before) * (double)part));

    void SaveChange()
    {
        if (draft.GetChanges() is [_, ..] changes) MessageMgr.Send(new LineupEditReq { list = changes });
        Hide();
    }

    void ConfirmClose()
    {
        if (draft.GetChanges() is [])
            Hide();
        else
            UnsavedLineUps.Ask(discard: Hide, save: SaveChange);
    }

    /// <summary>A line-up beside the heroes.</summary>
    sealed class TeamCard
    {
        readonly SceneObject root;
        readonly ChangeHeroItem[] places;

        public TeamCard(SceneObject root, Action onChosen, Action<int> onPlace)
        {
            this.root = root;
            places = [.. Enumerable.Range(1, HeroSlots.Count).Select(place => root.Get<ChangeHeroItem>($"HeroInfo{place}"))];
            foreach (var (place, slot) in places.Index()) slot.clickCallback = _ => onPlace(place);
            root.OnClick(onChosen);

            // Catch the clicks on a locked line-up, which would otherwise select it.
            root.Child("Closed").OnClick(() => FloatTips.FloatMsg(root.Get<Text>("Closed/Text").Value));
        }

        public bool IsShown { set => root.Active = value; }

        public void Show(IReadOnlyList<HeroData> heroes, long power, bool isChosen)
        {
            foreach (var (place, slot) in places.Index())
                slot.ShowSlot(heroes.ElementAtOrDefault(place), place);
            root.Get<Text>("Power").Value = UIStringUtils.ExchangeValue(power);
            root.Child("Chosen").Active = isChosen;
            root.Child("Closed").Active = false;
        }

        public void ShowLocked(string reason)
        {
            root.Child("Closed").Active = true;
            root.Get<Text>("Closed/Text").Value = reason;
        }
    }
}
