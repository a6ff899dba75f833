using Game.Level;

namespace UI;

public sealed partial class UIMainPopup
{
    [PopupField("content")] public HudResources Resources;

    /// <summary>Meant for the place where the loot from a battle on the map starts to fly. Not used.</summary>
    public RectTransform? MapFlyStartAnchor { get; set; }

    /// <inheritdoc cref="HudResources.ShowRssNumAdd"/>
    public void ShowRssNumAdd(GameCurrencyEnum type) => Resources.ShowRssNumAdd(type);

    public void ShowRssHitEffect(GameCurrencyEnum type) => Resources.CounterOf(type).Sparkle();

    /// <summary>Makes the icon of gold or diamonds pulsate while some are flying to it.</summary>
    public void SetVMIconAnimationStatus(GameCurrencyEnum type, bool status) => Resources.CounterOf(type).SetPulsing(status);

    /// <summary>Shows the counters and the gift buttons of this tab.</summary>
    public void RefreshSomeNodeVis()
    {
        Resources.OnTabSelected();
        Gifts.SetIceBtnShow();
    }
}

/// <summary>The counters at the top: gold and diamonds or, on the map, the four resources.</summary>
public sealed class HudResources(SceneObject root) : HudPart(root)
{
    /// <summary>In the order of the pages of the resource window.</summary>
    static readonly (string Node, int Asset, string UnlockKey)[] mapResources =
    [
        ("coin", ConfigID.VM_Gold, "Unlock_Era1"),
        ("corn", ConfigID.VM_Corn, "Unlock_Era2"),
        ("wood", ConfigID.VM_Wood, "Unlock_Era3"),
        ("diamond", ConfigID.VM_Crystal, "Unlock_Era4"),
    ];

    [PopupField("TopResource")] SceneObject topCounters;
    [PopupField("Right_Top_other")] SceneObject mapCounters;

    TopCounter gold = null!, diamonds = null!;

    /// <summary>The player's gold. In the field, it includes changes that the server hasn't been notified of yet.</summary>
    static long Gold => FieldVisit.I.IsOn ? CurrencyGameData.I.TotalGold : PlayerAssetsMgr.I.GetVMCount(ConfigID.VM_Gold);

    [PopupEvent(TEventType.RefreshAssetAck)]
    public void RefreshRssInfo()
    {
        ShowGold();
        diamonds.Show(PlayerAssetsMgr.I.GetVMCount(ConfigID.VM_Diamond));
        Hud.Controls.TextDiamond.Value = PlayerAssetsMgr.I.GetShortVMCount(ConfigID.VM_Diamond);
        foreach (var (node, asset, _) in mapResources)
            mapCounters.Child(node).Get<Text>("Layout/Text").Value = PlayerAssetsMgr.I.GetShortVMCount(asset);
    }

    /// <summary>Makes a counter count up from the amount before the last gain.</summary>
    public void ShowRssNumAdd(GameCurrencyEnum currency)
    {
        if (currency == GameCurrencyEnum.CURRENCY_DIAMOND)
        {
            if (PlayerAssetsMgr.I.GetRssDiamondAddInfo(out long before))
                diamonds.Roll(before, PlayerAssetsMgr.I.GetVMCount(ConfigID.VM_Diamond));
        }
        else if (!FieldVisit.I.IsOn && PlayerAssetsMgr.I.GetRssGoldAddInfo(out long before))
        {
            gold.Roll(before, Gold);
        }
    }

    [PopupEvent(TEventType.GameLevelChange)]
    public override void OnTabSelected()
    {
        topCounters.Active = Hud.Content.IsShown && Tab != WORLD;
        mapCounters.Active = Tab == WORLD;
        SetVmRssVisible();
    }

    /// <summary>Returns the icon of the currency's counter; null if this tab doesn't show one.</summary>
    public Transform? IconOf(int currency)
    {
        var counter = Tab == WORLD ? FindOnMap(currency) : FindAtTop(currency);
        return counter.Alive is { Active: true } shown ? shown.Child("Layout/Icon").Transform : null;
    }

    internal TopCounter CounterOf(GameCurrencyEnum currency) => currency == GameCurrencyEnum.CURRENCY_GOLD ? gold : diamonds;

    protected override void OnLoad()
    {
        gold = new TopCounter(topCounters.Child("Coin"), "VM_Gold_Breath", GameCurrencyEnum.CURRENCY_GOLD);
        diamonds = new TopCounter(topCounters.Child("Diamond"), "VM_Diamond_Breath", GameCurrencyEnum.CURRENCY_DIAMOND);
        OnTabSelected();
        if (Q5R8Config.I.OpenOldHUDMenu) return;

        foreach (var (index, resource) in mapResources.Index())
        {
            var page = new UIMainResourcePopData { pageIndex = index + 1 };
            mapCounters.Child(resource.Node).OnClick(() => PopupManager.I.ShowPanel<UIMainResourceView>(page));
        }
    }

    protected override void OnShown()
    {
        MessageMgr.RegisterMsg<AssetNtf>(this, _ => RefreshRssInfo());
        MessageMgr.RegisterMsg<DepotInfoNtf>(this, _ => SetVmRssVisible());
        MessageMgr.RegisterMsg<DepotGetResAck>(this, OnDepotsEmptied, silentRefusal: true);
        RefreshRssInfo();
    }

    [PopupEvent(TEventType.GoldChange)]
    void ShowGold() => gold.Show(Gold);

    SceneObject? FindAtTop(int currency) => currency switch
    {
        ConfigID.VM_Gold => topCounters.Child("Coin"),
        ConfigID.VM_Diamond => topCounters.Child("Diamond"),
        _ => null,
    };

    SceneObject? FindOnMap(int currency)
    {
        string? node = mapResources.FirstOrDefault(resource => resource.Asset == currency).Node;
        return node == null ? null : mapCounters.Child(node);
    }

    void SetVmRssVisible()
    {
        foreach (var (node, _, unlockKey) in mapResources) mapCounters.Child(node).Active = IsOpen(unlockKey);
    }

    /// <summary>Shows what was in the depots, even if the player has left the city before the server answered.</summary>
    static void OnDepotsEmptied(DepotGetResAck answer)
    {
        if (answer.awards is not [])
            PopupManager.I.ShowPanel<UIGetRewardList>(new UIGetRewardListData { rewards = answer.awards });
    }
}
