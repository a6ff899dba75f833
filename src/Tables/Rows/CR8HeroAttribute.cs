using Game.Config;

namespace Cfg.G;

public partial class CR8HeroAttribute
{
    /// <summary>
    /// A missing id gives a blank row; missing levels are made by <see cref="Cfg.C.CR8HeroAttribute.GetHeroAttributeList"/>.
    /// </summary>
    public override bool IsGenerateConfig => true;

    /// <summary>Takes the model row, the level and the hero's quality.</summary>
    public override void GenerateConfig(object[] arr) => UpdateHeroAttributeInfo((CR8HeroAttribute)arr[0], (int)arr[1], (int)arr[2]);

    /// <summary>Works out the row of a level beyond the file, where only the power grows.</summary>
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
