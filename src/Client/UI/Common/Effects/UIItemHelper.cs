namespace UI;

/// <summary>What "use" does for an item, by its class.</summary>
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

    /// <summary>The city can't move while a line-up is out.</summary>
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

/// <summary>A slot for a hero or an item. Given an item's id, it explains that item on a click.</summary>
public sealed class UIItem : Component
{
    public int Id;
    public Text? Name, Count;
    public Image? Icon, Quality;

    readonly ItemData data = new();

    public void setData(CR8Hero? data, int count)
    {
        if (data == null) return;

        Name.Alive?.Value = LocalizationMgr.Get(data.Name);
        Count.Alive?.Value = count == 0 ? "" : $"{count}";
        UIHelper.SetImage(Icon, data.Icon, "Hero");
    }

    public void setData(TypIDVal data) => new BagItemNewWidget(SceneObject).SetData(data);

    /// <summary>Only says what the tip is about.</summary>
    public void setData(int id, int count) => data.ConfigID = id;

    protected override void OnCreate() => SceneObject.AddListener(EventTriggerType.Click, OnTipClicked);

    void OnTipClicked(SceneObject go, PointerData data)
    {
        if (this.data.Cfg != null)
            UIBubbleTipsMgr.I.ShowTip(this.data.Name, this.data.Desc, this.data.GetQuality(), Transform);
    }
}
