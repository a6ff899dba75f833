namespace Skeln.Map;

/// <summary>Makes templates out of others. A file lists these, each with its place, rotation and scale.</summary>
public sealed class FakeTemplateManager
{
    readonly Dictionary<string, SceneObject> fakeTemplates = [];

    /// <summary>A new instance; null for a path without such a file.</summary>
    public SceneObject? LoadSceneObject(string path)
    {
        if (LoadTemplate(path).Alive is not { } template) return null;

        var instance = template.Clone();
        instance.Active = true;
        return instance;
    }

    /// <summary>Leaves out templates that are missing. Null for a path without such a file.</summary>
    public SceneObject? LoadTemplate(string path)
    {
        if (fakeTemplates.TryGetValue(path, out var known)) return known;
        if (MapModuleResourceMgr.ReadOnce(path) is not { } file) return null;

        var template = new SceneObject(Utils.GetPathName(path, includeExtension: false)) { Active = false };
        fakeTemplates[path] = template;
        foreach (var child in Read(file)) AddChild(template, child);
        return template;
    }

    public static byte[] Save(FakeTemplateInfo[] children) => MapStream.Write(s => Describe(s, ref children));

    public void OnDestroy()
    {
        foreach (var template in fakeTemplates.Values) template.Alive?.Destroy();
        fakeTemplates.Clear();
    }

    static void AddChild(SceneObject template, FakeTemplateInfo child)
    {
        if (MapModuleResourceMgr.LoadSceneObject(child.path).Alive is not { } instance)
        {
            Log.Error($"child template {child.path} not found!");
            return;
        }

        instance.SetParent(template, keepPlace: false);
        instance.Transform.LocalPosition = child.position;
        instance.Transform.LocalRotation = child.rotation;
        instance.Transform.LocalScale = child.scale;
        instance.Active = true;
    }

    static FakeTemplateInfo[] Read(byte[] file)
    {
        FakeTemplateInfo[] children = [];
        Describe(MapStream.Read(file), ref children);
        return children;
    }

    static void Describe(MapStream s, ref FakeTemplateInfo[] children)
    {
        long head = 0;
        s.Value(ref head);
        s.Items(ref children, leastSize: 64, (ref FakeTemplateInfo child) =>
        {
            string unused = "";
            child ??= new("", default, Quaternion.Identity, Vector3.One, default);
            var (path, position, rotation, scale, bounds) = child;
            s.Value(ref position);
            s.Value(ref rotation);
            s.Value(ref scale);
            s.Text(ref unused);
            s.Text(ref path);
            s.Area(ref bounds);
            child = new(path, position, rotation, scale, bounds);
        });
    }

    /// <param name="bounds">The ground that it covers.</param>
    public sealed record FakeTemplateInfo(string path, Vector3 position, Quaternion rotation, Vector3 scale, Rect bounds);
}
