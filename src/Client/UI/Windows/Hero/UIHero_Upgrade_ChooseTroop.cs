namespace UI;

public sealed class UIHero_Upgrade_ChooseTroopData : PopupData
{
    public long heroID;
}

/// <summary>Makes a hero the leader of one of the unlocked line-ups, replacing the current one.</summary>
[Popup("Hero/UiChooseTroop")]
public sealed class UIHero_Upgrade_ChooseTroop : HistoricPopup
{
    [PopupField("Root/Content/Scroll View/Viewport/Content")] UIGrid lineUpItemList;

    static LineUpGameData LineUps => LineUpGameData.I;

    static HeroGameData Heroes => HeroGameData.I;

    [PopupEvent(TEventType.RefreshHeroData)]
    protected override void OnShown()
    {
        lineUpItemList.Clear();
        foreach (var (place, index) in LineUps.lockedList.Index())
        {
            var row = lineUpItemList.AddItem().Child("item");
            if (LineUps.GetLineUpDataByIndex(index) is { } lineup) ShowLineUp(row, lineup, index, place + 1);
        }
    }

    /// <summary>Id of the chosen hero or, if the player has a better copy who isn't in a line-up, of that one.</summary>
    static long BestCopyOf(long heroId)
    {
        if (Heroes.GetHeroById(heroId) is not { } chosen) return heroId;

        return Heroes.GetHaveHeroList().Where(hero => hero.ModelId == chosen.ModelId && !hero.isInLineUp()).Prepend(chosen)
            .MaxBy(hero => (hero.Level, hero.Exp, hero.Star))!.HeroId;
    }

    void ShowLineUp(SceneObject row, Lineup lineup, int index, int number)
    {
        string name = LocalizationMgr.Format("Troops_Setting_Troop", number);
        row.Get<Text>("Item/Team/Text").Value = name;
        row.Get<Text>("Add/Text").Value = name;

        bool isEmpty = lineup.heroes is [];
        var leader = LineUps.GetLineUpHeroData(index);
        if (!isEmpty && leader?.HeroCfg == null) return;

        row.Child("GoInBattleBtn").Active = isEmpty;
        row.Child("Add").Active = isEmpty;
        row.Child("Button").Active = !isEmpty;
        row.Child("Item").Active = !isEmpty;
        row.Child(isEmpty ? "GoInBattleBtn" : "Button").OnClick(() => Send(index), unless: () => ReasonAgainst(index));
        if (leader is { HeroCfg: { } cfg }) ShowLeader(row.Child("Item"), leader, cfg);
    }

    static void ShowLeader(SceneObject card, HeroData leader, CR8Hero cfg)
    {
        UIHelper.SetImage(card.Get<Image>("Icon"), cfg.Icon, "Hero");
        card.Get<Text>("Name").Value = LocalizationMgr.Get(cfg.Name);
        card.Get<Text>("Level").Value = $"LV.{leader.Level}";
        card.Get<Text>("Attack").Value = $"{leader.Power}";
    }

    /// <summary>Why the line-up can't take the hero: it is away, or it is recovering after losses. Null if it can.</summary>
    static Reason? ReasonAgainst(int index) => LineUps.GetLineUpDataByIndex(index) switch
    {
        { } lineup when LineUpGameData.IsAway(lineup) => "ERRCODE_lineupnotincity",
        { heroes: not [] } lineup when lineup.combatPower < lineup.combatPowerMax => "ERRCODE_lineuppowernotfull",
        _ => null,
    };

    void Send(int index)
    {
        LineUps.SetLeader(index, BestCopyOf(((UIHero_Upgrade_ChooseTroopData)Data!).heroID));
        Hide();
    }
}
