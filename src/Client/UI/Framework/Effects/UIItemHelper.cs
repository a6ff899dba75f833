namespace UI;

/// <summary>What "use" does for an item, by its class.</summary>
public static class UIItemHelper
{
    /// <summary>Items of other classes can't be used from the bag.</summary>
    public static void UseItem(ItemData data)
    {
        var use = new UseItem { CfgID = data.ConfigID, count = int.CreateSaturating(data.Count) };
        switch (data.Class)
        {
            case "item_asset" or "item_rss" or "asset_energy" or "asset_stamina": UseRssItem(use); break;
            case "item_buff": UseBuffItem(use); break;
            case "city_skin": UseCitySkinItem(use); break;
            case "item_random_transmission": UesItemRandomTransmission(use); break;
        }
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
        if (LMapEntityPlayerTroop.I.PlayerSelfTroopCount != 0)
        {
            UIHelper.PopTips(LocalizationMgr.Get("LC_MAP_troop_out_cant_teleport"));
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

    readonly ItemData mData = new();

    public void setData(CR8Hero? data, int count)
    {
        if (data == null) return;

        Name.Alive?.Value = LocalizationMgr.Get(data.Name);
        Count.Alive?.Value = count == 0 ? "" : $"{count}";
        UIHelper.SetImage(Icon, data.Icon, "Hero");
    }

    public void setData(TypIDVal data) => new BagItemNewWidget(SceneObject).SetData(data);

    /// <summary>Only says what the tip is about.</summary>
    public void setData(int id, int count) => mData.ConfigID = id;

    protected override void OnCreate() => SceneObject.AddListener(EventTriggerType.Click, OnTipClicked);

    void OnTipClicked(SceneObject go, PointerData data)
    {
        if (mData.Cfg != null) UIBubbleTipsMgr.I.ShowTip(mData.Name, mData.Desc, mData.GetQuality(), Transform);
    }
}
