namespace Skeln.Map;

/// <summary>Gives an animated figure of the map the animator that fits, and updates that once a frame.</summary>
public sealed partial class AnimatorWrapper : Component
{
    /// <summary>Lets a shader mix two clips.</summary>
    internal const string BlendingKeyword = "ENABLE_SKIN_ANIM_BLENDING";

    static GlobalAnimationBlendingState globalAnimationBlendingState;

    /// <summary>Plays baked clips in place of moving the bones.</summary>
    public bool useCustomAnimator;

    public BakedAnimationData? animationData;

    /// <summary>The path of <see cref="animationData"/>.</summary>
    public string animationDataPath = "";

    /// <summary>Null until the component has been created.</summary>
    public AnimatorBase? animator { get; private set; }

    /// <summary>Holds for all figures, from the next frame on.</summary>
    public static void SetGlobalAnimationBlendingState(GlobalAnimationBlendingState state) => globalAnimationBlendingState = state;

    public void SetAnimationData(BakedAnimationData data, string path)
    {
        animationData = data;
        animationDataPath = path;
    }

    /// <summary>Animates the figure by its bones, whatever its template says.</summary>
    public void InitInGame() => Use(new HostAnimator(SceneObject));

    /// <summary>Renderers that share their materials change together.</summary>
    public void ApplyAnimationBlendingStateChange(bool enable)
    {
        foreach (var tag in SceneObject.AllBelow<RendererTag>(inactive: true))
        {
            foreach (var material in tag.SceneObject.Get<MeshRenderer>().Materials)
                material.Values.Switch(BlendingKeyword, enable);
        }
    }

    /// <summary>Changes the kind of animator without starting the new one, for tools that build a template.</summary>
    public void InitInEditor(bool useCustomAnimator, SceneObject sceneObject)
    {
        if (this.useCustomAnimator == useCustomAnimator) return;

        this.useCustomAnimator = useCustomAnimator;
        animator = Create(sceneObject);
    }

    protected override void OnCreate() => Use(Create(SceneObject));
    protected override void OnDisable() => animator?.OnDisable();
    protected override void OnDestroy() => animator?.OnDestroy();

    protected override void OnUpdate()
    {
        if (animator!.Update(globalAnimationBlendingState))
            ApplyAnimationBlendingStateChange(animator.enableAnimationBlending);
    }

    AnimatorBase Create(SceneObject figure) => useCustomAnimator ? new CustomAnimator(figure) : new HostAnimator(figure);

    void Use(AnimatorBase chosen)
    {
        animator = chosen;
        chosen.OnEnable();
    }
}
