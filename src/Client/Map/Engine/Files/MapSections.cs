/*
 * Lays out the sections of a map file as methods whose order of calls is the order of the data in
 * the file. The table All pairs section types with these methods, which receive a stream and the
 * map data. Fields are passed by reference, so the stream either fills them or writes them out,
 * and moving a call changes the format in both directions. The section methods begin with the
 * version, and fields added later sit behind version checks, so an older file leaves them at the
 * values their records already have.
 */
using System.Runtime.InteropServices;

namespace Skeln.Map.config;

/// <summary>Describes the contents of each section of a map file, field by field. The same code reads and writes.</summary>
static partial class MapSections
{
    /// <param name="IsIn">Whether a map has this section; null if every map must have it.</param>
    public sealed record Section(
        MapDataSectionType Type, Action<MapStream, GridwrightData> Fields, Func<GridwrightData, bool>? IsIn = null)
    {
        public bool IsRequired => IsIn == null;
    }

    /// <summary>The order in which the sections are read. It also determines the order of the map's layers.</summary>
    public static readonly Section[] All =
    [
        new(MapDataSectionType.Setting, Setting),
        new(MapDataSectionType.ModelTemplate, Templates),
        new(MapDataSectionType.TerrainTemplateManager, GroundTemplates),
        new(MapDataSectionType.Camera, Camera),
        .. Layers,
        new(MapDataSectionType.PluginLayerList, Plugins, data => data.pluginList.pluginLayerNames.Count > 0),
        new(MapDataSectionType.LocalObstacles, LocalObstacles),
        new(MapDataSectionType.GlobalObstacles, GlobalObstacles),
        new(MapDataSectionType.CameraCollider, Collider, data => data.cameraCollider.vertices.Length > 0),
        new(MapDataSectionType.GridRegionSetting, Regions),
    ];

    /// <summary>
    /// A version 3 file, for example, ends after farClipOffset, so useTerrainHeight and both tile
    /// sizes keep the defaults from MapData. Writing uses version 5 and therefore passes every
    /// check.
    /// </summary>
    static void Setting(MapStream s, GridwrightData data)
    {
        int version = VersionOf(s, newest: 5);
        var map = data.map;
        s.Value(ref data.setting.cameraMoveRange);
        s.Text(ref data.setting.dataFolder);
        s.Value(ref map.width);
        s.Value(ref map.height);
        s.Value(ref map.borderHeight);
        s.Flag(ref map.isCircle);
        // The file holds just the camera height of a level, so showTerritory isn't touched.
        s.Items(ref map.lodConfig.lods, sizeof(float), (ref MapLOD level) => s.Value(ref level.cameraHeight));
        if (version >= 2) s.Value(ref map.backExtendedSize);
        if (version >= 3) s.Value(ref map.farClipOffset);
        if (version >= 4) s.Flag(ref map.useTerrainHeight);
        if (version < 5) return;

        s.Value(ref map.groundTileSize);
        s.Value(ref map.frontTileSize);
    }

    static void Templates(MapStream s, GridwrightData data)
    {
        int version = VersionOf(s, newest: 2);
        var all = data.modelTemplates;
        s.Texts(ref all.stringTables);
        // The 42 bytes are the smallest template: 4 for the id, 24 for the bounds, 4 for an empty
        // path, 1 for each of the two flags and 4 for each of the two empty arrays. The list of
        // children isn't counted, since it depends on the first flag. Adding or removing a field
        // in Template changes this sum.
        s.Items(ref all.modelTemplates, minSize: 42, (ref ModelTemplate template) => Template(s, template ??= new()));
        if (version < 2) return;

        all.transformTable ??= new();
        s.Values(ref all.transformTable.scalings);
        s.Values(ref all.transformTable.rotations);
        // This must run after all templates are read, because the number of pairs in a set comes
        // from its positions. A set with 3 children takes 3 pairs of scaling and rotation index.
        // The sets follow in the order of their templates.
        foreach (var set in all.modelTemplates.SelectMany(template => template.childrenTemplates))
        {
            (short Scaling, short Rotation)[] shapes = [.. set.childrenTemplateScalingIndex.Zip(set.childrenTemplateRotationIndex)];
            s.ValuesOf(set.childrenTemplatePosition.Length, ref shapes);
            set.childrenTemplateScalingIndex = Array.ConvertAll(shapes, shape => shape.Scaling);
            set.childrenTemplateRotationIndex = Array.ConvertAll(shapes, shape => shape.Rotation);
        }
    }

    static void Template(MapStream s, ModelTemplate template)
    {
        Id(s, template);
        s.Box(ref template.bounds);
        s.Text(ref template.templatePath);
        s.Flag(ref template.isTileModelTemplate);
        // The flag must come first, because it decides whether a list of children follows in the
        // file.
        if (template.isTileModelTemplate)
        {
            s.Items(ref template.childrenTemplates, sizeof(int), (ref ModelTemplateChildrenTemplateInfo set) =>
                Children(s, set ??= new()));
        }

        s.Values(ref template.lodInfo.lodTemplatePathIndices);
        s.Values(ref template.lodInfo.existedLODs);
        s.Flag(ref template.preload);
    }

    static void Children(MapStream s, ModelTemplateChildrenTemplateInfo set)
    {
        // There may be tens of thousands, so they are read in one piece.
        ChildRecord[] children = [.. Enumerable.Range(0, set.childrenTemplatePosition.Length).Select(RecordOf)];
        s.Values(ref children);
        // When writing, the set must stay as it is: the lines below would reset its scaling and
        // rotation indices to zero before Templates writes them.
        if (!s.IsReading) return;

        // The file has 32-bit numbers here, but the set keeps paths in 16 bits and types in 8, so
        // types must lie between 0 and 255.
        set.childrenTemplatePathIndices = Array.ConvertAll(children, child => (short)child.Path);
        set.childrenTemplateTileObjectType = Array.ConvertAll(children, child => (byte)child.Type);
        set.childrenTemplateBounds = Array.ConvertAll(children, child => Rect.Between(child.Min, child.Max));
        set.childrenTemplatePosition = Array.ConvertAll(children, child => child.Position);
        // Both index arrays need one entry per child, because Templates zips them into pairs. In a
        // version 1 file nothing replaces these zeros.
        set.childrenTemplateScalingIndex = new short[children.Length];
        set.childrenTemplateRotationIndex = new short[children.Length];

        ChildRecord RecordOf(int i) => new(
            set.childrenTemplatePathIndices[i], set.childrenTemplateBounds[i].Min, set.childrenTemplateBounds[i].Max,
            set.childrenTemplateTileObjectType[i], set.childrenTemplatePosition[i], Vector3.One, Quaternion.Identity);
    }

    /// <summary>An object on a tile, as stored in the file. Scale and rotation are ignored: version 2 has a table for them.</summary>
    readonly record struct ChildRecord(int Path, Vector2 Min, Vector2 Max, int Type, Vector3 Position, Vector3 Scale, Quaternion Rotation);

    /// <summary>
    /// The section is stored in passes: all groups with their paths, then the pictures of all
    /// groups, then all ids. The later passes have no group count of their own and rely on the
    /// array from the first.
    /// </summary>
    static void GroundTemplates(MapStream s, GridwrightData data)
    {
        int version = VersionOf(s, newest: 3);
        // A reference to the field, so that an array assigned by the stream reaches both the
        // manager and the loops below.
        ref var groups = ref data.terrainTemplateManager.groups;
        s.Items(ref groups, sizeof(int), (ref TemplateGroup group) =>
        {
            group ??= new();
            s.Items(ref group.templatePaths, sizeof(int), (ref TemplateSubGroup shape) =>
            {
                shape ??= new();
                s.Text(ref shape.templatePath);
            });
        });

        if (version >= 2)
        {
            foreach (var group in groups) TilePictures(s, group);
        }

        for (int i = 0; i < groups.Length; i++)
        {
            if (version >= 3)
                s.Value(ref groups[i].id);
            else
                groups[i].id = i;
        }
    }

    /// <summary>
    /// The file has its own count of picture sets, which may be lower than the number of tiles.
    /// With 3 tiles and 2 sets, the last tile keeps the pictures it has; a fourth set would have no
    /// tile to go to, so it is refused.
    /// </summary>
    static void TilePictures(MapStream s, TemplateGroup group)
    {
        int count = s.Count(group.templatePaths.Length, sizeof(int));
        if (count > group.templatePaths.Length)
            throw new InvalidDataException("It has more sets of tile pictures than tiles.");

        for (int i = 0; i < count; i++) s.Texts(ref group.templatePaths[i].subGroupTemplatePaths);
    }

    static void Camera(MapStream s, GridwrightData data)
    {
        // The result isn't needed, but the call must stay, because it moves the stream past the
        // version.
        VersionOf(s, newest: 1);
        var camera = data.map.camera;
        s.Value(ref camera.position);
        s.Value(ref camera.rotation);
        s.Flag(ref camera.orthographic);
        s.Value(ref camera.orthongonalSize);
        s.Value(ref camera.verticalFov);
    }

    static void Plugins(MapStream s, GridwrightData data)
    {
        VersionOf(s, newest: 1);
        string[] names = [.. data.pluginList.pluginLayerNames];
        s.Texts(ref names);
        data.pluginList.pluginLayerNames = [.. names];
    }

    static void LocalObstacles(MapStream s, GridwrightData data)
    {
        VersionOf(s, newest: 1);
        var obstacles = data.localObstacleManager;
        s.Value(ref obstacles.regionWidth);
        s.Value(ref obstacles.regionHeight);
        s.Values(ref obstacles.tiles);
        // The smallest obstacle is an id and the lengths of two empty arrays, 4 bytes each.
        s.Items(ref obstacles.obstacles, 3 * sizeof(int), (ref MapTemplateObstacle obstacle) =>
        {
            obstacle ??= new();
            s.Value(ref obstacle.id);
            s.Values(ref obstacle.vertices);
            s.Values(ref obstacle.triangleIndices);
        });
        s.Text(ref obstacles.obstacleMaterialPath);
    }

    static void GlobalObstacles(MapStream s, GridwrightData data)
    {
        int version = VersionOf(s, newest: 2);
        var obstacles = data.globalObstacleManager;
        s.Text(ref obstacles.obstacleMaterialPath);
        s.Values(ref obstacles.obstacleVertices);
        s.Values(ref obstacles.obstacleIndices);
        if (version < 2) return;

        s.Values(ref obstacles.gridObstacles);
        s.Value(ref obstacles.gridSize);
    }

    static void Collider(MapStream s, GridwrightData data)
    {
        VersionOf(s, newest: 1);
        if (!FlagOf(s, value: true)) return;

        s.Values(ref data.cameraCollider.vertices);
        s.Values(ref data.cameraCollider.indices);
    }

    static void Regions(MapStream s, GridwrightData data)
    {
        VersionOf(s, newest: 1);
        // This section is required even for a map without regions, which stores just the version
        // and a false flag. The setting then stays null.
        if (!FlagOf(s, data.gridRegionSetting != null)) return;

        var regions = data.gridRegionSetting ??= new();
        s.Value(ref regions.gridWidth);
        s.Value(ref regions.gridHeight);
        s.Value(ref regions.horizontalGridCount);
        s.Value(ref regions.verticalGridCount);

        // The file stores these bytes as an array of 16-bit numbers.
        short[] pairs = MemoryMarshal.Cast<byte, short>(regions.gridData).ToArray();
        // Only whole pairs of bytes are converted, so gridData needs an even length: 6 bytes
        // become 3 numbers and then 6 bytes again.
        s.Values(ref pairs);
        regions.gridData = MemoryMarshal.AsBytes(pairs.AsSpan()).ToArray();
        s.Items(ref regions.templates, minSize: 5, (ref GridRegionTemplate template) =>
        {
            s.ByteColor(ref template.color);
            s.Value(ref template.type);
        });
    }

    /// <summary>
    /// Reads the version of a section, or writes the newest one. If a file's section is newer, only the known fields are read.
    /// </summary>
    static int VersionOf(MapStream s, int newest)
    {
        int version = newest;
        // A file with version 7 where 5 is the newest returns 7, which passes all the checks for
        // known fields.
        s.Value(ref version);
        return version;
    }

    /// <summary>Reads a flag, or writes the given one. Many flags define whether the next item is present in the file.</summary>
    static bool FlagOf(MapStream s, bool value)
    {
        s.Flag(ref value);
        return value;
    }

    static void Id(MapStream s, BaseObject record)
    {
        int id = record.id;
        s.Value(ref id);
        // SetID also registers the record for FindObject, which passing the field itself to the
        // stream would not do. Writing registers nothing.
        if (s.IsReading) record.SetID(id);
    }
}
