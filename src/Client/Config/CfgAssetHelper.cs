namespace Cfg.Helper;

/// <summary>
/// Names and pictures of assets by their <see cref="AssetType"/> and id. Returns an empty text or 0 for unknown types and ids.
/// </summary>
public static class CfgAssetHelper
{
    /// <summary>The asset's name; for soldiers, the text key of the name.</summary>
    public static string GetAssetName(string type, int id) => Describe(type, id).Name;

    public static int GetAssetDisplayKey(string type, int id) => Describe(type, id).DisplayKey;

    public static int GetAssetIcon(string type, int id) => Describe(type, id).Icon;

    /// <summary>The icon folder of items and currencies. Other types have none and leave <paramref name="assetType"/> alone.</summary>
    public static string GetAssetType(string type, int id, ref ProxyAssetType assetType)
    {
        if (type is not (AssetType.Item or AssetType.Vm)) return "";

        assetType = ProxyAssetType.Q5_Icon;
        return type == AssetType.Item ? "Battle" : "Common";
    }

    static (string Name, int DisplayKey, int Icon) Describe(string type, int id) => type switch
    {
        AssetType.Item when CH<CItem>.I(id) is { } row => (row.Name, row.DisplayKey, row.Icon),
        AssetType.Vm when CH<CVm>.I(id) is { } row => (row.Name, row.DisplayKey, row.Icon),
        AssetType.Rss when CH<CRss>.I(id) is { } row => (row.Name, row.DisplayKey, row.DisplayKey),
        AssetType.Xp when CH<CXp>.I(id) is { } row => (row.Name, row.DisplayKey, row.DisplayKey),
        AssetType.Soldier when CH<CSoldier>.I(id) is { } row => (row.Name, row.DisplayKey, row.DisplayKey),
        AssetType.Recover when CH<CRecover>.I(id) is { } row => (row.Name, row.DisplayKey, row.DisplayKey),
        AssetType.Building when CfgBuildingHelper.GetBuildingConfig(id, 1) is { } row => (row.Name, row.DisplayKey, row.DisplayKey),
        _ => ("", 0, 0),
    };
}
