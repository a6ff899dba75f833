namespace UI;

/// <summary>Uses items according to their class. The game's windows don't call this; they use <see cref="PlayerAssetsMgr"/>.</summary>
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

    /// <summary>Does nothing for items of other classes.</summary>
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

    /// <summary>Goes back from the top window and uses the item. If a line-up is on the map, only shows a toast.</summary>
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
