/*
 * Builds a mesh object for the obstacles of a tile and recycles it through one stack per template
 * id. Require pops an idle view or builds a new one, and Release pushes it back. Views on loan
 * aren't tracked, so OnDestroy reaches only those that were released.
 */
namespace Skeln.Map;

/// <summary>Shows obstacles. Views that are no longer in use are kept for the next tile with the same template.</summary>
public sealed class MapLocalObstacleViewer(string materialPath)
{
    readonly Dictionary<int, Stack<SceneObject>> poolObjects = [];

    public string obstacleMaterialPath => materialPath;

    /// <summary>
    /// A pooled view comes back as it was released, which the manager does after hiding and
    /// detaching it, so the caller must activate it and set its parent.
    /// </summary>
    public SceneObject Require(int modelTemplateID, MapLocalObstacleTileData tileData) =>
        poolObjects.TryGetValue(modelTemplateID, out var idle) && idle.TryPop(out var view) ? view : CreateObstacleView(tileData);

    public void Release(int modelTemplateID, SceneObject view) => poolObjects.GetOrAdd(modelTemplateID).Push(view);

    public SceneObject CreateObstacleView(MapLocalObstacleTileData tileData)
    {
        var view = new SceneObject("Obstacle View");
        var renderer = view.Add<MeshRenderer>();
        renderer.Mesh = new("Obstacles") { Vertices = tileData.vertices, Uv = tileData.uvs, Triangles = tileData.triangles };
        renderer.Materials = [ObstacleMaterial.Load(materialPath)];
        return view;
    }

    public void OnDestroy()
    {
        foreach (var view in poolObjects.Values.SelectMany(idle => idle)) view.Destroy();
        poolObjects.Clear();
    }
}

static class ObstacleMaterial
{
    /// <summary>
    /// Created on first need and then shared, so changing it affects each view that uses it.
    /// </summary>
    static Material? veil;

    /// <summary>Returns a translucent reddish material if the file is missing.</summary>
    public static Material Load(string path)
    {
        if (path != "" && MapModuleResourceMgr.LoadMaterial(path).Alive is { } material) return material;
        if (veil == null)
            veil = new(Shader.Find("Sprites/Default")!) { Name = "Obstacles", Color = new(.8f, .23f, .18f, .45f) };
        return veil;
    }
}
