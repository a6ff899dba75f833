namespace Logic;

/// <summary>The player's dragon: its name, its looks, its four technologies, and the gift that it brings by the clock.</summary>
public sealed class DragonData : SessionIns<DragonData>
{
    public DragonDataInfo mDragonInfo { get; private set; } = new();

    public OnlineReward? mOnlineReward { get; private set; }

    /// <summary>Once for each login.</summary>
    public void Init()
    {
        mDragonInfo = new();
        RegMsg();
        EventMgr.RegisterEvent(TEventType.ReconnectResetLogic, Ask, this);
        Ask();
    }

    public void RegMsg()
    {
        MessageMgr.RegisterMsg<DragonInfoAck>(this, OnDragonInfoAck);
        MessageMgr.RegisterMsg<DragonInfoNtf>(this, notice => mDragonInfo.UpdateNetData(notice.info));
        MessageMgr.RegisterMsg<DragonUpgradeAck>(this, OnDragonUpgradeAck);
        MessageMgr.RegisterMsg<DragonRenameAck>(this, OnDragonRenameAck, silentRefusal: true);
        MessageMgr.RegisterMsg<TakeOnlineRewardAck>(this, OnTakeOnlineRewardAck);
        MessageMgr.RegisterMsg<OnlineRewardNtf>(this, notice => UpdateReward(notice.onlineReward));
        MessageMgr.RegisterMsg<GetOnlineRewardInfoAck>(this, answer => UpdateReward(answer.onlineReward));
    }

    /// <summary>The level of the technology of that quality; 0 while it is locked.</summary>
    public int TechLevel(int quality) => mDragonInfo.TechOf(quality).Level;

    /// <summary>All levels or none are paid.</summary>
    public void UpgradDragonTech(int quality, int times) => MessageMgr.Send(new DragonUpgradeReq { quality = quality, times = times });

    public void ReName(string name) => MessageMgr.Send(new DragonRenameReq { name = name });

    /// <summary>Also with a new connection: an answer may have gone down with the old one.</summary>
    static void Ask()
    {
        MessageMgr.Send(new DragonInfoReq());
        MessageMgr.Send(new GetOnlineRewardInfoReq());
    }

    void OnDragonInfoAck(DragonInfoAck answer)
    {
        mDragonInfo.Name = answer.name;
        mDragonInfo.Rank = answer.rank;
        foreach (var (quality, level) in answer.techs) mDragonInfo.TechOf(quality).Level = level;
        mDragonInfo.UpdateNetData(answer.info);
    }

    void OnDragonUpgradeAck(DragonUpgradeAck answer)
    {
        if (answer.err != ErrCodeSuccess) return;

        var tech = mDragonInfo.TechOf(answer.quality);
        (mDragonInfo.Rank, tech.Level) = (answer.rank, answer.level);
        EventMgr.FireEvent(TEventType.DragonTechUp, tech);
    }

    /// <summary>What is wrong with a player's name stands in the window that asks for it. That of the dragon's has closed by now.</summary>
    void OnDragonRenameAck(DragonRenameAck answer)
    {
        if (answer.err != ErrCodeSuccess)
        {
            FloatTips.FloatErrcodeMsg(answer.err);
            return;
        }

        mDragonInfo.Name = answer.name;
        EventMgr.FireEvent(TEventType.DragonRename);
    }

    void OnTakeOnlineRewardAck(TakeOnlineRewardAck answer)
    {
        if (answer.err != ErrCodeSuccess) return;

        UpdateReward(answer.onlineReward);
        PopupManager.I.ShowPanel<UIDragonKingGift>(new UIDragonKingGiftData { rewards = answer.rewards });
    }

    void UpdateReward(OnlineReward? reward)
    {
        mOnlineReward = reward;
        EventMgr.FireEvent(TEventType.DragonOnlineRewardRefresh);
    }
}

public sealed class DragonDataInfo
{
    const int CityForm = 1, GrownForm = 2;

    public string Name { get; set; } = "";
    public int Level { get; private set; } = 1;
    public long Exp { get; private set; }
    public int Rank { get; set; }

    /// <summary>The dragon's technologies, from the plainest to the one that changes its looks.</summary>
    public List<DragonTech> Techs { get; } =
    [
        .. Enumerable.Range(DragonTech.Brz, DragonTech.Gem).Select(quality => new DragonTech(quality)),
    ];

    /// <summary>The row with the dragon's looks. It hatches when its hole opens, and grows with its last technology.</summary>
    public CR8Dragon ConfigData => (MenuOepnUtils.CheckFuncOpenState("Drangon_open_chapter") ? RowOf(GrownForm, GemLevel) : null)
        ?? RowOf(CityForm, Level) ?? CH<CR8Dragon>.RawList()[^1];

    /// <summary>What fills the bar of its level, whatever it looks like.</summary>
    public int ConfigExp => (RowOf(CityForm, Level) ?? CH<CR8Dragon>.RawList()[^1]).Exp;

    /// <summary>Anybody's dragon that has left its hole. It is as old as dragons get when no row has its level.</summary>
    public static CR8Dragon GrownRow(int level) => RowOf(GrownForm, level) ?? CH<CR8Dragon>.RawList()[^1];

    int GemLevel => TechOf(DragonTech.Gem).Level;

    public DragonTech TechOf(int quality) => Techs[Math.Clamp(quality, DragonTech.Brz, DragonTech.Gem) - 1];

    /// <summary>The picture of the next looks; 0 when there are none.</summary>
    public int GetNextLevelSkin(bool City) => (City ? RowOf(CityForm, Level + 1) : RowOf(GrownForm, GemLevel + 1))?.UpPreview ?? 0;

    /// <summary>How many more soldiers of each kind the dragon leads.</summary>
    public int GetSoldierLimit() => Techs.Sum(tech => tech.Row?.SoldierLimitCount ?? 0);

    public int GetPower() => Techs.Sum(tech => tech.Row?.Power ?? 0);

    internal void UpdateNetData(DragonInfo? info)
    {
        if (info == null) return;

        int before = Level;
        Level = info.Level;
        Exp = info.Exp;
        if (before != 1 && before < Level) EventMgr.FireEvent(TEventType.DragonLevelUp, Level);
        EventMgr.FireEvent(TEventType.DragonDataRefresh);
    }

    static CR8Dragon? RowOf(int form, int level) =>
        CH<CR8Dragon>.RawList().FirstOrDefault(row => row.Stage == form && row.DragonLevel == level);
}

/// <summary>Something that the dragon learns. Each needs several levels of the plainer one before it.</summary>
public sealed class DragonTech(int quality, int level = 0)
{
    public const int Brz = 1, Slv = 2, Gld = 3, Gem = 4;

    public int Quality => quality;

    /// <summary>0 while it is locked.</summary>
    public int Level { get; set; } = level;

    public bool IsLocked => Level == 0;

    /// <summary>The row of the present level; null while it is locked.</summary>
    public CR8NewDragon? Row => GetLevelInfo(Level);

    public CR8NewDragon? NextConfig => GetLevelInfo(Level + 1);

    /// <summary>What the windows show: even a locked technology has a name and a picture.</summary>
    public CR8NewDragon MConfig => Row ?? NextConfig ?? CH<CR8NewDragon>.RawList().Last(row => row.Quality == quality);

    public List<CValTypId_isi> UpgradeCost => NextConfig?.UpgradeCost ?? [];

    /// <summary>All but the price is there.</summary>
    public bool CanUpdate => NextConfig != null && CheckUnlock() && HasCastle && HasRequiredTech;

    public bool ReadToUpdate => CanUpdate && PlayerAssetsMgr.I.HaveAssets(UpgradeCost) == "";

    public bool HasCastle => LSkill.I.GetMainCityLevel() >= (NextConfig?.CityLevelLimit ?? 0);

    public bool HasRequiredTech => UpdateRequiredTech is not { } needed || DragonData.I.TechLevel(needed.Quality) >= needed.Level;

    /// <summary>The technology that the next level waits for, at the level that it takes.</summary>
    public DragonTech? UpdateRequiredTech =>
        quality == Brz ? null : new(quality - 1, MetaConfig.UpgradeRestrictions[quality - 2] * (Level + 1));

    /// <summary>Whether the era has come.</summary>
    public bool CheckUnlock() => (TaskGameData.I.EraTaskData?.curID ?? 0) >= (NextConfig?.EraLevel ?? 0);

    public CR8NewDragon? GetLevelInfo(int level) =>
        CH<CR8NewDragon>.RawList().FirstOrDefault(row => row.Quality == quality && row.Level == level);
}
