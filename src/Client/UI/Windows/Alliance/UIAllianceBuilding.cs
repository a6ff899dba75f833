using Game.Data;
using Skeln.Map;

namespace UI;

public sealed class UIAllianceBuildingData : UIPopMovingBaseData
{
    /// <summary>Where the building stands for now, and whether it may stay there. The window ends it.</summary>
    public required AllianceBuildingCommonPlacer placer;
}

/// <summary>While the player looks for a place for a fortress or flag: what it costs, and why it can't stand there.</summary>
[OverTab(WORLD, Until = Until.TabCovered)]
public sealed class UIAllianceBuilding : UIPopMovingBase, IMapLodChangeHandler
{
    const string Sheet = "centre_other/animation/", Buttons = Sheet + "Button/";

    /// <summary>Beyond these levels of the map nothing can be placed.</summary>
    const int NearestLod = 1, FarthestLod = 8;

    [PopupField(Sheet + "Title/TitleText")] Text title;
    [PopupField(Sheet + "Title/CloseBtn")] SceneObject closeButton;
    [PopupField(Sheet + "Item/Icon")] Image icon;
    [PopupField(Sheet + "Main/Txt")] Text description;
    [PopupField(Buttons + "UseBtn")] ButtonScale _buildBtnSC;
    [PopupField(Buttons + "UseBtn/Cost/Have")] Text m_CostTxt;
    [PopupField(Buttons + "BtnCancel")] SceneObject cancelButton;

    AllianceBuildingCommonPlacer? placer;

    public override string assetPath => "Map/UIAllianceBuilding";
    public override bool HideOnZoom => false;
    public override EPopPanelType PopPanelType => EPopPanelType.PopupNoMask;

    static LAllianceTerritoryBuilding Territory => LAllianceTerritoryBuilding.I;

    public void OnLodChange(int lod, float cameraHeight)
    {
        if (lod is < NearestLod or > FarthestLod) CloseSelf();
    }

    public override void Refresh()
    {
        if (placer?.Config is not { } row) return;

        title.Value = $"{LocalizationMgr.Get(row.Name)} Lv.{row.Level}";
        UIHelper.SetImage(icon, row.TerritoryType == UnionTerritoryType.Flag ? "alliance/flag" : "alliance/fort");
        description.Value = LocalizationMgr.Get(row.Desc);
        if (row.Cost is not [var cost, ..]) return;

        m_CostTxt.Value = UIStringUtils.ExchangeValue(cost.Val, 1);
        _buildBtnSC.SetGrey(!CanPay(row));
    }

    protected override void OnLoad()
    {
        UIHelper.SetButtonText(cancelButton, LocalizationMgr.Get("MENU_cancel_cap"));
        closeButton.OnClick(CloseSelf);
        cancelButton.OnClick(CloseSelf);
        _buildBtnSC.SceneObject.OnClick(AskToBuild);
    }

    protected override void OnShown()
    {
        placer = (InitData as UIAllianceBuildingData)?.placer;
        placer?.DragEnd += SayWhyNot;
        MapLodChangeRegistry.Register(this);
        Refresh();
    }

    /// <summary>Whatever has closed it, nothing is being placed any more.</summary>
    protected override void OnHidden(bool isClearAll)
    {
        MapLodChangeRegistry.Unregister(this);
        placer?.DragEnd -= SayWhyNot;
        placer?.End();
        placer = null;
    }

    [PopupEvent(TEventType.RefreshAssetAck)]
    void OnAssets() => Refresh();

    static bool CanPay(CUnionTerritory row) => row.Cost.All(cost => CountOf(cost) >= cost.Val);

    static long CountOf(Cfg.Cm.CValTypId_isi cost) =>
        cost.Typ == Cfg.AssetType.Vm ? PlayerAssetsMgr.I.GetVMCount(cost.Id) : PlayerAssetsMgr.I.GetItemCountByID(cost.Id);

    void SayWhyNot()
    {
        if (placer is not { Config: var row, Position: var place }) return;

        bool isFlag = row.TerritoryType == UnionTerritoryType.Flag;
        if (isFlag && TerritoryUtils.TerritoryLayer?.IsConnectLand(LPlayer.I.UnionID, place, row.Range, row.Range) != true)
            FloatTips.FloatKey("ErrCodeUnionFortCannotBuildLand");
        else if (TerritoryUtils.IsInOtherLand(place))
            FloatTips.FloatKey("ErrCodeUnionFortCannotBuildEnemy");
        else if (!placer.Valid)
            FloatTips.FloatKey("ErrCodeUnionFortCannotBuildPlace");
    }

    void AskToBuild()
    {
        if (placer?.Config is not { } row) return;

        if (!CanPay(row))
        {
            FloatTips.FloatKey("Union_Store_No_Money");
            return;
        }

        var right = row.TerritoryType == UnionTerritoryType.Flag ? AlliancePermissionEnum.UnionAuthorityCreateFlag : AlliancePermissionEnum.UnionAuthorityCreateFort;
        if (!LAllianceMgr.I.HavePermission(right))
        {
            FloatTips.FloatKey("Union_territory_build_permission_limit_desc");
            CloseSelf();
            return;
        }

        UIMsgBox.Push(
            EMsgBoxType.two, LocalizationMgr.Get("Union_territory_build_title"), LocalizationMgr.Get("Union_territory_build_desc"),
            new(LocalizationMgr.Get("MENU_confirm_cap"), Build), new(LocalizationMgr.Get("MENU_cancel_cap")), ButtonColorGroup.RedBlue);
    }

    void Build()
    {
        if (placer == null) return;

        Territory.ReqUnionFortBuild(placer.Config.Id, placer.Position);
        CloseSelf();
    }
}
