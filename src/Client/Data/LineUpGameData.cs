namespace Game.Data;

/// <summary>
/// The player's line-ups for marches, including locked ones. The first hero of each is its leader. Callers must not change the records.
/// </summary>
public sealed partial class LineUpGameData : SessionIns<LineUpGameData>
{
    /// <summary>Passed instead of a line-up's index if any of them may have changed.</summary>
    const int AllLineups = -1;

    /// <summary>The player's heroes with their states, as last announced.</summary>
    List<(long HeroId, HeroStatus State)>? lastHeroStates;

    public List<Lineup> LineUpDataList { get; } = [];

    /// <summary>All line-ups that have an id, by id.</summary>
    public Dictionary<long, Lineup> LineUpDataDic => LineUpDataList.Where(lineup => lineup.id != 0).ToDictionary(lineup => lineup.id);

    /// <summary>
    /// Row ids of all leaders that the player owns, by the line-up's index. A leader's row id can change when they gain a star.
    /// </summary>
    public Dictionary<int, int> BattleHero =>
        (from leader in BattleHeroTemp
         let hero = Heroes.GetHeroById(leader.Value)
         where hero != null
         select (leader.Key, hero.ModelId)).ToDictionary();

    /// <summary>Ids of the leaders, by the line-up's index.</summary>
    public Dictionary<int, long> BattleHeroTemp =>
        (from place in LineUpDataList.Index()
         where place.Item.heroes.Count > 0
         select (place.Index, place.Item.heroes[0].heroID)).ToDictionary();

    /// <summary>Despite the name, the indices of the unlocked line-ups.</summary>
    public List<int> lockedList { get; } = [];

    public int LockedCount => lockedList.Count;

    /// <summary>Kept on the device for each player.</summary>
    public int InWorldHelpTip
    {
        get => KeyStore.Has(HelpTipKey) ? KeyStore.GetInt(HelpTipKey) : 1;
        set => KeyStore.Set(HelpTipKey, value);
    }

    static string HelpTipKey => $"InWorldHelpTip_{LPlayer.I.PlayerID}";
    static HeroGameData Heroes => HeroGameData.I;

    public void Init()
    {
        Clear();
        pendingMarches.Clear();
        MessageMgr.RegisterMsg<LineupsNtf>(this, OnLineupsNtf);
        MessageMgr.RegisterMsg<OneLineupNtf>(this, OnOneLineupNtf);
        MessageMgr.RegisterMsg<NewTroopAck>(this, OnSentOut);
        MessageMgr.RegisterMsg<LineupEditAck>(this, answer => ShowSuccess(answer.err, answer.indexes.Select(SavedText)));
        MessageMgr.RegisterMsg<LineupQuickEditSoldiersAck>(this,
            answer => ShowSuccess(answer.err, LocalizationMgr.Get("Formation_Text_36")));
        MessageMgr.RegisterMsg<LineupEditSoldiersAck>(this, answer => ShowSuccess(answer.err, SavedText(answer.index)));
        MessageMgr.RegisterMsg<HeroInfoNtf>(this, OnHeroesChanged);
        MessageMgr.RegisterMsg<MarchPreparedAck>(this, OnMarchPrepared);
        this.Forward<RePowerAdvAck>(TEventType.RePowerAdvAck);
        this.Forward<RePowerDiamondAck>(TEventType.RePowerDiamondAck);
        this.Forward<RePowerItemAck>(TEventType.RePowerItemAck);
        this.Forward<UseItemAck>(TEventType.UseRePowerItemAck);
        this.Forward<GetTroopHerosPropsAck>(TEventType.GetTroopHerosPropsAck);
        FrameUpdateMgr.RegisterPerSecondFunListUpdate(this, _ => Recover());
    }

    public List<Lineup> GetLineUpData() => LineUpDataList;

    public Lineup? GetLineUpDataById(long id) => id == 0 ? null : LineUpDataList.Find(lineup => lineup.id == id);

    public Lineup? GetLineUpDataByIndex(int index) => LineUpDataList.ElementAtOrDefault(index);

    public Lineup? LineUpOf(long heroId) => LineUpDataList.Find(lineup => lineup.heroes.Exists(member => member.heroID == heroId));

    /// <summary>Index of the line-up. Also 0 if it doesn't exist.</summary>
    public int GetListIndexById(long id) => Math.Max(0, LineUpDataList.FindIndex(lineup => lineup.id == id));

    /// <summary>Index of the line-up if it is unlocked, otherwise 0.</summary>
    public int GetIndexById(long id) => lockedList.Find(index => GetLineUpDataByIndex(index)?.id == id);

    public Dictionary<int, int> GetHeroInBattle() => BattleHero;

    public Dictionary<int, long> GetHeroInBattleTemp() => BattleHeroTemp;

    public List<HeroData> GetHerosInBattle() =>
        [.. LineUpDataList.SelectMany(lineup => lineup.heroes).Select(member => Heroes.GetHeroById(member.heroID)).OfType<HeroData>()];

    /// <summary>The heroes in the merge field: those of the first line-up and, while there is room, the leaders of the others.</summary>
    public IEnumerable<HeroData> HeroesInField() => LineUpDataList
        .SelectMany((lineup, index) => index == 0 ? lineup.heroes : lineup.heroes.Take(1))
        .Select(member => Heroes.GetHeroById(member.heroID))
        .OfType<HeroData>()
        .DistinctBy(hero => hero.ModelId)
        .Take(Level.FightHero.heroMaxCount);

    /// <summary>The power of all leaders; the heroes behind them don't count.</summary>
    public long GetTotalPower() => LineUpDataList.Sum(lineup => lineup.heroes.FirstOrDefault()?.combatPower ?? 0);

    /// <summary>The leader of the line-up with that index.</summary>
    public HeroData? GetLineUpHeroData(int index) =>
        GetLineUpDataByIndex(index)?.heroes is [var leader, ..] ? Heroes.GetHeroById(leader.heroID) : null;

    /// <summary>The unlocked line-ups, except those that are on the way to a target.</summary>
    public List<Lineup> GetOutBattleLineUps() =>
        [.. LineUpDataList.Take(LockedCount).Where(lineup => lineup.state != (int)LineupStateOutCity)];

    /// <summary>Replaces the leader of a line-up. The other heroes stay in it.</summary>
    /// <param name="index">Index of the line-up.</param>
    public void SetLeader(int index, long heroId)
    {
        var followers = GetLineUpDataByIndex(index)?.heroes.Skip(1).Select(member => member.heroID) ?? [];
        MessageMgr.Send(new LineupBuildHeroReq { index = index, heroIDs = [heroId, .. followers] });
    }

    /// <param name="locked">A bit for each open line-up.</param>
    public void SetLocked(int locked)
    {
        lockedList.Clear();
        lockedList.AddRange(Enumerable.Range(0, 32).Where(bit => (locked >> bit & 1) == 1));
    }

    /// <summary>Sets the state of every hero to that of their line-up.</summary>
    /// <param name="broadcast">Whether to raise the event even if no hero's state has changed.</param>
    public void RefashHeroData(bool broadcast)
    {
        SetHeroStates();

        // Many notices don't concern the heroes. They mustn't interrupt a player who is selecting one.
        List<(long, HeroStatus)> heroes = [.. Heroes.GetHaveHeroList().Select(hero => (hero.HeroId, hero.IsBattle))];
        bool isNews = broadcast || lastHeroStates?.SequenceEqual(heroes) != true;
        lastHeroStates = heroes;
        if (isNews) EventMgr.FireEvent(TEventType.RefreshHeroData, broadcast);
    }

    void SetHeroStates()
    {
        Dictionary<long, int> states = [];
        foreach (var lineup in LineUpDataList)
        {
            foreach (var member in lineup.heroes)
                states[member.heroID] = lineup.state;
        }

        foreach (var hero in Heroes.GetHaveHeroList())
            hero.IsBattle = (HeroStatus)states.GetValueOrDefault(hero.HeroId);
    }

    void OnLineupsNtf(LineupsNtf notice)
    {
        Clear();
        LineUpDataList.AddRange(notice.lineups);
        SetLocked(notice.locked);
        RefashHeroData(notice.updateHero);
        EventMgr.FireEvent(TEventType.RefreshLineData, notice.updateHero, AllLineups);
    }

    void OnOneLineupNtf(OneLineupNtf notice)
    {
        if (notice.lineup is not { } lineup) return;

        if (GetLineUpDataByIndex(lineup.index) != null) LineUpDataList[lineup.index] = lineup;
        EventMgr.FireEvent(TEventType.RefreshLineData, false, lineup.index);
    }

    /// <summary>Restores the missing power gradually, since the server only reports the current value from time to time.</summary>
    void Recover()
    {
        foreach (var lineup in LineUpDataList)
        {
            long missing = lineup.combatPowerMax - lineup.combatPower;
            double secondsLeft = (lineup.recoverTime - GameTime.Time) / 1000.0;
            if (missing > 0) lineup.combatPower += (long)(missing / Math.Max(1, secondsLeft));
        }
    }

    void OnHeroesChanged(HeroInfoNtf notice)
    {
        Heroes.UpdateHeroGameData(notice.heroes);
        RefashHeroData(broadcast: true);
    }

    static void ShowSuccess(ErrCode err, params IEnumerable<string> successes)
    {
        if (err != ErrCodeSuccess) return;

        foreach (string text in successes) FloatTips.FloatMsg(text);
    }

    static string SavedText(int index) => LocalizationMgr.Format("Formation_Text_19", index + 1);

    void Clear()
    {
        LineUpDataList.Clear();
        lockedList.Clear();
    }
}
