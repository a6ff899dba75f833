namespace Config;

public static class CfgConfig
{
    /// <summary>Builds the table indexes during loading, so that gameplay doesn't stutter.</summary>
    public static void Init()
    {
        Cfg.C.CR8Stage.InitComposeInfo();
        Cfg.C.CR8HeroAttribute.InitHeroAttributeInfo();
        Cfg.C.CR8HeroExp.InitHeroExpInfo();
        Cfg.C.CNpcTroopPower.InitComposeInfo();
    }
}
