namespace Platform;

/// <summary>The scenes of content/Scenes. Adding a scene that is already loaded has no effect.</summary>
public static class Scenes
{
    /// <summary>
    /// Never finishes within the current frame. If <paramref name="add"/> is false, it replaces everything that isn't kept.
    /// </summary>
    public static Loading Load(string name, bool add = true)
    {
        var loading = new Loading();
        loading.After(Task.CompletedTask, Begin);
        return loading;

        void Begin()
        {
            if (Template(name) is not { } scene)
            {
                loading.Fail($"There is no scene \"{name}\".");
                return;
            }

            loading.Progress = .5f;
            loading.After(AssetReader.Prepare(scene), () => Show(scene), later: false);
        }

        void Show(SceneObject scene)
        {
            Enter(scene, name, add);
            loading.Finish();
        }
    }

    /// <summary>
    /// Reads the scene and creates a first copy, which is the slow one, so that loading it later is fast. Works without a window.
    /// </summary>
    public static void Prepare(string name) => Template(name)?.CloneDetached().DestroyNow();

    public static void LoadNow(string name, bool add = true)
    {
        if (Template(name) is { } scene) Enter(scene, name, add);
    }

    /// <summary>
    /// Finds an active object by its name or the end of its path. A path that begins with "/" begins at a root. Null if there is none.
    /// </summary>
    public static SceneObject? Find(string path)
    {
        bool fromRoot = path.StartsWith('/');
        string[] steps = path.TrimStart('/').Split('/', 2);
        string rest = steps.Length == 2 ? steps[1] : "";
        return Active()
            .Where(node => node.Name == steps[0] && (node.Parent is null || !fromRoot))
            .Select(node => node.FindChild(rest))
            .FirstOrDefault(found => found is { IsActiveInScene: true });
    }

    /// <summary>The first active object with the tag.</summary>
    public static SceneObject? FindTagged(string tag) => Active().FirstOrDefault(node => node.Tag == tag);

    /// <summary>Empty if the scene isn't loaded.</summary>
    public static IReadOnlyList<SceneObject> Roots(string scene) => World.Roots.FindAll(root => root.Scene == scene);

    static SceneObject? Template(string name)
    {
        var scene = Content.Load<SceneObject>($"Scenes/{name}.xml");
        if (scene == null) Log.Error($"Scenes/{name}.xml: the scene doesn't exist");
        return scene;
    }

    static void Enter(SceneObject scene, string name, bool add)
    {
        if (!add)
        {
            foreach (var root in World.Roots.FindAll(root => !root.IsKept)) root.DestroyNow();
        }

        if (Roots(name).Count > 0) return;

        var holder = scene.CloneDetached();
        foreach (var root in holder.Children) root.Scene = name;
        holder.ReleaseChildren();
    }

    static IEnumerable<SceneObject> Active()
    {
        var waiting = new Stack<SceneObject>(Enumerable.Reverse(World.Roots));
        while (waiting.TryPop(out var node))
        {
            if (!node.IsActiveInScene) continue;

            yield return node;
            for (int i = node.Children.Count - 1; i >= 0; i--) waiting.Push(node.Children[i]);
        }
    }
}
