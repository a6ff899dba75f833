/*
 * Runs the init methods of four tables through Cfg.C, which must be set before Init is called.
 */
namespace Config;

public static class CfgConfig
{
    /// <summary>Builds some table indexes in advance.</summary>
    public static void Init()
    {
        Cfg.C.CR8Stage.InitComposeInfo();
        Cfg.C.CR8HeroAttribute.InitHeroAttributeInfo();
        Cfg.C.CR8HeroExp.InitHeroExpInfo();
        Cfg.C.CNpcTroopPower.InitComposeInfo();
    }
}
