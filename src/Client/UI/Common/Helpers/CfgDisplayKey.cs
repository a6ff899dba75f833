namespace Public;

/// <summary>Display keys of the icons for gold, food, wood, crystal and diamonds.</summary>
public sealed class CfgDisplayKey : Ins<CfgDisplayKey>
{
    public const int Coin = 15110049, RssFood = 15110045, RssIcon = 15110047, RssUranium = 15111017, RssX = 15111018;
}
