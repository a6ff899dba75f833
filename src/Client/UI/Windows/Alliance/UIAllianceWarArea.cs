using Skeln.Map;

namespace UI;

/// <summary>
/// Overlay on the paper map with the areas that alliances fight over, in the colours of their owners. Clicking one opens the window of its
/// building.
/// </summary>
[OverTab(WORLD)]
public sealed class UIAllianceWarArea : UIBase
{
    /// <summary>Number of cells per row and column. Most don't contain an area.</summary>
    const int CellsPerSide = 15;

    /// <summary>Width of an area on the map, in its units.</summary>
    const int CellSize = 480;

    /// <summary>Width of an area in the template.</summary>
    const float UI_CELL_SIZE = 138;

    /// <summary>Scale of each area's node.</summary>
    const float cellSizeRatio = 1.3f;

    /// <summary>Centre of the areas on the map.</summary>
    static readonly Vector3 middle = new(3600, 0, 3600);

    readonly Dictionary<int, UIAllianceWarAreaInfo> areas = [];
    SceneObject mapInfoRoot = null!;
    UIAllianceWarAreaInfo? lastClickArea;

    public override string assetPath => "AllianceWar/UIAllianceWarMap";
    public override ESortingOrder SortingOrder => ESortingOrder.AllianceWarArea;
    public override int SortingLayer => CustomSortingLayer.SceneUI;
    public override bool SyncLoad => true;

    /// <summary>The back key must zoom back to the land. Closing this window would leave a paper map without areas.</summary>
    public override WindowTraits Traits => WindowTraits.NeverTop;

    static AllianceWarGameData War => AllianceGameData.I.AllianceWarData;

    protected override void OnLoad()
    {
        mapInfoRoot = sceneObject.Child("Root/Map");
        for (int column = 0; column < CellsPerSide; column++)
        {
            for (int line = 0; line < CellsPerSide; line++)
            {
                if (War.GetAllianceWarAreaInfo(column, line) is { } row) AddArea(row, column, line);
            }
        }

        sceneObject.Child("Root/Model").Active = false;
    }

    protected override void OnShown()
    {
        lastClickArea?.UpdateSelectActive(false);
        OnUpdateAreaInfo();

        // Run after the camera has moved, or the areas would lag behind the land.
        FrameUpdateMgr.RegisterLateUpdate(this, _ =>
        {
            FollowMap();
            SelectRequestedArea();
        });
        LAllianceWar.I.UnionWarReq();
        EventMgr.FireEvent(TEventType.AllianceWarAreaIconActivity, true);
    }

    protected override void OnHidden(bool isClearAll)
    {
        FrameUpdateMgr.UnregisterLateUpdate(this);
        EventMgr.FireEvent(TEventType.AllianceWarAreaIconActivity, false);
    }

    void AddArea(CUnionWarArea row, int column, int line)
    {
        var cell = sceneObject.Child("Root/Model/AllianceWar_White").Clone(mapInfoRoot);
        cell.Name = $"{column}_{line}";
        cell.RectTransform.AnchoredPosition =
            UI_CELL_SIZE * cellSizeRatio * new Vector2(column - CellsPerSide / 2, line - CellsPerSide / 2);
        cell.Transform.LocalScale = new(cellSizeRatio);

        var area = new UIAllianceWarAreaInfo(cell, row);
        areas[row.Id] = area;
        cell.OnClick(() => OnClickAllianceWarArea(area));
    }

    /// <summary>Keeps the areas aligned with the land below them, in position and scale.</summary>
    void FollowMap()
    {
        if (MapMgr.MapCamera.Alive is not { } camera) return;

        var parent = mapInfoRoot.Parent!.RectTransform;
        bool seesMiddle = parent.ScreenToLocal(camera.WorldToScreen(middle).XY, GameInstance.UICamera, out var center);
        var neighbour = middle + CellSize * Vector3.UnitX;
        bool seesNeighbour = parent.ScreenToLocal(camera.WorldToScreen(neighbour).XY, GameInstance.UICamera, out var next);
        if (!seesMiddle || !seesNeighbour) return;

        mapInfoRoot.RectTransform.AnchoredPosition = center;
        mapInfoRoot.Transform.LocalScale = new((next - center).Length() / (UI_CELL_SIZE * cellSizeRatio));
    }

    /// <summary>Would select the area in a fixed cell, but nothing sets the flag for that.</summary>
    void SelectRequestedArea()
    {
        if (!GameConfig.IS_AUTO_SELECT_AREA_INFO) return;

        const int column = 3, row = 3;
        GameConfig.IS_AUTO_SELECT_AREA_INFO = false;
        if (War.GetAllianceWarAreaInfo(column, row) is { } area) OnClickAllianceWarArea(areas[area.Id]);
    }

    [PopupEvent(TEventType.AllianceWarAreaInfoUpdate)]
    [PopupEvent(TEventType.AllianceJoining)]
    [PopupEvent(TEventType.AllianceExiting)]
    void OnUpdateAreaInfo()
    {
        foreach (var area in areas.Values) area.UpdateShowInfo();
    }

    [PopupEvent(TEventType.AllianceWarCentralCityInfoAck)]
    void OnInfoReceived(CentralCityInfo building) => areas.GetValueOrDefault(building.cfgID)?.UpdateShowInfo();

    [PopupEvent(TEventType.AllianceWarAreaGiveUp)]
    [PopupEvent(TEventType.AllianceWarAreaRobbed)]
    void OnAreaLost(int area)
    {
        areas.GetValueOrDefault(area)?.UpdateShowInfo();
        areas.GetValueOrDefault(area)?.UpdateSelectActive(false);
    }

    void OnClickAllianceWarArea(UIAllianceWarAreaInfo area)
    {
        lastClickArea?.UpdateSelectActive(false);
        lastClickArea = area;
        area.UpdateSelectActive(true);
        if (area.Info is { } building && !PopupManager.I.UpdateData<UIAllianceWarBuilding>(building))
            PopupManager.I.ShowPanel<UIAllianceWarBuilding>(building);
    }
}

public sealed class UIAllianceWarAreaInfo(SceneObject root, CUnionWarArea row)
{
    public CentralCityInfo? Info => AllianceGameData.I.AllianceWarData.GetCentralCityInfo(row.Id);

    public void UpdateShowInfo()
    {
        root.Get<Text>("Text").Value = row.AreaName;
        bool isOurs = Info?.IsSlefAllianceOccupy == true;
        root.Child("MineIcon").Active = isOurs;
        root.Child("Icon").Active = isOurs;
        if (Info?.BuildingCfg is { } building)
            UIHelper.SetImage(root.Get<Image>("Icon"), building.DisplayKey, "AllianceWar");
        root.Get<Image>("BG").Color = ColorOf(Info);
        root.Child("AttrackIcon").Active = Info?.status == CentralCityStatusContesting;
    }

    public void UpdateSelectActive(bool on) => root.Child("Select").Active = on;

    /// <summary>Unowned areas are black. Those of the player's alliance aren't green, unlike its land.</summary>
    static Color ColorOf(CentralCityInfo? info)
    {
        const float opacity = .5f;
        if (info?.owner is not { ID: > 0 } owner) return Color.Black with { A = opacity };

        var color = info.IsSlefAllianceOccupy ? Color.Parse(MetaConfig.UnionWarAllianceColor[0].Typ) : TerritoryUtils.GetColor(owner.ID);
        return color with { A = opacity };
    }
}
