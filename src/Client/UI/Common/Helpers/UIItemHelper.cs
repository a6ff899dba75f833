namespace UI;

/// <summary>What happens when an item is used, depending on its class.</summary>
public static class UIItemHelper
{
    static readonly Dictionary<string, Action<UseItem>> itemUseAction = new()
    {
        ["item_asset"] = UseRssItem,
        ["item_rss"] = UseRssItem,
        ["asset_energy"] = UseRssItem,
        ["asset_stamina"] = UseRssItem,
        ["item_buff"] = UseBuffItem,
        ["city_skin"] = UseCitySkinItem,
        ["item_random_transmission"] = UesItemRandomTransmission,
    };

    /// <summary>Items of other classes can't be used from the bag.</summary>
    public static void UseItem(ItemData data)
    {
        if (data.Cfg != null && itemUseAction.TryGetValue(data.Cfg.Class, out var use))
            use(new() { CfgID = data.ConfigID, count = int.CreateSaturating(data.Count) });
    }

    public static void UseRssItem(UseItem? data)
    {
        if (data != null) PlayerAssetsMgr.I.UseItem(data);
    }

    public static void UseBuffItem(UseItem? data) => UseRssItem(data);

    public static void UseCitySkinItem(UseItem? data) => UseRssItem(data);

    /// <summary>Moves the city to a random place, unless a line-up is on the map.</summary>
    public static void UesItemRandomTransmission(UseItem? data)
    {
        if (LMapEntityPlayerTroop.I is { PlayerSelfTroopCount: > 0 })
        {
            FloatTips.FloatKey("LC_MAP_troop_out_cant_teleport");
            return;
        }

        WndMgr.Pop();
        UseRssItem(data);
    }
}
