using FormationGameData = Dizi.Game.Data.FormationGameData;

namespace Game.Data;

// Where the hero is engaged, and what that allows.
public sealed partial class HeroData
{
    public bool isInAltar() => HeroGameData.I.AlterData.Holds(HeroId);

    public bool isInAltarTop5() => HeroId > 0 && HeroGameData.I.GetLvTop5HeroIdList().Contains(HeroId);

    public bool isInGameChapterFormation() => FormationGameData.I.IsFormationHero(HeroId);

    public bool isInLineUp() => LineUpGameData.I.LineUpOf(HeroId) != null;

    public bool isOutCityMarch() => LineUpGameData.I.LineUpOf(HeroId) is { } lineup && LineUpGameData.IsAway(lineup);

    public bool isInDefendGateAppoint() => HeroId > 0 && CityDefenseGameData.I.DoorInfo.Any(gate => gate.heroIds.Contains(HeroId));

    /// <summary>Whether somebody would miss the hero: a line-up, a gate, the board, the arena's defence or a symbiont.</summary>
    public bool Serves =>
        isInLineUp() || isInDefendGateAppoint() || SymbiontMinor > 0
        || isInGameChapterFormation() || FormationGameData.I.CurrDefensePos?.Contains(HeroId) == true;

    public bool isDefendingCity() => CityDefenseGameData.I.DefenceBattleHeroIds.Contains(HeroId);

    /// <summary>Whether the hero buys its own levels, has one left to buy that the castle allows, and the player can pay it.</summary>
    public bool IsCanLevelUp() =>
        !IsSymbiont && !isInAltar() && !IsLevelMax() && !WaitsForCastle
        && LevelUpCost.TrueForAll(PlayerAssetsMgr.I.EasyCheckCostRess);

    /// <summary>Whether the next level takes a higher castle.</summary>
    public bool WaitsForCastle => LSkill.I.GetMainCityLevel() < CH<CR8HeroLv>.I(Level)?.CastleLvLimit;

    /// <summary>Whether the hero fights for the player: on the map or, before that opens, in the stages.</summary>
    public bool IsFighting => AreLineUpsOpen ? isInLineUp() : isInGameChapterFormation();

    static bool AreLineUpsOpen => MenuOepnUtils.CheckFuncOpenState("Unlock_formation");

    /// <summary>The arrow points at the heroes that matter most at this point of the game.</summary>
    public bool CheckShowGreenLvUpArrow()
    {
        bool altarCounts = AreLineUpsOpen && HeroGameData.IsAltarOpen;
        bool matters = altarCounts ? !HeroGameData.I.AlterData.secondType && isInAltarTop5() : IsFighting;
        return matters && IsCanLevelUp();
    }
}
