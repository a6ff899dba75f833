namespace Skeln.Map;

/// <summary>
/// Rails that run outwards from one place in straight lines, divided into segments of equal length. The first segment of each rail, all
/// tunnels and the leaders of groups are shown even when they are out of view.
/// </summary>
public sealed class RailwayLayer : ModelLayer
{
    readonly RailColliders colliders = new();
    config.RailwayLayerData rails = null!;

    public override void Load(config.MapLayerData? layerData, MapManager.MapSetting? setting)
    {
        if (layerData is not config.RailwayLayerData record) return;

        rails = record;
        List<ModelLODGroup> groups =
        [
            .. record.lodGroups.Select(group => new ModelLODGroup(group.id, group.lod, group.combineModels, group.leaderObjectID)),
        ];
        var data = new QuadTreeObjectLayerData(
            HeaderOf(record, record.width, record.height, setting), MapLayerLODConfig.From(record.config), groups);
        Build(data, new RailwayLayerView(data), record.active, record.objects.Select(CreatePiece));
    }

    public override void OnDestroy()
    {
        colliders.OnDestroy();
        base.OnDestroy();
    }

    /// <summary>
    /// Shows the strips that are kept free for the rails. Strips that are added later only appear when this is set again.
    /// </summary>
    public bool showColliders
    {
        get => colliders.AreShown;
        set
        {
            if (value)
                colliders.Show(sceneObject);
            else
                colliders.Hide();
        }
    }

    /// <summary>Returns the segments of a rail from the centre outwards, or null for an unknown rail.</summary>
    public IReadOnlyList<RailObjectData?>? GetRailObjects(int railIndex)
    {
        if ((uint)railIndex >= rails.count) return null;

        var pieces = new RailObjectData?[(int)MathF.Ceiling(rails.railTotalLength / rails.railTemplateLength)];
        foreach (var piece in GetObjectsOfType(config.RailObjectType.Rail))
        {
            if (piece.railIndex == railIndex && (uint)piece.segmentIndex < pieces.Length)
                pieces[piece.segmentIndex] = piece;
        }

        return pieces;
    }

    /// <summary>Returns the direction of a rail, in degrees about the vertical axis. The first one runs west.</summary>
    public float GetRailAngle(int rail) => 360f / rails.count * rail + 180;

    /// <summary>Returns the index of the segment at this position's distance from the centre.</summary>
    public int GetRailSegmentIndex(Vector3 position) =>
        (int)MathF.Floor(Vector2.Distance(position.XZ, rails.center.XZ) / rails.railTemplateLength);

    public (Vector3 Position, Quaternion Rotation) GetRotationAndPosition(int railIndex, int segmentIndex)
    {
        var rotation = Quaternion.FromEuler(new(0, GetRailAngle(railIndex), 0));
        return (rails.center + Vector3.Transform(new(segmentIndex * rails.railTemplateLength, 0, 0), rotation), rotation);
    }

    public List<RailObjectData> GetObjectsOfType(config.RailObjectType type) =>
        [.. mLayerData!.objects.Values.OfType<RailObjectData>().Where(piece => piece.type == type)];

    public void RemoveObjectsOfType(config.RailObjectType type)
    {
        foreach (var piece in GetObjectsOfType(type)) RemoveObject(piece.id);
    }

    /// <summary>Marks the ground along a rail as an obstacle.</summary>
    public TemplateOutline CreateRailCollider(float angle, Vector3 center, float length, float width) =>
        colliders.Add(sceneObject, center, angle, length, width);

    public List<TemplateOutline> GetColliderOutlines() => [.. colliders.Strips];

    protected override KeepScaleConfig? GetScaleConfig() =>
        MapModuleResourceMgr.LoadIfExists<KeepScaleConfig>(MapModule.configResDirectory + "keep_rail_size.asset");

    RailObjectData? CreatePiece(config.RailObjectData record)
    {
        if (TemplateOf(record) is not { } template) return null;

        bool lacksSegment = record.type == config.RailObjectType.Rail && record.segmentIndex == -1;
        return new(record, template, lacksSegment ? SegmentOf(record) : record.segmentIndex);
    }

    /// <summary>Segments start where the previous one ends, so this checks a point slightly further out.</summary>
    int SegmentOf(config.RailObjectData piece) =>
        GetRailSegmentIndex(piece.position + Vector3.Transform(Vector3.UnitX, piece.rotation));
}

public sealed class RailObjectData(config.RailObjectData record, ModelTemplate template, int segmentIndex)
    : ModelData(record.id, 0, record.position, record.rotation, record.scale, template, calculateBounds: true)
{
    public config.RailObjectType type { get; } = record.type;
    public int railIndex { get; } = record.railIndex;
    public int segmentIndex { get; } = segmentIndex;
    public bool isGroupLeader { get; } = record.isGroupLeader;

    /// <summary>Includes leaders, because the group may be in view when its leader isn't.</summary>
    public override bool IgnoreViewport() => type == config.RailObjectType.Tunnel || segmentIndex == 0 || isGroupLeader;

    public override int GetModelLODGroupID() => record.groupID;
}

public sealed class RailwayLayerView(MapObjectLayerData layerData) : ModelLayerView(layerData, asyncLoading: true)
{
    protected override MapObjectView CreateObjectView(IMapObjectData data) => new RailObjectView(data, this);
}

/// <summary>Shows a segment. If the pool has no model for it, one is created in a later frame.</summary>
public sealed class RailObjectView(IMapObjectData data, MapLayerView layerView) : LODModelView(data, layerView)
{
    protected override ModelBase CreateModelInternal(int lod)
    {
        if (IsHidden || !Data.IsObjActive() || Data.GetModelTemplate() is not { } template)
            return ModelPlaceholder.Require();

        var map = Map.currentMap!;
        int level = Math.Max(lod, 0);
        var group = map.FindObject(Data.GetModelLODGroupID()) as ModelLODGroup;
        bool isLeader = ((RailObjectData)Data).isGroupLeader;
        if (layerView.asyncLoading && !map.HasCachedObject(template.GetLODTemplatePath(level)))
        {
            map.loadingTaskManager.AddTask(GroupLODModelLoadingTask.Require(objectDataID, LoadFinished, 0, level, group, isLeader));
            return ModelPlaceholder.Require();
        }

        var model = GroupLODModel.Require(template, level, group, isLeader, Data.GetPosition(), Data.GetScale(), Data.GetRotation());
        OnModelReady(model.sceneObject);
        return model;
    }
}
