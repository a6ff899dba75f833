namespace Public;

/// <summary>Icons that code uses without a config row.</summary>
public sealed class CfgDisplayKey : Ins<CfgDisplayKey>
{
    public const int Coin = 15110049, RssFood = 15110045, RssIcon = 15110047, RssUranium = 15111017, RssX = 15111018;
}
