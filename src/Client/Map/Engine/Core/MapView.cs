namespace Skeln.Map;

/// <summary>A map's root in the scene, its camera, and the pool of its objects.</summary>
public sealed class MapView
{
    public MapView(Vector3 viewCenter, MapCameras camera)
    {
        this.camera = camera;
        root = new(Map.currentMap!.name);

        this.viewCenter = new("View Center", root) { Active = false };
        this.viewCenter.Transform.Position = viewCenter;
        AddMarker(this.viewCenter);

        reusableSceneObjectPool = new(LoadSceneObject);
        modelTemplateRenderToTextureSceneObjectManager = new(root);
    }

    public SceneObject root { get; }

    /// <summary>Marks the centre of the view, for map developers.</summary>
    public SceneObject viewCenter { get; }

    public MapCameras camera { get; set; }
    public SceneObjectPool reusableSceneObjectPool { get; }
    public ModelTemplateRenderToTextureSceneObjectManager modelTemplateRenderToTextureSceneObjectManager { get; }
    public FakeTemplateManager fakeTemplateManager { get; } = new();

    public void SetActive(bool active) => root.Active = active;
    public void SetViewCenterActive(bool active) => viewCenter.Active = active;

    public void MoveViewport(Vector3 offset, bool moveCamera)
    {
        if (moveCamera) camera.transform.Position += offset;
        viewCenter.Transform.Position += offset with { Y = 0 };
    }

    /// <summary>
    /// Loads a template, which may be composed of others. If it is missing, returns an object named after the path, which is only visible
    /// while the map is being edited.
    /// </summary>
    public SceneObject LoadSceneObject(string path)
    {
        if (path == MapCoreDef.DUMMY_OBJECT_NAME) return new("Dummy");
        if (path == "") return CreatePlaceholder(path);
        return MapModuleResourceMgr.LoadSceneObject(path).Alive ?? fakeTemplateManager.LoadSceneObject(path).Alive
            ?? CreatePlaceholder(path);
    }

    public void OnDestroy()
    {
        reusableSceneObjectPool.OnDestroy();
        fakeTemplateManager.OnDestroy();
        modelTemplateRenderToTextureSceneObjectManager.OnDestroy();
        root.Destroy();
    }

    static void AddMarker(SceneObject center)
    {
        var mark = center.Add<DrawBounds>();
        mark.bounds = new(default, 2 * Vector3.One);
        mark.worldSpace = false;
        mark.color = Color.Black;
        mark.width = .15f;
    }

    static SceneObject CreatePlaceholder(string path)
    {
        const float size = 10;
        var standIn = new SceneObject(path);
        if (Map.currentMap is not { isEditorMap: true }) return standIn;

        var box = standIn.Add<DrawBounds>();
        box.bounds = new(default, new(size));
        box.worldSpace = false;
        return standIn;
    }
}
