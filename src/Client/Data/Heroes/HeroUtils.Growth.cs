namespace Game.Utils;

// Experience and power, as calculated by the client for previews.
public static partial class HeroUtils
{
    /// <summary>
    /// Experience that a hero gives when fed to one with the row <paramref name="modelId"/>. The base amount is doubled for the same row.
    /// </summary>
    public static long GetHeroExp(HeroData? heroData, int modelId)
    {
        if (heroData?.HeroCfg is not { } row) return 0;

        int[] byQuality = row.Type switch { 1 => MetaConfig.QualityExp, 2 => MetaConfig.DogQualityExp, _ => [] };
        long basis = byQuality.ElementAtOrDefault(row.HeroType - 1);
        if (modelId == heroData.ModelId) basis *= 2;

        long earned = GetExpByLevel(heroData) + heroData.Exp;
        return basis + (long)(MetaConfig.SwallowingLoss * earned + .5f);
    }

    /// <summary>Total experience needed for the levels below the current one.</summary>
    public static long GetExpByLevel(HeroData? heroData) => heroData == null ? 0 : ExpBetween(heroData, 1, heroData.Level);

    /// <summary>The level that the hero would reach with this much experience, counted from the start of the current level.</summary>
    public static int GetHeroLevel(HeroData? heroData, long exp)
    {
        if (heroData == null) return 0;

        int level = heroData.Level;
        while (true)
        {
            long needed = ExpOf(heroData, level);
            if (needed <= 0 || exp < needed) return level;

            exp -= needed;
            level++;
        }
    }

    /// <summary>Experience needed to reach the highest level that the hero's stars allow.</summary>
    public static long GetExpMaxLevel(HeroData? heroData)
    {
        if (heroData == null || heroData.IsLevelMax()) return 0;

        return ExpBetween(heroData, heroData.Level, heroData.MaxLevel) - heroData.Exp;
    }

    /// <summary>Calculates a hero's power at another level, by source, in the form in which the server reports it.</summary>
    /// <param name="star">Like the step, ignored unless the hero gains stars in steps.</param>
    /// <param name="starStep">The step reached within the next star.</param>
    public static void GetHeroPowerFrom(HeroData hero, int level, int star, int starStep, out ShowPower showPower)
    {
        showPower = new ShowPower();
        if (hero.HeroCfg is not { } row) return;

        var power = hero.PowerAt(level);
        showPower.soldierBase = power.Soldiers;
        showPower.soldierEvo = power.Evolution;
        showPower.heroBase = power.Level;

        showPower.heroStar = TableSet.HasStarSteps(row) ? TableSet.StarPower(row, power.Level, star, starStep) : power.Stars;
        showPower.lineUpSkill = power.Skills;
        showPower.skin = power.Looks;
        showPower.total = power.Total - power.Stars + showPower.heroStar;
    }

    static long ExpOf(HeroData hero, int level) => Cfg.C.CR8HeroExp.GetHeroExp(hero.HeroCfg?.HeroExpId ?? 0, level)?.Exp ?? 0;

    static long ExpBetween(HeroData hero, int fromLevel, int toLevel) =>
        Enumerable.Range(fromLevel, Math.Max(0, toLevel - fromLevel)).Sum(level => ExpOf(hero, level));
}
