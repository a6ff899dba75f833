namespace Logic;

/// <summary>The rows of the advert shop that stand in other windows.</summary>
public static class ShopLogicConfig
{
    public const int Power_AdID = 7001, Physical_AdID = 6001, Treasure_AdID = 8001, Offline_AdID = 5001, Merge_AdID = 1;
}
