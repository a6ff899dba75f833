/*
 * Turns the data of the map's file into the objects that the layers share: the view, the map data
 * with its levels of detail, the model and terrain templates, and the cull grid. Load is the entry
 * point and has to run before the other public methods here, because they work on the data and the
 * view that it creates. Its helper LoadMapData creates the data first, then fills the template
 * managers inside it, and preloads last, when the templates are known.
 */
using Skeln.Map.config;

namespace Skeln.Map;

partial class Map
{
    /// <summary>Creates the view, and loads the data that all layers share.</summary>
    public void Load(GridwrightData editorData, MapCameras camera, Vector3 viewCenter, Rect viewport)
    {
        this.viewport = viewport;
        originalViewport = viewport;
        view = new(viewCenter, camera);
        LoadMapData(editorData, viewCenter);
        // Has to follow LoadMapData, because the map's width and height are read from the data,
        // which is null until then.
        cullManager = new(origin, CullGridSize, mapWidth, mapHeight, updateDeltaDistanceThreshold: 0);
    }

    /// <summary>Returns null if there is already a template for this path.</summary>
    public ModelTemplate? AddModelTemplate(
        string templatePath, Rect bounds, bool isTileModelTemplate, List<List<ModelTemplate>> childrenModelTemplates,
        List<List<ChildTemplateTransform>> childTemplateTransforms, ModelTemplateLODInfo? lodInfo, int id, bool preload)
    {
        if (FindModelTemplate(templatePath) != null) return null;

        // An id of 0 means that the template has none yet. The new id is only taken after the
        // duplicate check, so a rejected path doesn't use one up.
        if (id == 0) id = nextCustomObjectID;
        var template = new ModelTemplate(
            id, templatePath, bounds, isTileModelTemplate, childrenModelTemplates, childTemplateTransforms, lodInfo, preload);
        data.AddModelTemplate(template);
        return template;
    }

    /// <summary>Loads the templates that the map's file marks for preloading, so that they aren't read from disk during a flight.</summary>
    /// <param name="instantiate">Whether to put one object of each template into the pool as well.</param>
    public void PreloadUsedTemplates(bool instantiate)
    {
        HashSet<string> met = [];
        foreach (var template in data.modelTemplateManager.modelTemplates.Values.Where(template => template.preload))
        {
            // A template with a level count of 0 still gets one pass, for level 0. With a count of
            // 3, the passes are 0, 1 and 2.
            for (int lod = 0; lod < Math.Max(1, template.lodCount); lod++)
            {
                Preload(template.GetLODTemplatePath(lod));
                foreach (var child in template.GetChildrenModelTemplates(lod))
                    Preload(child.GetLODTemplatePath(0));
            }
        }

        void Preload(string path)
        {
            // The order of these conditions matters. A path that was already met is skipped
            // without another load, and the template is loaded before the flag is checked, so it
            // is loaded even if no object is wanted.
            if (!met.Add(path) || MapModuleResourceMgr.LoadTemplate(path) == null || !instantiate) return;

            view.reusableSceneObjectPool.Release(path, view.LoadSceneObject(path));
        }
    }

    /// <summary>Replaces a template. Objects that are already visible only change if they are on a model layer.</summary>
    public void ReplaceModelTemplateTemplate(string oldTemplatePath, string newTemplatePath)
    {
        if (oldTemplatePath == newTemplatePath) return;

        data.modelTemplateManager.ReplaceModelTemplateTemplate(oldTemplatePath, newTemplatePath);
        foreach (var layer in mapLayers) layer.GetLayerView()?.ReloadVisibleViews();
        // Comes after the reload, so that any models which the reload returns to the pool under
        // the old path are cleared too.
        view.reusableSceneObjectPool.Clear(oldTemplatePath);
    }

    void LoadMapData(GridwrightData editorData, Vector3 viewCenter)
    {
        dataFolder = editorData.setting.dataFolder;
        var table = editorData.modelTemplates.transformTable;
        transformTable = table == null ? null : new(table.scalings, table.rotations);
        // Must exist before the templates are loaded, because they are looked up and stored in it.
        // The levels only need the file and the camera setting.
        data = new(editorData, LevelsOf(editorData.map.lodConfig), viewCenter);
        LoadModelTemplates(editorData.modelTemplates);
        LoadTerrainTemplateManager(editorData.terrainTemplateManager);
        PreloadUsedTemplates(instantiate: false);
    }

    /// <summary>The first level starts at the camera's minimum height, regardless of the file.</summary>
    MapLODManager LevelsOf(MapLODConfig levels)
    {
        return new([.. levels.lods.Select(LevelOf)]);

        MapLODManager.LOD LevelOf(MapLOD level, int place)
        {
            // If the file has the heights 50 and 200 and the camera's minimum is 30, the levels
            // start at 30 and 200. Without a camera setting, the first one starts at 0.
            float height = place == 0 ? GetCameraMoveHeightRange().X : level.cameraHeight;
            return new("", height, level.showTerritory);
        }
    }

    void LoadModelTemplates(ModelTemplates section)
    {
        // Tiles share the templates of their children.
        Dictionary<string, ModelTemplate> children = new(1000);
        foreach (var record in section.modelTemplates)
        {
            // Both lists get one entry per set, in the file's order, so the same index in each
            // refers to the same set of children.
            List<List<ModelTemplate>> templates = [];
            List<List<ChildTemplateTransform>> places = [];
            foreach (var set in record.childrenTemplates)
            {
                var paths = set.childrenTemplatePathIndices.Select(path => section.stringTables[path]);
                templates.Add([.. paths.Select((path, i) => ChildOf(path, set.childrenTemplateBounds[i]))]);
                places.Add([.. Enumerable.Range(0, set.childrenTemplatePosition.Length).Select(i => TransformOf(set, i))]);
            }

            var bounds = Rect.Between(record.bounds.Min.XZ, record.bounds.Max.XZ);
            var levels = TemplateLevelsOf(record.lodInfo, section.stringTables);
            // The result is ignored: if two records have the same path, the first one stays and
            // the second is dropped.
            AddModelTemplate(
                record.templatePath, bounds, record.isTileModelTemplate, templates, places, levels, record.id, record.preload);
        }

        ModelTemplate ChildOf(string path, Rect bounds)
        {
            // A shared child keeps the bounds of its first occurrence. The bounds of each further
            // occurrence are still kept, in its ChildTemplateTransform.
            if (children.TryGetValue(path, out var existing)) return existing;

            var child = new ModelTemplate(nextCustomObjectID, path, bounds);
            children[path] = child;
            return child;
        }
    }

    void LoadTerrainTemplateManager(TemplateManager section)
    {
        foreach (var group in section.groups)
        {
            for (int shape = 0; shape < group.templatePaths.Length; shape++)
            {
                var pictures = group.templatePaths[shape];
                data.terrainTemplateManager.SetGroupTemplateByID(group.id, shape, 0, pictures.templatePath);
                // Entry 0 of the sub-group paths is never read, because index 0 is the shape's own
                // path. With three entries, only 1 and 2 are taken from the array.
                for (int i = 1; i < pictures.subGroupTemplatePaths.Length; i++)
                    data.terrainTemplateManager.SetGroupTemplateByID(group.id, shape, i, pictures.subGroupTemplatePaths[i]);
            }
        }
    }

    /// <summary>
    /// The arrays of a set are parallel. The caller counts by the positions, so the others must be
    /// at least as long.
    /// </summary>
    static ChildTemplateTransform TransformOf(ModelTemplateChildrenTemplateInfo set, int i) => new(
        set.childrenTemplatePosition[i], set.childrenTemplateBounds[i], set.childrenTemplateScalingIndex[i],
        set.childrenTemplateRotationIndex[i], (TileObjectType)set.childrenTemplateTileObjectType[i]);

    /// <summary>
    /// The file stores the paths as indices into its string table. They are resolved here, so the
    /// result no longer depends on the table.
    /// </summary>
    static Skeln.Map.ModelTemplateLODInfo TemplateLevelsOf(config.ModelTemplateLODInfo levels, string[] paths) =>
        new([.. levels.existedLODs], [.. levels.lodTemplatePathIndices.Select(path => paths[path])]);
}
