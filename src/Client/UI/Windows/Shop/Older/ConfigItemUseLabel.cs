namespace Config;

/// <summary>Labels by which <see cref="UI.UIUseItemCommon"/> finds the items to list.</summary>
public static class ConfigItemUseLabel
{
    public const string AssetAction = "asset_action";
    public const string AssetEnergy = "asset_energy";
    public const string AssetStamina = "asset_stamina";
    public const string BagAsset = "bag_asset";
    public const string BagBuff = "bag_buff";
    public const string BagOther = "bag_other";
    public const string BagSpeedUp = "bag_speed_up";
    public const string BuffCity = "buff_city";
    public const string RssFood = "rss_food";
    public const string RssIron = "rss_iron";
    public const string RssUranium = "rss_uranium";
    public const string RssX = "rss_x";
}
