using Dizi.Game.Data;
using HeroGameData = Game.Data.HeroGameData;

namespace Dizi.UI;

public enum ArmyHelp { MergeAll, Draw, PlaceHero, RaiseCastle, TrainHeroes }

/// <summary>What would make a beaten army stronger. The result and the board both ask here, so that they say the same.</summary>
static class ArmyAdvice
{
    /// <summary>The best help comes first: often to merge those who wait in the camp, since that costs nothing.</summary>
    public static IEnumerable<ArmyHelp> BestFirst()
    {
        bool mergesFirst = MergeAdvice.ComesBeforeDraws;
        if (mergesFirst) yield return ArmyHelp.MergeAll;
        if (DrawAdvice.IsBest) yield return ArmyHelp.Draw;
        if (GameLevelMgr.I.CheckHaveHeroCanPutOnTeam() || GameLevelMgr.I.IsStrongerHeroWaiting)
            yield return ArmyHelp.PlaceHero;
        if (!mergesFirst && FormationGameData.I.IsStrengthInCamp()) yield return ArmyHelp.MergeAll;
        if (UIEra_CastleWidget.CheckCastleUpdate()) yield return ArmyHelp.RaiseCastle;
        if (HeroGameData.I.CanImproveOn(FormationGameData.I.CurrDefaultPos)) yield return ArmyHelp.TrainHeroes;
    }
}
