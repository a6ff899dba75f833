namespace Logic;

/// <summary>Ids in <see cref="CADShop"/>, which is currently empty.</summary>
public static class ShopLogicConfig
{
    public const int Merge_AdID = 1;
    public const int Offline_AdID = 5001;
    public const int Physical_AdID = 6001;
    public const int Power_AdID = 7001;
    public const int Treasure_AdID = 8001;
}
