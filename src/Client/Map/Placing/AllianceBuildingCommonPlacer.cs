namespace Render;

/// <summary>Places a fortress or a flag of the player's alliance, and shows the land that it would claim.</summary>
public sealed class AllianceBuildingCommonPlacer : MapPlacer
{
    AllianceBuildingCommonPlacer(CUnionTerritory row, SceneObject building, Vector3 position)
        : base(building, position, row.Size / 1000) => Config = row;

    public CUnionTerritory Config { get; }

    /// <summary>Whether the alliance may build here.</summary>
    public bool Valid { get; private set; }

    /// <summary>Fired when the position has changed, and when the ground there becomes free or occupied.</summary>
    public event Action? PositionChanged;

    /// <returns>Null if the id isn't a building of alliances.</returns>
    public static AllianceBuildingCommonPlacer? Start(Vector3 position, int cfgId, SceneObject building) =>
        CH<CUnionTerritory>.I(cfgId) is { } row ? new(row, building, position) : null;

    protected override void OnArrived() => WndMgr.Show<UIAllianceBuilding>(new UIAllianceBuildingData { placer = this });

    protected override bool OnChanged()
    {
        int range = Config.Range;
        Valid = IsFree && TerritoryUtils.CanBuild(Position, range / 1000, range / 1000, (UnionTerritoryType)Config.Type);
        TerritoryUtils.TerritoryLayer?.SettingUp(
            (int)Position.X, (int)Position.Z, range, range, Valid ? PlacedObject.Allowed : PlacedObject.Refused);
        PositionChanged?.Invoke();
        return Valid;
    }

    protected override void OnEnd() => TerritoryUtils.TerritoryLayer?.CompletedSetup();
}
