namespace Dizi.Game.Data;

/// <summary>One technology of the city. Its current row holds the price and the conditions of the next level.</summary>
public sealed class BuildingTechInfo
{
    readonly CR8Tech?[] cfgList;

    public BuildingTechInfo(CR8Tech firstRow)
    {
        Type = firstRow.Type;
        cfgList = new CR8Tech?[firstRow.MaxLv + 1];
        SetCfgInfo(firstRow);
    }

    public int Type { get; }

    /// <summary>0 until the server has sent it.</summary>
    public int CurLevel { get; set; }

    /// <summary>When the running research ends, in milliseconds of server time; 0 when there is none.</summary>
    public long EndStamp => BuildingTechData.I.EndTimeOf(Type);

    /// <summary>The castle level that opens the technology's seat.</summary>
    public int BaseLimitLevel => CH<CBuildSeat>.I(Type)?.MainTownLevel ?? 0;

    public bool IsClicked { get; set; }
    public bool IsLapping { get; set; }
    public int ID => GetCfg()?.Id ?? 0;
    public int PageID => GetCfg()?.Tab ?? 1;
    public int LineID => GetCfg()?.Position.ElementAtOrDefault(0) ?? 0;
    public int SortID => GetCfg()?.Position.ElementAtOrDefault(1) ?? 0;
    public int MaxLevel => GetCfg()?.MaxLv ?? 1;
    public string Name => LocalizationMgr.Get(GetCfg()?.Name) ?? "";
    public string Desc => LocalizationMgr.Get(GetCfg()?.Des) ?? "";

    /// <summary>The row of the next level's price and conditions; null at the last level.</summary>
    CR8Tech? NextStep => CurLevel < MaxLevel ? GetCfg() : null;

    /// <summary>Stores a row. That of level 1 is also used for level 0.</summary>
    public void SetCfgInfo(CR8Tech row)
    {
        if (row.Level < 0 || row.Level >= cfgList.Length) return;

        cfgList[row.Level] = row;
        if (row.Level == 1) cfgList[0] ??= row;
    }

    public CR8Tech? GetCfg(int level) => level >= 0 && level < cfgList.Length ? cfgList[level] : null;

    public CR8Tech? GetCfg() => GetCfg(CurLevel);

    public void UpdateInfo(Technology t)
    {
        CurLevel = t.level;
        IsClicked = t.clicked;
        IsLapping = t.lapping;
    }

    /// <summary>Duration of the next level's research, in seconds.</summary>
    public long GetAllTime() => SpeedUpHelper.CatulateStudyTime(GetCfg()?.TimeCost ?? 0);

    /// <summary>Whether the player has reached the stage required for the next level.</summary>
    public bool CheckLevelLimit() => LevelGameData.I.CurrGameLevel >= GetCfg()?.Limit;

    /// <summary>Whether there is a next level, and the technologies that it requires have been researched.</summary>
    public bool CheckPrecondition() => NextStep?.TechCondition.All(IsResearched) == true;

    /// <summary>Whether there is a next level, and the player can pay for it.</summary>
    public bool CheckRssCond() => NextStep is { } row && PlayerAssetsMgr.I.HaveAssets(Logic.SpeedUpHelper.CostOf(row)) == "";

    /// <summary>Whether a technology has reached the row's level. An id without a row counts as researched.</summary>
    static bool IsResearched(int rowId)
    {
        if (CH<CR8Tech>.I(rowId) is not { } needed) return true;

        return BuildingTechData.I.GetBuildingTechByType(needed.Type)?.CurLevel >= needed.Level;
    }
}
