using Game.Data;
using Game.Sprite.Fight;

namespace Game.Utils;

// Experience and power, as the client works them out for previews.
public static partial class HeroUtils
{
    const int TopTableLevel = HeroData.TopAttributeLevel;
    const int SkinPowerProperty = 11000;

    /// <summary>What a hero gives when fed to one of the row <paramref name="modelId"/>: twice the base for its own kind.</summary>
    public static long GetHeroExp(HeroData? heroData, int modelId)
    {
        if (heroData?.HeroCfg is not { } row) return 0;

        int[] byQuality = row.Type switch { 1 => MetaConfig.QualityExp, 2 => MetaConfig.DogQualityExp, _ => [] };
        long basis = byQuality.ElementAtOrDefault(row.HeroType - 1) * (modelId == heroData.ModelId ? 2 : 1);
        return basis + (long)(MetaConfig.SwallowingLoss * (GetExpByLevel(heroData) + heroData.Exp) + .5f);
    }

    /// <summary>The experience that the levels below the current one took.</summary>
    public static long GetExpByLevel(HeroData? heroData) => heroData == null ? 0 : ExpBetween(heroData, 1, heroData.Level);

    /// <summary>The level to which so much experience would bring the hero.</summary>
    public static int GetHeroLevel(HeroData? heroData, long exp)
    {
        if (heroData == null) return 0;

        int level = heroData.Level;
        while (ExpOf(heroData, level) is > 0 and var needed && exp >= needed)
        {
            exp -= needed;
            level++;
        }
        return level;
    }

    /// <summary>The experience still missing to the highest level that is open.</summary>
    public static long GetExpMaxLevel(HeroData? heroData)
    {
        int top = GameData.I.UnlockData.MaxHeroLevel;
        return heroData == null || heroData.Level >= top ? 0 : ExpBetween(heroData, heroData.Level, top) - heroData.Exp;
    }

    /// <summary>Estimates a hero's power by source, in the form in which the server reports it.</summary>
    /// <param name="starStep">The step reached within the next star.</param>
    public static void GetHeroPowerFrom(int HeroModel, int level, int star, int starStep, bool useServer, out ShowPower showPower)
    {
        var power = showPower = new ShowPower();
        if (CH<CR8Hero>.I(HeroModel) is not { } row) return;

        power.soldierBase = SoldierPower(row.SoldiersType);
        power.soldierEvo = (long)((LEvolution.I.GetEvolutionData(row.SoldiersType)?.CurPower ?? 0) * power.soldierBase);
        long soldiers = power.soldierBase + power.soldierEvo;
        var attributes = Cfg.C.CR8HeroAttribute.GetHeroAttributeList(row.HeroAttributeId, Math.Min(level, TopTableLevel), row.HeroType);
        power.heroBase = (attributes?.Power ?? 0)
            + (long)Math.Max(0, level - TopTableLevel) * MetaConfig.HeroPowerParm.ElementAtOrDefault(row.HeroType - 1);
        power.heroStar = (long)(power.heroBase * .01f * StarPercent(row, star, starStep));
        power.lineUpSkill = (long)(SkillFactor(row, star) * soldiers);
        power.skin = (long)(PlayerPropGameData.Bonus(SkinPowerProperty) * soldiers);
        power.total = soldiers + power.heroBase + power.heroStar + power.lineUpSkill + power.skin;
    }

    static long ExpOf(HeroData hero, int level) => Cfg.C.CR8HeroExp.GetHeroExp(hero.HeroCfg?.HeroExpId ?? 0, level)?.Exp ?? 0;

    static long ExpBetween(HeroData hero, int fromLevel, int toLevel) =>
        Enumerable.Range(fromLevel, Math.Max(0, toLevel - fromLevel)).Sum(level => ExpOf(hero, level));

    static long SoldierPower(int soldierType)
    {
        CR8Soldier? At(int level) => CH<CR8Soldier>.I(CR8Soldier.IdOf(soldierType, level));

        if (At(FightManager.I.TrainLevel) is not { } soldier || At(TopTableLevel) is not { } top) return 0;

        int beyond = soldier.SoldierLevel - TopTableLevel;
        return (long)(MetaConfig.HeroInitialSoldierNum * (beyond > 0 ? top.Power + MetaConfig.SoldierPowerParm[0] * beyond : soldier.Power));
    }

    /// <summary>Each step brings an equal share of the next star.</summary>
    static float StarPercent(CR8Hero row, int star, int step)
    {
        int reached = row.StarPower.ElementAtOrDefault(star - 1);
        if (row.StarStageCost.ElementAtOrDefault(star) is not { } steps) return reached;

        return reached + (float)(step * (row.StarPower.ElementAtOrDefault(star) - reached)) / (steps.Count(',') + 1);
    }

    static float SkillFactor(CR8Hero row, int star) => row.SkillUnlock.Take(star + 1).Where(id => id != row.ActiveSkill)
        .Select(CH<CR8HeroPassiveSkill>.I)
        .Sum(skill => skill != null && PowerConst.SKILL_BUFF_POWER.Contains(skill.BuffPropertyId) ? skill.Value : 0);
}
