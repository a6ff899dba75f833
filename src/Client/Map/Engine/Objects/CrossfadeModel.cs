namespace Skeln.Map;

/// <summary>
/// Shows two levels of a template at once. While the camera rises from one height to another, the old level fades into the new one. If both
/// levels are the same, it is simply shown.
/// </summary>
public sealed class CrossfadeModel : ModelBase
{
    const float MinChange = .0001f;

    static readonly ShaderKey alpha = "_Alpha";
    static readonly ObjectPool<CrossfadeModel> pool = new(1000, () => new());
    static readonly List<CrossfadeModel> activeModels = [];
    static float lastUpdateCameraHeight;

    readonly FadingLevel currentLOD = new(), newLOD = new();
    float lowerHeight, upperHeight;

    /// <summary>The part of the new level that is hidden once the old one has faded out.</summary>
    SceneObject? hideLastLOD;

    bool IsFading => newLOD.Shown != null;

    /// <param name="keepOldLOD">If false, the new level fades in without the old one.</param>
    public static CrossfadeModel Require(
        ModelTemplate template, int curLOD, int newLOD, float lowerHeight, float upperHeight, bool keepOldLOD, Vector3 position,
        Vector3 scale, Quaternion rotation)
    {
        var model = pool.Require();
        var root = Instances.Require(MapCoreDef.DUMMY_OBJECT_NAME, position, scale, rotation);
        model.sceneObject = root;
        model.lowerHeight = lowerHeight;
        model.upperHeight = upperHeight;
        if (newLOD != curLOD)
        {
            model.newLOD.Show(template.GetLODTemplatePath(newLOD), root);
            model.hideLastLOD = model.newLOD.Shown!.FindBelow<HideLastLOD>(inactive: true)?.SceneObject;
            activeModels.Add(model);
        }

        if (keepOldLOD) model.currentLOD.Show(template.GetLODTemplatePath(Math.Max(curLOD, 0)), root);
        model.Update(MapCameraMgr.currentCameraHeight);
        return model;
    }

    /// <summary>Called once per frame. Does nothing while the camera height stays the same.</summary>
    public static void UpdateAll(float cameraHeight)
    {
        if (MathF.Abs(cameraHeight - lastUpdateCameraHeight) < MinChange) return;

        lastUpdateCameraHeight = cameraHeight;
        foreach (var model in activeModels) model.Update(cameraHeight);
    }

    /// <summary>Clears the list of models. Called when their map is unloaded.</summary>
    public static void Clear() => activeModels.Clear();

    public void Update(float cameraHeight)
    {
        if (!IsFading) return;

        float share = Math.Clamp((cameraHeight - lowerHeight) / (upperHeight - lowerHeight), 0, 1);
        hideLastLOD.Alive?.Active = share < 1;
        currentLOD.SetAlpha(1 - share);
        newLOD.SetAlpha(share);
    }

    public override void Release()
    {
        activeModels.Remove(this);
        hideLastLOD.Alive?.Active = true;
        hideLastLOD = null;
        currentLOD.ReturnToPool();
        newLOD.ReturnToPool();
        ReturnToPool(MapCoreDef.DUMMY_OBJECT_NAME, sceneObject);
        sceneObject = null;
        pool.Release(this);
    }

    /// <summary>One of the two levels.</summary>
    sealed class FadingLevel
    {
        readonly List<Renderer> renderers = [];
        string templatePath = "";

        public SceneObject? Shown { get; private set; }

        public void Show(string path, SceneObject root)
        {
            templatePath = path;
            Shown = Instances.Require(path, default, Vector3.One, Quaternion.Identity);
            Shown.SetParent(root, keepPlace: false);
            Shown.AllBelow(renderers);
        }

        /// <summary>
        /// Sets the value on these renderers only, not on the materials, because other objects may use the same template.
        /// </summary>
        public void SetAlpha(float value)
        {
            foreach (var renderer in renderers)
                if (renderer != null) renderer.Values.Set(alpha, value);
        }

        public void ReturnToPool()
        {
            SetAlpha(1);
            ModelBase.ReturnToPool(templatePath, Shown);
            renderers.Clear();
            Shown = null;
        }
    }
}

/// <summary>Marks the part of a model that a <see cref="CrossfadeModel"/> hides once the previous level has faded out.</summary>
public sealed class HideLastLOD : Component;
