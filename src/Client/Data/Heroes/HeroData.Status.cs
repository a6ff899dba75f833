using UI.Utils;

namespace Game.Data;

// Where the hero is engaged, and what that allows.
public sealed partial class HeroData
{
    public bool isInAltar() => GameData.I.HeroData.AlterData.Holds(HeroId);

    public bool isInAltarTop5() => HeroId > 0 && GameData.I.HeroData.GetLvTop5HeroIdList().Contains(HeroId);

    public bool isInGameChapterFormation() => Dizi.Game.Data.GameData.FormationData.IsFormationHero(HeroId);

    public bool isInLineUp() => GameData.I.LineUpData.LineUpOf(HeroId) != null;

    public bool isOutCityMarch() => GameData.I.LineUpData.LineUpOf(HeroId) is { } lineup && LineUpGameData.IsAway(lineup);

    public bool isInDefendGateAppoint() => HeroId > 0 && GameData.I.CityDefenseData.DoorInfo.Any(gate => gate.heroIds.Contains(HeroId));

    public bool isDefendingCity() => GameData.I.CityDefenseData.DefenceBattleHeroIds.Contains(HeroId);

    /// <summary>The hero buys its own levels, has one left to buy, and the player can pay it.</summary>
    public bool IsCanLevelUp() => !IsSymbiont && !isInAltar() && !IsLevelMax() && LevelUpCost.TrueForAll(PlayerAssetsMgr.I.EasyCheckCostRess);

    /// <summary>The arrow points at the heroes that matter most at this point of the game.</summary>
    public bool CheckShowGreenLvUpArrow()
    {
        bool matters = !MenuOepnUtils.CheckFuncOpenState("Unlock_formation") ? isInGameChapterFormation()
            : !MenuOepnUtils.CheckFuncOpenState(HeroGameData.AltarKey) ? isInLineUp()
            : !GameData.I.HeroData.AlterData.secondType && isInAltarTop5();
        return matters && IsCanLevelUp();
    }
}
