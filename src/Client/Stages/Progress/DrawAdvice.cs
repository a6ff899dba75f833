using Dizi.Game.Data;
using Dizi.Game.FakeHand;
using CurrencyGameData = Dizi.Game.Data.CurrencyGameData;
using HeroGameData = Dizi.Game.Data.HeroGameData;

namespace Dizi;

/// <summary>Determines whether drawing more soldiers is the best way to improve the army.</summary>
public static class DrawAdvice
{
    /// <summary>Id of the cheapest <see cref="CArmyDrawMode"/>.</summary>
    const int CheapestModeId = 1;

    const int ManyDraws = 10;

    /// <summary>
    /// If the player can afford this many ordinary draws, there is gold left after any draw: the most expensive one costs as much as four.
    /// </summary>
    const int SpareDraws = 5;

    const string SpareGoldKey = "DiziSpareGold";

    /// <summary>Whether the player can and should draw several more soldiers.</summary>
    public static bool HasGoldToSpare => CanDraw(SpareDraws);

    /// <summary>Whether the player had enough gold for several more soldiers when they last started a fight, and still has.</summary>
    public static bool IsGoldUnused => GamePlayerPrefs.GetBoolByRole(SpareGoldKey) && HasGoldToSpare;

    /// <summary>Placing a hero costs nothing, so it takes precedence over spending gold that has only just been earned.</summary>
    public static bool IsBest => IsGoldUnused || (CanDraw(ManyDraws) && !GameLevelMgr.I.CheckHaveHeroCanPutOnTeam());

    /// <summary>Whether the player could double the number of soldiers. Better positions can't make up for half an army.</summary>
    public static bool IsBetterThanPlacing => IsBest && CanDraw(FormationGameData.I.SoldierCount);

    /// <summary>Whether the player can't afford another soldier, but could after claiming the idle reward.</summary>
    public static bool CanSuppliesHelp => !CanDraw(1) && CanDraw(1, FakeWarManage.I.fakeWarReward?.Gold ?? 0);

    /// <summary>Whether the player can afford that many draws, has room for a soldier, and needs soldiers more than merges.</summary>
    /// <param name="more">Additional gold that the player could claim.</param>
    public static bool CanDraw(int times, long more = 0)
    {
        bool hasGold = CurrencyGameData.I.ResGold + more >= times * HeroGameData.I.GetCurrDrawCost(CheapestModeId);
        return hasGold && FormationGameData.I.HasRoom && !MergeAdvice.IsBetterThanDrawing;
    }

    /// <summary>Called when the player starts a fight.</summary>
    public static void RecordGold() => GamePlayerPrefs.SetByRole(SpareGoldKey, HasGoldToSpare);
}
