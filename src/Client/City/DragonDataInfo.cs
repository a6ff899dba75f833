namespace Logic;

/// <summary>The dragon's name, levels and appearance, and the benefits of its technologies.</summary>
public sealed class DragonDataInfo
{
    const int CityForm = 1, GrownForm = 2;

    public string Name { get; set; } = "";
    public int Level { get; private set; } = 1;
    public long Exp { get; private set; }
    public int Rank { get; set; }

    /// <summary>The technologies by quality. The highest one changes the dragon's appearance.</summary>
    public List<DragonTech> Techs { get; } =
    [
        .. Enumerable.Range(DragonTech.Brz, DragonTech.Gem).Select(quality => new DragonTech(quality)),
    ];

    /// <summary>
    /// Row with the dragon's appearance. Once the dragon is unlocked, it depends on its highest technology. Before that, it depends on its
    /// level, but the table only has the egg at level 1.
    /// </summary>
    public CR8Dragon ConfigData
    {
        get
        {
            bool isGrown = MenuOepnUtils.CheckFuncOpenState("Drangon_open_chapter");
            if (!isGrown) return CityRow;

            return RowOf(GrownForm, GemLevel) ?? CityRow;
        }
    }

    /// <summary>Experience needed for the next level, regardless of the dragon's appearance.</summary>
    public int ConfigExp => CityRow.Exp;

    /// <summary>Appearance of any player's dragon outside the city. Levels without a row use the last one.</summary>
    public static CR8Dragon GrownRow(int level) => RowOf(GrownForm, level) ?? CH<CR8Dragon>.RawList()[^1];

    CR8Dragon CityRow => RowOf(CityForm, Level) ?? CH<CR8Dragon>.RawList()[^1];

    int GemLevel => TechOf(DragonTech.Gem).Level;

    public DragonTech TechOf(int quality) => Techs[Math.Clamp(quality, DragonTech.Brz, DragonTech.Gem) - 1];

    /// <summary>Picture of the next appearance; 0 if there is none.</summary>
    public int GetNextLevelSkin(bool inCity)
    {
        var next = inCity ? RowOf(CityForm, Level + 1) : RowOf(GrownForm, GemLevel + 1);
        return next?.UpPreview ?? 0;
    }

    /// <summary>A quarter of the number of soldiers by which the dragon raises the limit of a line-up.</summary>
    public int GetSoldierLimit() => Techs.Sum(tech => tech.Row?.SoldierLimitCount ?? 0);

    public int GetPower() => Techs.Sum(tech => tech.Row?.Power ?? 0);

    internal void UpdateNetData(DragonInfo? info)
    {
        if (info == null) return;

        // A previous level of 1 may only mean that the actual level wasn't known yet.
        bool hasGrown = Level != 1 && Level < info.Level;
        Level = info.Level;
        Exp = info.Exp;
        if (hasGrown) EventMgr.FireEvent(TEventType.DragonLevelUp, Level);
        EventMgr.FireEvent(TEventType.DragonDataRefresh);
    }

    static CR8Dragon? RowOf(int form, int level) =>
        CH<CR8Dragon>.RawList().FirstOrDefault(row => row.Stage == form && row.DragonLevel == level);
}
