using Skeln.Map;

namespace UI;

public sealed class UIBuildingHullTeleportData : UIData
{
    public TeleportType cityTeleportType;
}

/// <summary>Shown while the player selects a new location for the city, with the price and buttons to confirm or cancel.</summary>
[OverTab(WORLD, ClosesOn = CloseTriggers.TabCovered)]
public sealed class UIBuildingHullTeleport : UIBase, IMapLodChangeHandler
{
    const string Sheet = "centre_other/animation/";
    const string Buttons = Sheet + "Button/";

    [PopupText(Sheet + "Title/TitleText", "Shop_Text_9")] Text title;
    [PopupField(Sheet + "Title/CloseBtn")] SceneObject closeButton;
    [PopupField(Sheet + "Main/Txt")] Text description;
    [PopupField(Sheet + "Item/Icon")] Image icon;
    [PopupField(Sheet + "Item/BG")] Image frame;
    [PopupField(Buttons + "UseBtn")] SceneObject useButton;
    [PopupField(Buttons + "UseBtn/Have")] Text owned;
    [PopupField(Buttons + "BuyBtn")] SceneObject buyButton;
    [PopupField(Buttons + "BuyBtn/Text")] Text price;
    [PopupField(Buttons + "BtnCancel")] SceneObject cancelButton;

    public override string assetPath => "Map/ui4124PopupCityTeleportation";
    public override EPopPanelType PopPanelType => EPopPanelType.PopupNoMask;

    static CityTeleportManager Teleport => CityTeleportManager.I;

    static bool IsAnyLineUpAway => LineUpGameData.I.LineUpDataList.Any(LineUpGameData.IsAway);

    /// <summary>Id of the item that pays for the move. It depends on the selected location.</summary>
    static int TeleportItemID
    {
        get
        {
            bool isOnAllianceLand = LPlayer.I.IsPlayerInUnion() && TerritoryUtils.IsInSelfLand(Teleport.TeleportPos, out _);
            return TableSet.TeleportItem(isOnAllianceLand, CountOf);
        }
    }

    /// <summary>
    /// Text key of the reason why the city can't move; null if it can. All line-ups must be at home and the location free, which is only
    /// checked when zoomed in.
    /// </summary>
    static string? ReasonAgainst
    {
        get
        {
            if (IsAnyLineUpAway) return "ERRCODE_hasmarchqueue";
            if (!Teleport.IsCameraNear || Teleport.IsFree) return null;
            return Teleport.IsOnForeignLand ? "ERRCODE_cannotteleportunionarea" : "MENU_city_teleportation_tips";
        }
    }

    /// <summary>Cancels the move when the map changes to the parchment, where no city can be placed.</summary>
    public void OnLodChange(int lod, float cameraHeight)
    {
        if (lod >= MapDef.ParchmentLod) Cancel();
    }

    [PopupEvent(TEventType.RefreshAssetAck)]
    public override void Refresh()
    {
        int item = TeleportItemID;
        if (CH<CItem>.I(item) is not { } row) return;

        bool isAllied = item == (int)MetaConfig.UnionTeleportItemID;
        description.Value = LocalizationMgr.Get(isAllied ? "Union_Tele_Item_Desc" : "Normal_Tele_Item_Desc");
        UIHelper.SetImage(icon, row.Icon);
        UIHelper.SetImage(frame, UIHelper.GetBagQuelity(row.Quality), "Quality");

        long count = CountOf(item);
        useButton.Active = count > 0;
        buyButton.Active = count == 0;
        owned.Value = LocalizationMgr.Format("Player_Attacked_shield_quantity", count);
        price.Value = $"{(int)row.Value}";
        ShortageColor.Show(price, !PlayerAssetsMgr.I.HasDiamonds(row.Value));
    }

    protected override void OnLoad()
    {
        UIHelper.SetButtonText(cancelButton, LocalizationMgr.Get("MENU_cancel_cap"));
        closeButton.OnClick(Cancel);
        cancelButton.OnClick(Cancel);
        useButton.OnClick(() => RunWhenZoomedIn(ClickTeleportCity), unless: () => ReasonAgainst);
        buyButton.OnClick(() => RunWhenZoomedIn(Buy), unless: () => ReasonAgainst);
    }

    protected override void OnShown()
    {
        MapLodChangeRegistry.Register(this);
        Teleport.CityMove += Refresh;
        Refresh();
    }

    /// <summary>Ends the placing, no matter how the window was closed.</summary>
    protected override void OnHidden(bool isClearAll)
    {
        MapLodChangeRegistry.Unregister(this);
        Teleport.CityMove -= Refresh;
        Teleport.FinishTeleport();
    }

    static long CountOf(int item) => PlayerAssetsMgr.I.GetItemCountByID(item);

    void Cancel()
    {
        Teleport.CancelTeleport();
        CloseSelf();
    }

    void Buy()
    {
        int cost = (int)(CH<CItem>.I(TeleportItemID)?.Value ?? 0);
        if (PlayerAssetsMgr.I.HasDiamonds(cost))
        {
            ClickTeleportCity();
            return;
        }

        ItemStoreMgr.I.OpenGetAssetPop(GameCurrencyEnum.CURRENCY_DIAMOND, cost);
        Cancel();
    }

    static void RunWhenZoomedIn(Action act)
    {
        if (Teleport.IsCameraNear)
            act();
        else
            Teleport.FocusCamera();
    }

    /// <summary>Moves the city. If it has a shield, asks for confirmation near the throne, where shields don't work.</summary>
    void ClickTeleportCity()
    {
        if (LPlayer.I.ShieldOpen && LAllianceTerritoryBuilding.I.CheckInThroneRange(Teleport.TeleportPos))
        {
            UIMsgBox.Warn(
                LocalizationMgr.Get("MENU_warning_cap"), LocalizationMgr.Get("Throne_Area_Cant_Protection"), GoTeleportCity,
                EMsgBoxType.two);
        }
        else
        {
            GoTeleportCity();
        }
    }

    void GoTeleportCity()
    {
        bool isCommon = TeleportItemID == (int)MetaConfig.NormalTeleportItemID;
        var requestedType = (InitData as UIBuildingHullTeleportData)?.cityTeleportType ?? TeleportTypeFixed;
        LEnergyGauge.I.TeleportCity(isCommon ? TeleportTypeFixed : requestedType);
        CloseSelf();
    }
}
