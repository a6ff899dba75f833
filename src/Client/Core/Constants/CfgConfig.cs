namespace Config;

public static class CfgConfig
{
    /// <summary>Builds the tables' indexes behind the loading screen, so that no frame of play has to.</summary>
    public static void Init()
    {
        Cfg.C.CR8Stage.InitComposeInfo();
        Cfg.C.CR8HeroAttribute.InitHeroAttributeInfo();
        Cfg.C.CR8HeroExp.InitHeroExpInfo();
        Cfg.C.CNpcTroopPower.InitComposeInfo();
    }
}
