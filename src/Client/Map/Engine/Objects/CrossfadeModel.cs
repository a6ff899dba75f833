namespace Skeln.Map;

/// <summary>Two levels of a template at once: while the camera rises from one height to another, the old one fades into the new one.</summary>
public sealed class CrossfadeModel : ModelBase
{
    const float SmallestChange = .0001f;

    static readonly ShaderKey alpha = "_Alpha";
    static readonly ObjectPool<CrossfadeModel> mPool = new(1000, () => new());
    static readonly List<CrossfadeModel> mActiveModels = [];
    static float mLastUpdateCameraHeight;

    readonly Half mCurrentLOD = new(), mNewLOD = new();
    float mLowerHeight, mUpperHeight;

    /// <summary>What the new level shows only until it has wholly taken over.</summary>
    SceneObject? mHideLastLOD;

    bool IsFading => mNewLOD.Shown != null;

    /// <param name="keepOldLOD">Else the old level isn't there, and the new one fades in alone.</param>
    public static CrossfadeModel Require(
        ModelTemplate template, int curLOD, int newLOD, float lowerHeight, float upperHeight, bool keepOldLOD, Vector3 position, Vector3 scale,
        Quaternion rotation)
    {
        var model = mPool.Require();
        var root = Instances.Require(MapCoreDef.DUMMY_OBJECT_NAME, position, scale, rotation);
        model.sceneObject = root;
        model.mLowerHeight = lowerHeight;
        model.mUpperHeight = upperHeight;
        if (newLOD != curLOD)
        {
            model.mNewLOD.Show(template.GetLODTemplatePath(newLOD), root);
            model.mHideLastLOD = model.mNewLOD.Shown!.FindBelow<HideLastLOD>(inactive: true)?.SceneObject;
            mActiveModels.Add(model);
        }

        if (keepOldLOD) model.mCurrentLOD.Show(template.GetLODTemplatePath(Math.Max(curLOD, 0)), root);
        model.Update(MapCameraMgr.currentCameraHeight);
        return model;
    }

    /// <summary>Once a frame. A still camera costs one comparison.</summary>
    public static void UpdateAll(float cameraHeight)
    {
        if (MathF.Abs(cameraHeight - mLastUpdateCameraHeight) < SmallestChange) return;

        mLastUpdateCameraHeight = cameraHeight;
        foreach (var model in mActiveModels) model.Update(cameraHeight);
    }

    /// <summary>With their map all go.</summary>
    public static void Clear() => mActiveModels.Clear();

    public void Update(float cameraHeight)
    {
        if (!IsFading) return;

        float share = Math.Clamp((cameraHeight - mLowerHeight) / (mUpperHeight - mLowerHeight), 0, 1);
        mHideLastLOD.Alive?.Active = share < 1;
        mCurrentLOD.SetAlpha(1 - share);
        mNewLOD.SetAlpha(share);
    }

    public override void Release()
    {
        mActiveModels.Remove(this);
        mHideLastLOD.Alive?.Active = true;
        mHideLastLOD = null;
        mCurrentLOD.GiveBack();
        mNewLOD.GiveBack();
        GiveBack(MapCoreDef.DUMMY_OBJECT_NAME, sceneObject);
        sceneObject = null;
        mPool.Release(this);
    }

    /// <summary>One of the two levels.</summary>
    sealed class Half
    {
        readonly List<Renderer> mRenderers = [];
        string mTemplatePath = "";

        public SceneObject? Shown { get; private set; }

        public void Show(string path, SceneObject root)
        {
            mTemplatePath = path;
            Shown = Instances.Require(path, default, Vector3.One, Quaternion.Identity);
            Shown.SetParent(root, keepPlace: false);
            Shown.AllBelow(mRenderers);
        }

        /// <summary>Of these renderers alone: others may show the same template at another height.</summary>
        public void SetAlpha(float value)
        {
            foreach (var renderer in mRenderers)
                if (renderer != null) renderer.Values.Set(alpha, value);
        }

        public void GiveBack()
        {
            SetAlpha(1);
            ModelBase.GiveBack(mTemplatePath, Shown);
            mRenderers.Clear();
            Shown = null;
        }
    }
}
