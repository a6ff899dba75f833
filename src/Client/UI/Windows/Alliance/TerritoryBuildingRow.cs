namespace UI;

/// <summary>
/// Common part of the rows for fortresses and flags: name, location, state, and buttons to visit, share and remove the building.
/// </summary>
public abstract class TerritoryBuildingRow
{
    readonly TerritoryBuildingStateTimer timer;
    readonly Action leave;

    protected TerritoryBuildingRow(SceneObject root, Action leave)
    {
        Root = root;
        this.leave = leave;
        timer = new(root.Get<Slider>("Item/Right/Slider"), root.Get<Text>("Item/Right/Slider/Num"));
        root.Child("Item/Left/Coordinate/Line/Text").OnClick(GoThere);
        root.Child("Item/Left/ShovelBtn").OnClick(ConfirmRemoval, unless: () => RankRefusal);
        root.Child("Item/ShareBtn").OnClick(Share);
    }

    public SceneObject Root { get; }

    /// <summary>Null if the building doesn't exist.</summary>
    public string? Place => Building is { coord: var place } ? $"X:{place.Units.X},Y:{place.Units.Z}" : null;

    /// <summary>The building, finished or not; null if the alliance doesn't have it.</summary>
    protected abstract ITerritoryBuilding? Building { get; }

    protected abstract AlliancePermissionEnum Right { get; }

    protected string? RankRefusal => LAllianceMgr.I.HavePermission(Right) ? null : "Union_territory_build_permission_limit_desc";

    /// <summary>Updates the building's progress. Called every second.</summary>
    public void ShowProgress()
    {
        ShowState();
        timer.Tick();
    }

    /// <inheritdoc cref="TerritoryBuildingStateTimer.StopTimer"/>
    public void Clear() => timer.StopTimer();

    protected void Show(CUnionTerritory row)
    {
        Root.Get<Text>("Item/Name/Level/NameText").Value = LocalizationMgr.Get(row.Name);
        Root.Get<Text>("Item/Name/Level").Value = $"Lv.{row.Level}";

        bool isThere = Building != null;
        foreach (string part in (string[])["Left/Coordinate", "Left/ShovelBtn", "Right/Slider", "ShareBtn"])
            Root.Child("Item/" + part).Active = isThere;

        if (Building is { coord: var place })
            Root.Get<Text>("Item/Left/Coordinate/Line/Text").Value = $"{place.Units.X},{place.Units.Z}";
        ShowState();
    }

    public void GoThere() => GoThere(then: null);

    /// <summary>Moves the camera to the building, then opens its window.</summary>
    protected void OpenOnMap()
    {
        if (Building is { id: var id })
            GoThere(() => PopupManager.I.ShowPanel<UIAllianceWarFortress>(new UIAllianceWarFortressData { entityId = id }));
    }

    void ShowState()
    {
        if (Building is not { } building) return;

        bool isUnfinished = building.buildTs == 0;
        Root.Child("Item/Right/Slider/fill/Green").Active = isUnfinished;
        Root.Child("Item/Right/Slider/fill/Blue").Active = !isUnfinished;
        Root.Get<Text>("Item/Right/Slider/Text").Value = building.GetState();
        timer.RefreshData(building);
    }

    void GoThere(Action? then)
    {
        if (Building is not { coord: var place }) return;

        MainTabs.GoTo(WORLD, () => RMap.JumpToEntity(place.Units.X, place.Units.Z, then), leave);
    }

    void ConfirmRemoval()
    {
        if (Building is not { Cfg: { } row, id: var id }) return;

        TerritoryConfirmations.ConfirmRemoval(row, () => LAllianceTerritoryBuilding.I.ReqUnionFortUnbuild(id));
    }

    void Share()
    {
        if (Building is not { Cfg: { } row, coord: var place }) return;

        string text = LocalizationMgr.Format("Share_chatdes_1", row.Level, LocalizationMgr.Get(row.Name));
        UIChatHelper.ShareCoordinateToAllianceChannel(
            row.Name, row.Level, ShareDataTypeEnum.FavoritesPos, text, place.Units.X, place.Units.Z);
    }
}
