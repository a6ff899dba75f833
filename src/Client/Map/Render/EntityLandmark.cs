namespace Render;

/// <summary>A building that alliances own or fight over. Its table names the picture; its widget says who holds it.</summary>
public sealed class EntityLandmark(long id) : Entity(id)
{
    const int FarthestLod = 8, ClickSound = 15220030;

    static readonly Vector2 size = new(7, 6);

    SceneObject? model;
    string shownModel = "";

    public static IEnumerable<MapUnitType> Kinds =>
    [
        MapUnitType.MapUnitCentralCity, MapUnitType.MapUnitThroneCity, MapUnitType.MapUnitThroneTower, MapUnitType.MapUnitFort, MapUnitType.MapUnitFlag,
        MapUnitType.MapUnitAltar,
    ];

    public override bool IsHitBy(Vector3 ground)
    {
        if (!MapIsNear) return false;

        var place = ground - Position;
        return MathF.Abs(place.X) <= size.X / 2 && place.Z >= -size.Y / 4 && place.Z <= size.Y;
    }

    public override void OnClick()
    {
        GameAudio.PlayAudio(ClickSound);
        RMap.LookAt(Position, OpenWindow);
    }

    public override void OnLodChange(int lod, float cameraHeight) => model.Alive?.Active = MapIsNear;

    protected override void OnLoad()
    {
        Position = EntityInfo?.Position ?? default;
        UIMapWidgets.Instance.AddWidget(this, isForce: EntityInfo is { CentralCity: { } city } && (city.IsSlefAllianceOccupy || city.IsSelfAllianceOccupying));
    }

    protected override void OnRefresh(EntityInfo info)
    {
        Position = info.Position;
        string path = ModelOf(info);
        if (path == shownModel) return;

        shownModel = path;
        model.Alive?.Destroy();
        model = path == "" ? null : ResourceMgr.LoadSceneObject(path);
        model.Alive?.SetParent(Root.ActorNode, keepPlace: false);
    }

    protected override void OnDestroy() => UIMapWidgets.Instance.RemoveWidget(Id);

    static bool MapIsNear => Skeln.Map.MapMgr.CurrentLod <= FarthestLod;

    static string ModelOf(EntityInfo info) => info switch
    {
        { CentralCity: { } building } => building.ModelPath,
        { ThroneCity: { } throne } => throne.ModelPath,
        { ThroneTower: { } tower } => tower.ModelPath,
        { ClientAltar: { } altar } => altar.ModelPath,
        { BuildingInfo: { } territory } => territory.ModelPath,
        _ => null,
    } ?? "";

    void OpenWindow()
    {
        switch (EntityInfo)
        {
            case { ThroneCity: { } throne }:
                PopupManager.I.ShowPanel<UIThroneWarBuilding>(throne);
                break;

            case { CentralCity: { } building }:
                PopupManager.I.ShowPanel<UIAllianceWarBuilding>(building);
                break;

            case { ClientAltar: not null }:
                PopupManager.I.ShowPanel<UIAltarBuilding>(new UIAltarBuildingData { entityId = Id });
                break;

            case { BuildingInfo: not null }:
                WndMgr.Show<UIAllianceBuilding>(new UIPopMovingBaseData { EntityId = Id });
                break;
        }
    }
}
