/*
 * Builds composite scene objects from files and caches one inactive template per path.
 * LoadSceneObject gives the caller an active clone, while LoadTemplate returns the shared template
 * itself, so changes to that affect later clones. Reading and saving both go through Describe,
 * which keeps the two directions in the same format.
 */
namespace Skeln.Map;

/// <summary>Creates templates that are composed of others. A file lists the parts with their position, rotation and scale.</summary>
public sealed class FakeTemplateManager
{
    readonly Dictionary<string, SceneObject> fakeTemplates = [];

    /// <summary>Returns a new instance, or null if there is no such file.</summary>
    public SceneObject? LoadSceneObject(string path)
    {
        // A cached template that is no longer alive gives null, just like a missing file.
        if (LoadTemplate(path).Alive is not { } template) return null;

        var instance = template.Clone();
        // The clone comes from an inactive template, so it must be switched on.
        instance.Active = true;
        return instance;
    }

    /// <summary>Skips missing parts. Returns null if there is no such file.</summary>
    public SceneObject? LoadTemplate(string path)
    {
        if (fakeTemplates.TryGetValue(path, out var existing)) return existing;
        // A missing file isn't cached, so the next call for this path tries again.
        if (MapModuleResourceMgr.ReadOnce(path) is not { } file) return null;

        var template = new SceneObject(Utils.GetPathName(path, includeExtension: false)) { Active = false };
        fakeTemplates[path] = template;
        foreach (var child in Read(file)) AddChild(template, child);
        return template;
    }

    public static byte[] Save(FakeTemplateInfo[] children) => MapStream.Write(s => Describe(s, ref children));

    /// <summary>
    /// Destroys the templates only. Clones that were handed out aren't tracked here and remain with
    /// their callers.
    /// </summary>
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

        // The parent is set first, because the stored position, rotation and scale are relative to
        // the template.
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

    /// <summary>
    /// The stream either fills the values or writes them, depending on how it was created. The
    /// order of the calls is the file format, so changing it makes existing files unreadable.
    /// </summary>
    static void Describe(MapStream s, ref FakeTemplateInfo[] children)
    {
        // Written as 0 and ignored when read, but it must stay so that the items start at the
        // right place.
        long head = 0;
        s.Value(ref head);
        s.Items(ref children, minSize: 64, (ref FakeTemplateInfo child) =>
        {
            string unused = "";
            // When reading, there may be no child yet, so a blank one supplies the starting
            // values.
            child ??= new("", default, Quaternion.Identity, Vector3.One, default);
            var (path, position, rotation, scale, bounds) = child;
            s.Value(ref position);
            s.Value(ref rotation);
            s.Value(ref scale);
            s.Text(ref unused);
            s.Text(ref path);
            s.Area(ref bounds);
            // The stream works on local copies, so a new record is needed to carry the values that
            // were read back into the array.
            child = new(path, position, rotation, scale, bounds);
        });
    }

    public sealed record FakeTemplateInfo(string path, Vector3 position, Quaternion rotation, Vector3 scale, Rect bounds);
}
