using FormationGameData = Dizi.Game.Data.FormationGameData;

namespace Game.Data;

// Where the hero is in use, and what is possible as a result.
public sealed partial class HeroData
{
    public bool isInAltar() => HeroGameData.I.AlterData.Holds(HeroId);

    public bool isInAltarTop5() => HeroId > 0 && HeroGameData.I.GetLvTop5HeroIdList().Contains(HeroId);

    public bool isInGameChapterFormation() => FormationGameData.I.IsFormationHero(HeroId);

    public bool isInLineUp() => LineUpGameData.I.LineUpOf(HeroId) != null;

    public bool isOutCityMarch() => LineUpGameData.I.LineUpOf(HeroId) is { } lineup && LineUpGameData.IsAway(lineup);

    public bool isInDefendGateAppoint() => HeroId > 0 && CityDefenseGameData.I.DoorInfo.Any(gate => gate.heroIds.Contains(HeroId));

    /// <summary>Whether the hero is in use: in a line-up, at a gate, on the board, in the arena's defence, or by a symbiont.</summary>
    public bool IsAssigned =>
        isInLineUp() || isInDefendGateAppoint() || SymbiontMinor > 0
        || isInGameChapterFormation() || FormationGameData.I.CurrDefensePos?.Contains(HeroId) == true;

    public bool isDefendingCity() => CityDefenseGameData.I.DefenceBattleHeroIds.Contains(HeroId);

    /// <summary>
    /// Whether the player can buy the hero's next level. Symbionts and heroes in the altar don't have levels of their own to buy, and the
    /// castle limits the level.
    /// </summary>
    public bool IsCanLevelUp() =>
        !IsSymbiont && !isInAltar() && !IsLevelMax() && !NeedsHigherCastle
        && LevelUpCost.TrueForAll(PlayerAssetsMgr.I.EasyCheckCostRess);

    /// <summary>Whether the next level requires a higher castle level.</summary>
    public bool NeedsHigherCastle => LSkill.I.GetMainCityLevel() < CH<CR8HeroLv>.I(Level)?.CastleLvLimit;

    /// <summary>Whether the hero is in a line-up or, before those are unlocked, on the board.</summary>
    public bool IsFighting => AreLineUpsOpen ? isInLineUp() : isInGameChapterFormation();

    static bool AreLineUpsOpen => MenuOepnUtils.CheckFuncOpenState("Unlock_formation");

    /// <summary>
    /// Whether to show an arrow that suggests the next level. Only the most important heroes at this point in the game have one.
    /// </summary>
    public bool CheckShowGreenLvUpArrow()
    {
        bool altarCounts = AreLineUpsOpen && HeroGameData.IsAltarOpen;
        bool matters = altarCounts ? !HeroGameData.I.AlterData.secondType && isInAltarTop5() : IsFighting;
        return matters && IsCanLevelUp();
    }
}
