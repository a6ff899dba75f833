namespace UI;

/// <summary>Rules for the red dots on the city's buildings, which show that something is waiting there.</summary>
static class CityRedDots
{
    /// <summary>Minimum number of recruitment tickets or affordable upgrades for a red dot.</summary>
    const int Heap = 10;

    const int SoldierKindCount = 4;

    static readonly int[] recruitTickets = [CfgConst.NormalTicketId, CfgConst.AdvancedTicketId];

    public static bool AtGate() =>
        CityDefenseGameData.I.CheckDefendGateAppointRedPoint() || CityDefenseGameData.I.CheckDefendGateFettersRedPoint();

    public static bool InArena()
    {
        if (!IsOpen("Unlock_Arena")) return false;

        var arena = ArenaGameData.I;
        return arena.CheckHaveScoreRewardCanGet() || arena.CheckHaveNewRecord()
            || arena.CheckHaveHeroCanPutOnTeam() || arena.CheckHaveSoldierCanPutOnTeam();
    }

    public static bool InDragonHole() =>
        IsOpen("Drangon_open_chapter") && DragonData.I.mDragonInfo.Techs.Exists(tech => tech.CheckUnlock() && tech.ReadToUpdate);

    public static bool InTavern()
    {
        if (!IsOpen("City_Tavern")) return false;
        if (LPlayer.I.IsAdvancedDrawFree || UIHero_Lucky_Chest.IsFull) return true;

        return recruitTickets.Any(id => PlayerAssetsMgr.I.GetItemCountByID(id) >= Heap);
    }

    public static bool InSmithy() => IsOpen("City_Smithy") && Recipe.All.Any(recipe => recipe.ShouldShowDot);

    public static bool InBarracks() => IsOpen("City_Barrack")
        ? LEvolution.I.IsIdle || CountEvolutions() > 0
        : IsOpen("City_Castle") && LEvolution.I.IsIdle;

    /// <summary>Number of soldier kinds that can evolve, or be upgraded at least <see cref="Heap"/> times.</summary>
    public static int CountEvolutions() => Enumerable.Range(1, SoldierKindCount).Select(LEvolution.I.GetEvolutionData).Count(CanUpgrade);

    public static bool CanUpgrade(EvolutionData? line)
    {
        if (line == null || !IsOpen("City_Barrack")) return false;
        if (line.ReadyToEvolute) return line.IsEraReached && line.CostEnoughToEvoLvUp == "";

        return line.CostEnoughToUpgrade == "" && line.CanToUp && line.CanUpgradetTimes >= Heap;
    }

    static bool IsOpen(string key) => MenuOepnUtils.CheckFuncOpenState(key);
}
