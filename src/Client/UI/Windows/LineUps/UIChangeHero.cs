namespace UI;

/// <summary>Chooses the heroes of all line-ups. Nothing is sent before the player saves.</summary>
[Popup("Formation/UIChangeHero", Level = UIWidgetType.WT_Layer)]
public sealed class UIChangeHero : HistoricPopupLayer
{
    const int HeroesInRow = 4, AllKinds = 0;

    public sealed class CreateData : PopupData
    {
        public int TeamIndex;
    }

    [PopupField("Root/TeamTabs/Tabs")] SkelnTabGroup teamTabs;
    [PopupField("Root/TeamPower/FightPower/Txt")] Text labPower;
    [PopupField("Root/HeroListTabs")] SkelnTabGroup kindTabs;
    [PopupField("Root/HeroListView/ScrollView")] ScrollViewPro heroScroll;
    [PopupField("Root/HeroListView/None")] SceneObject nobodyOfKind;
    [PopupField("Root/ValueChangeTips")] ValueChangeTips valueChangeTips;

    readonly List<ChangeHeroItem> teamHeroObjList = [];

    /// <summary>The heroes of each line-up as the player wants them.</summary>
    List<List<HeroData>> teamHeroList = [];

    List<HeroData> allHeroList = [], curHeroList = [];
    int curTeamIndex, curHeroType;

    public override bool LFullScreen => true;

    static LineUpGameData LineUps => LineUpGameData.I;

    List<HeroData> Team => teamHeroList[curTeamIndex];

    bool IsAway => LineUps.GetLineUpDataByIndex(curTeamIndex) is { } lineup && LineUpGameData.IsAway(lineup);

    protected override void OnLoad()
    {
        sceneObject.Child("Root/TopBar/Close").OnClick(AskAndClose);
        sceneObject.Child("Root/SaveInfo/BtnSave").OnClick(SaveChange);
        sceneObject.Child("Root/SaveInfo/BtnGoto").OnClick(() => HeroUtils.OpenTavern());
        foreach (var tab in TabsOf(teamTabs)) tab.onTabClick = (clicked, _) => ChooseTeam(int.Parse(clicked.TabTag));
        foreach (var tab in TabsOf(kindTabs)) tab.onTabClick = (clicked, _) => ChooseKind(int.Parse(clicked.TabTag));
        for (int place = 0; place < HeroPlaces.Count; place++)
        {
            int own = place;
            var slot = sceneObject.Get<ChangeHeroItem>($"Root/TeamHero/HeroList/HeroInfo{place + 1}");
            slot.clickCallback = _ => OnClickTeamHero(own);
            teamHeroObjList.Add(slot);
        }
    }

    protected internal override void OnBack() => AskAndClose();

    protected override void OnPreShown()
    {
        curTeamIndex = ((CreateData)Data!).TeamIndex;
        teamHeroList = LineUps.GetLineUpData().ConvertAll(lineup => FormulaCalculate.HeroesOf(lineup));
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
        ChooseKind(AllKinds);
    }

    /// <summary>Back from the tavern, perhaps with somebody new. What the player has chosen before stays.</summary>
    protected override void OnBackComplete()
    {
        ListHeroes();
        foreach (var team in teamHeroList) team.RemoveAll(hero => !allHeroList.Contains(hero));
        ShowTeam();
        ChooseKind(curHeroType);
    }

    protected override void OnHidden() => valueChangeTips.Stop();

    static IEnumerable<SkelnTab> TabsOf(SkelnTabGroup group) => group.SceneObject.AllBelow<SkelnTab>(inactive: true);

    /// <summary>Stars change the row but not who the hero is.</summary>
    static int KindOf(HeroData hero) => TableSet.Current.Get<CR8Hero>(hero.ModelId).MutexId;

    /// <summary>A hero and his symbiont don't march both. What counts are the line-ups as they would be saved.</summary>
    bool IsPartnerOut(HeroData hero) =>
        (hero.IsSymbiont ? hero.SymbiontMajor : hero.SymbiontMinor) is > 0 and var partner
        && teamHeroList.Exists(team => team.Exists(member => member.HeroId == partner));

    long PowerOf(List<HeroData> heroes)
    {
        var soldiers = LineUps.GetLineUpDataByIndex(curTeamIndex)?.soldiers ?? [];
        var worth = FormulaCalculate.WorthOf(heroes);
        var room = worth.Room;
        return (long)worth.With(soldiers.Where(kind => room.ContainsKey(kind.Key))
            .Select(kind => KeyValuePair.Create(kind.Key, Math.Min(kind.Value, room[kind.Key]))));
    }

    void ListHeroes() => allHeroList =
    [
        .. HeroGameData.I.GetHaveHeroList().OrderByDescending(hero => hero.Power).ThenByDescending(hero => hero.Quality)
            .ThenByDescending(hero => hero.Level).ThenBy(hero => hero.StarLv).ThenByDescending(hero => hero.ModelId),
    ];

    int TeamOf(HeroData hero) => teamHeroList.FindIndex(team => team.Contains(hero));

    void ChooseTeam(int team)
    {
        curTeamIndex = team;
        ShowTeam();
        heroScroll.refresh_list();
    }

    void ChooseKind(int kind)
    {
        curHeroType = kind;
        curHeroList = allHeroList.FindAll(hero => kind == AllKinds || hero.HeroCfg?.SoldiersType == kind);
        nobodyOfKind.Active = curHeroList is [];
        heroScroll.SetRows((curHeroList.Count + HeroesInRow - 1) / HeroesInRow, FillRow);
    }

    void ShowTeam()
    {
        foreach (var (place, slot) in teamHeroObjList.Index()) slot.ShowPlace(Team.ElementAtOrDefault(place), place);
        labPower.Value = UIStringUtils.ExchangeValue(PowerOf(Team), 1);
    }

    void FillRow(SceneObject row, int index)
    {
        for (int i = 0; i < HeroesInRow; i++)
        {
            var item = row.Get<ChangeHeroItem>($"HeroInfo{i + 1}");
            var hero = curHeroList.ElementAtOrDefault(HeroesInRow * index + i);
            item.SceneObject.Active = hero != null;
            if (hero == null) continue;

            item.SetData(hero);
            item.clickCallback = clicked => OnClickChangeHero(clicked!);
            int team = TeamOf(hero);
            item.objTag.Child("Select").Active = team == curTeamIndex;
            item.objTag.Child("TeamInfo").Active = team >= 0 && team != curTeamIndex;
            item.objTag.Get<Text>("TeamInfo/Text").Value = LocalizationMgr.Format("Formation_Text_23", team + 1);
            item.objTag.Child("Lock").Active = team < 0 && IsPartnerOut(hero);
        }
    }

    void OnClickChangeHero(HeroData hero)
    {
        int team = TeamOf(hero);
        if (IsPartnerOut(hero))
            FloatTips.FloatKey("Symbiotic_Marching_Tips");
        else if (IsAway)
            FloatTips.FloatKey("Formation_Text_10");
        else if (team == curTeamIndex)
            Change(() => Team.Remove(hero));
        else if (team >= 0)
            FloatTips.FloatKey("Formation_Text_24");
        else if (Team.Exists(member => KindOf(member) == KindOf(hero)))
            FloatTips.FloatKey("Level_Hero_Repeat");
        else if (Team.Count >= HeroPlaces.Count)
            FloatTips.FloatKey("Formation_Text_13");
        else if (HeroPlaces.IsOpen(Team.Count) || MenuOepnUtils.CheckFuncOpenState(HeroPlaces.KeyOf(Team.Count), isShowFalseTips: true))
            Change(() => Team.Add(hero));
    }

    void OnClickTeamHero(int place)
    {
        if (!HeroPlaces.IsOpen(place))
        {
            if (HeroPlaces.IsOpen(place - 1)) MenuOepnUtils.CheckFuncOpenState(HeroPlaces.KeyOf(place), isShowFalseTips: true);
        }
        else if (IsAway)
        {
            FloatTips.FloatKey("Formation_Text_10");
        }
        else if (place < Team.Count)
        {
            Change(() => Team.RemoveAt(place));
        }
    }

    void Change(Action edit)
    {
        long before = PowerOf(Team);
        edit();
        ShowTeam();
        heroScroll.refresh_list();
        valueChangeTips.PlayUpText(before, PowerOf(Team), ChangeFightPower);
    }

    void ChangeFightPower(long before, long now, float part) =>
        labPower.Value = UIStringUtils.ExchangeValue(before + (now - before) * (double)part, 1);

    List<BuildHeroInfo> Changes()
    {
        List<BuildHeroInfo> changes = [];
        foreach (var (index, lineup) in LineUps.GetLineUpData().Index())
        {
            var stored = lineup.heroes.Select(member => member.heroID).Where(id => id != 0);
            List<long> wanted = [.. teamHeroList[index].Select(hero => hero.HeroId)];
            if (stored.SequenceEqual(wanted)) continue;

            while (wanted.Count < HeroPlaces.Count) wanted.Add(0);
            changes.Add(new() { index = index, heroIDs = wanted });
        }
        return changes;
    }

    void SaveChange()
    {
        if (Changes() is [_, ..] changes) MessageMgr.Send(new LineupEditReq { list = changes });
        Hide();
    }

    void AskAndClose()
    {
        if (Changes() is [])
            Hide();
        else
            UIMsgBox.Push(
                EMsgBoxType.two_nc, "", LocalizationMgr.Get("Formation_Text_18"), new(LocalizationMgr.Get("LC_MENU_cancel_cap"), Hide),
                new(LocalizationMgr.Get("LC_MENU_confirm_cap"), SaveChange));
    }
}
