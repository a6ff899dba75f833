using Dizi.Game.Data;
using Dizi.Game.FakeHand;
using CurrencyGameData = Dizi.Game.Data.CurrencyGameData;
using HeroGameData = Dizi.Game.Data.HeroGameData;

namespace Dizi;

/// <summary>Whether more soldiers are what helps an army most now.</summary>
public static class DrawAdvice
{
    /// <summary>The <see cref="CArmyDrawMode"/> that costs least.</summary>
    const int OrdinaryDraw = 1;

    const int ManyDraws = 10;

    /// <summary>Gold for this many ordinary draws leaves some over after any draw, since the best costs as much as four.</summary>
    const int SpareDraws = 5;

    const string SpareGoldKey = "DiziSpareGold";

    /// <summary>There is gold for several more soldiers, and room for them.</summary>
    public static bool HasGoldToSpare => CanDraw(SpareDraws);

    /// <summary>The player went into the last fight with gold for several more soldiers, and still has it.</summary>
    public static bool IsGoldLeftLying => GamePlayerPrefs.GetBoolByRole(SpareGoldKey) && HasGoldToSpare;

    /// <summary>A hero who waits costs nothing, and comes before gold that has only just been won.</summary>
    public static bool IsBest => IsGoldLeftLying || (CanDraw(ManyDraws) && !GameLevelMgr.I.CheckHaveHeroCanPutOnTeam());

    /// <summary>The player could draw as many again as stand on the board. No better places make up for half an army.</summary>
    public static bool ComesBeforePlaces => IsBest && CanDraw(FormationGameData.I.SoldierCount);

    /// <summary>The player can't pay for the next soldier, but could with the gold that waits by the road.</summary>
    public static bool DoSuppliesHelp => !CanDraw(1) && CanDraw(1, FakeWarManage.I.fakeWarReward?.Gold ?? 0);

    /// <summary>There is gold for that many, and they are what the army lacks.</summary>
    /// <param name="more">Gold that the player could claim.</param>
    public static bool CanDraw(int times, long more = 0)
    {
        bool hasGold = CurrencyGameData.I.ResGold + more >= times * HeroGameData.I.GetCurrDrawCost(OrdinaryDraw);
        return hasGold && FormationGameData.I.HasRoom && !MergeAdvice.ComesBeforeDraws;
    }

    /// <summary>Called when a fight begins.</summary>
    public static void NoteGold() => GamePlayerPrefs.SetByRole(SpareGoldKey, HasGoldToSpare);
}
