namespace UI;

public sealed class UIAllianceBuildingData : UIPopMovingBaseData
{
    /// <summary>Holds the building's current location and whether it is valid. The window ends the placing when it closes.</summary>
    public required AllianceBuildingCommonPlacer placer;
}

/// <summary>Shows the price of a fortress or flag, and any objection to its location, while the player is placing it.</summary>
[OverTab(WORLD, ClosesOn = CloseTriggers.TabCovered)]
public sealed class UIAllianceBuilding : UIPopMovingBase, IMapLodChangeHandler
{
    const string Sheet = "centre_other/animation/";
    const string Buttons = Sheet + "Button/";

    /// <summary>If the map is zoomed out beyond this level of detail, the window closes.</summary>
    const int MaxLod = 8;

    [PopupField(Sheet + "Title/TitleText")] Text title;
    [PopupField(Sheet + "Item/Icon")] Image icon;
    [PopupField(Sheet + "Main/Txt")] Text description;
    [PopupField(Buttons + "UseBtn")] ButtonScale buildBtnSC;
    [PopupField(Buttons + "UseBtn/Cost/Have")] Text costTxt;
    [PopupField(Buttons + "BtnCancel")] SceneObject cancelButton;

    AllianceBuildingCommonPlacer? placer;

    public override string assetPath => "Map/UIAllianceBuilding";
    public override bool HideOnZoom => false;
    public override EPopPanelType PopPanelType => EPopPanelType.PopupNoMask;

    static LAllianceTerritoryBuilding Territory => LAllianceTerritoryBuilding.I;

    public void OnLodChange(int lod, float cameraHeight)
    {
        if (lod > MaxLod) CloseSelf();
    }

    public override void Refresh()
    {
        if (placer?.Config is not { } row) return;

        title.Value = $"{LocalizationMgr.Get(row.Name)} Lv.{row.Level}";
        UIHelper.SetImage(icon, row.TerritoryType == UnionTerritoryType.Flag ? "alliance/flag" : "alliance/fort");
        description.Value = LocalizationMgr.Get(ReasonNotToBuild(row) ?? "Alliance_Placing_Hint");
        TerritoryPrice.Show(costTxt, row);
    }

    protected override void OnLoad()
    {
        UIHelper.SetButtonText(cancelButton, LocalizationMgr.Get("MENU_cancel_cap"));
        cancelButton.OnClick(CloseSelf);

        // When zoomed out, the button only moves the camera to the location, so objections don't matter yet.
        buildBtnSC.SceneObject.OnClick(
            ConfirmBuilding, unless: () => placer is { IsCameraNear: true, Config: { } row } ? ReasonNotToBuild(row) : null);
    }

    protected override void OnShown()
    {
        placer = (InitData as UIAllianceBuildingData)?.placer;
        placer?.DragEnd += ShowPositionRefusal;
        placer?.PositionChanged += Refresh;
        MapLodChangeRegistry.Register(this);
        Refresh();
    }

    /// <summary>Ends the placing, no matter how the window was closed.</summary>
    protected override void OnHidden(bool isClearAll)
    {
        MapLodChangeRegistry.Unregister(this);
        placer?.DragEnd -= ShowPositionRefusal;
        placer?.PositionChanged -= Refresh;
        placer?.End();
        placer = null;
    }

    [PopupEvent(TEventType.RefreshAssetAck)]
    void OnAssetsChanged() => Refresh();

    /// <summary>Text key of the objection to the location; null if it is valid.</summary>
    string? PositionRefusal
    {
        get
        {
            if (placer is not { Config: var row, Position: var place }) return null;

            bool isFlag = row.TerritoryType == UnionTerritoryType.Flag;
            var size = row.Range / 1000;
            if (isFlag && !TerritoryUtils.IsOnOrNextToOwnLand(place, size, size)) return "ErrCodeUnionFortCannotBuildLand";
            if (TerritoryUtils.IsInOtherLand(place)) return "ErrCodeUnionFortCannotBuildEnemy";
            return placer.Valid ? null : "ErrCodeUnionFortCannotBuildPlace";
        }
    }

    /// <summary>Text key of the objection to the location or, failing that, to the price.</summary>
    string? ReasonNotToBuild(CUnionTerritory row) => PositionRefusal ?? TerritoryPrice.ReasonAgainst(row);

    void ShowPositionRefusal()
    {
        if (PositionRefusal is { } reason) FloatTips.FloatKey(reason);
    }

    void ConfirmBuilding()
    {
        if (placer?.Config is not { } row) return;

        if (!placer.IsCameraNear)
        {
            placer.FocusCamera();
            return;
        }

        if (!LAllianceMgr.I.HavePermission(TerritoryUtils.BuildPermissionFor(row)))
        {
            FloatTips.FloatKey("Union_territory_build_permission_limit_desc");
            CloseSelf();
            return;
        }

        UIMsgBox.Warn(
            LocalizationMgr.Get("Union_territory_build_title"), LocalizationMgr.Get("Union_territory_build_desc"), Build, EMsgBoxType.two);
    }

    void Build()
    {
        if (placer == null) return;

        Territory.ReqUnionFortBuild(placer.Config.Id, placer.Position);
        CloseSelf();
    }
}
