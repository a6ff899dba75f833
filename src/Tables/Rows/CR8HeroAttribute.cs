using Game.Config;

namespace Cfg.G;

public partial class CR8HeroAttribute
{
    /// <summary>
    /// Generates an empty row for a missing id. For missing levels, see <see cref="Cfg.C.CR8HeroAttribute.GetHeroAttributeList"/>.
    /// </summary>
    public override bool IsGenerateConfig => true;

    /// <summary>The arguments are the model row, the level and the hero's quality.</summary>
    public override void GenerateConfig(object[] arr) => UpdateHeroAttributeInfo((CR8HeroAttribute)arr[0], (int)arr[1], (int)arr[2]);

    /// <summary>Calculates the row for a level beyond the file. Only the power increases.</summary>
    public void UpdateHeroAttributeInfo(CR8HeroAttribute model, int level, int quality)
    {
        Id = model.Id + level;
        HeroAttribute = model.HeroAttribute;
        HeroLevel = level;
        HeroHP = model.HeroHP;
        HeroAtk = model.HeroAtk;
        Power = UpdateHeroPower(model, level, quality);
    }

    public int UpdateHeroPower(CR8HeroAttribute model, int level, int quality) =>
        model.Power + MetaConfig.HeroPowerParm.ElementAtOrDefault(quality - 1) * (level - model.HeroLevel);
}
