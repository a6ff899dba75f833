namespace Logic;

/// <summary>The dragon's name, its levels and its looks, and what its technologies are good for.</summary>
public sealed class DragonDataInfo
{
    const int CityForm = 1, GrownForm = 2;

    public string Name { get; set; } = "";
    public int Level { get; private set; } = 1;
    public long Exp { get; private set; }
    public int Rank { get; set; }

    /// <summary>The technologies, from the plainest to the one that changes the dragon's looks.</summary>
    public List<DragonTech> Techs { get; } =
    [
        .. Enumerable.Range(DragonTech.Brz, DragonTech.Gem).Select(quality => new DragonTech(quality)),
    ];

    /// <summary>The row with the dragon's looks. They follow its level, and once it may leave the city its last technology.</summary>
    public CR8Dragon ConfigData
    {
        get
        {
            bool isGrown = MenuOepnUtils.CheckFuncOpenState("Drangon_open_chapter");
            if (!isGrown) return CityRow;

            return RowOf(GrownForm, GemLevel) ?? CityRow;
        }
    }

    /// <summary>What fills the bar of its level, whatever it looks like.</summary>
    public int ConfigExp => CityRow.Exp;

    /// <summary>The looks of a dragon outside the city, whoever owns it. A level without a row has those of the last one.</summary>
    public static CR8Dragon GrownRow(int level) => RowOf(GrownForm, level) ?? CH<CR8Dragon>.RawList()[^1];

    CR8Dragon CityRow => RowOf(CityForm, Level) ?? CH<CR8Dragon>.RawList()[^1];

    int GemLevel => TechOf(DragonTech.Gem).Level;

    public DragonTech TechOf(int quality) => Techs[Math.Clamp(quality, DragonTech.Brz, DragonTech.Gem) - 1];

    /// <summary>The picture of the next looks; 0 when there are none.</summary>
    public int GetNextLevelSkin(bool inCity)
    {
        var next = inCity ? RowOf(CityForm, Level + 1) : RowOf(GrownForm, GemLevel + 1);
        return next?.UpPreview ?? 0;
    }

    /// <summary>How many more soldiers of each kind the dragon leads.</summary>
    public int GetSoldierLimit() => Techs.Sum(tech => tech.Row?.SoldierLimitCount ?? 0);

    public int GetPower() => Techs.Sum(tech => tech.Row?.Power ?? 0);

    internal void UpdateNetData(DragonInfo? info)
    {
        if (info == null) return;

        // At level 1 it may only not have been known yet.
        bool hasGrown = Level != 1 && Level < info.Level;
        Level = info.Level;
        Exp = info.Exp;
        if (hasGrown) EventMgr.FireEvent(TEventType.DragonLevelUp, Level);
        EventMgr.FireEvent(TEventType.DragonDataRefresh);
    }

    static CR8Dragon? RowOf(int form, int level) =>
        CH<CR8Dragon>.RawList().FirstOrDefault(row => row.Stage == form && row.DragonLevel == level);
}
