using Dizi.Game.Data;
using HeroGameData = Game.Data.HeroGameData;

namespace Dizi.UI;

public enum ArmyHelp { MergeAll, Draw, PlaceHero, RaiseCastle, TrainHeroes }

/// <summary>Determines what would make a defeated army stronger, for the advice on the result and on the board.</summary>
static class ArmyAdvice
{
    /// <summary>Returns the ways to get stronger, best first.</summary>
    public static IEnumerable<ArmyHelp> BestFirst()
    {
        bool mergesFirst = MergeAdvice.IsBetterThanDrawing;
        if (mergesFirst) yield return ArmyHelp.MergeAll;
        if (DrawAdvice.IsBest) yield return ArmyHelp.Draw;
        if (GameLevelMgr.I.CheckHaveHeroCanPutOnTeam() || GameLevelMgr.I.HasStrongerReserveHero)
            yield return ArmyHelp.PlaceHero;
        if (!mergesFirst && FormationGameData.I.CanStrengthenFromCamp()) yield return ArmyHelp.MergeAll;
        if (UIEra_CastleWidget.CheckCastleUpdate()) yield return ArmyHelp.RaiseCastle;
        if (HeroGameData.I.CanBoardImprove(FormationGameData.I.CurrDefaultPos)) yield return ArmyHelp.TrainHeroes;
    }
}
