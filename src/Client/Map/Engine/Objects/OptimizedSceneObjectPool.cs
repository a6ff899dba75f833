namespace Skeln.Map;

/// <summary>A pool that creates one hidden instance per template and level, and copies it.</summary>
/// <param name="createModel">Creates that instance from a template id and a level.</param>
/// <param name="alwaysUseLOD0Model">Whether all levels use the model of the first one.</param>
public sealed class OptimizedSceneObjectPool(Func<int, int, SceneObject?> createModel, bool alwaysUseLOD0Model = false)
{
    readonly Dictionary<(int Template, int Lod), Pool> objects = [];

    /// <param name="hasHeight">Whether the instance is for uneven ground. These are pooled separately.</param>
    public SceneObject? Require(int modelTemplateID, int lod, bool hasHeight)
    {
        if (!objects.TryGetValue((modelTemplateID, lod), out var pool))
        {
            int shownLOD = alwaysUseLOD0Model ? 0 : lod;
            pool = new(createModel(modelTemplateID, shownLOD));
            pool.Template.Alive?.Active = false;
            objects[(modelTemplateID, lod)] = pool;
        }

        var waiting = pool.Unused(hasHeight).TryPop(out var last) ? last : null;
        var instance = waiting.Alive ?? pool.Template.Alive?.Clone();
        instance.Alive?.Active = true;
        return instance;
    }

    public void Release(int modelTemplateID, int lod, SceneObject? model, bool hasHeight)
    {
        if (model == null || !objects.TryGetValue((modelTemplateID, lod), out var pool)) return;

        model.Active = false;
        pool.Unused(hasHeight).Push(model);
    }

    public void Clear(int modelTemplateID, int lod)
    {
        if (objects.Remove((modelTemplateID, lod), out var pool)) pool.Destroy();
    }

    public void Clear()
    {
        foreach (var pool in objects.Values) pool.Destroy();
        objects.Clear();
    }

    sealed class Pool(SceneObject? template)
    {
        readonly Stack<SceneObject> unusedObjects = [];
        readonly Stack<SceneObject> unusedObjectsWithHeight = [];

        public SceneObject? Template => template;

        public Stack<SceneObject> Unused(bool hasHeight) => hasHeight ? unusedObjectsWithHeight : unusedObjects;

        public void Destroy()
        {
            foreach (var instance in unusedObjects.Concat(unusedObjectsWithHeight)) instance.Destroy();
            template.Alive?.Destroy();
        }
    }
}
