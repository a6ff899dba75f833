namespace Skeln.Map;

/// <summary>Creates the right animator for a figure on the map and updates it once per frame.</summary>
public sealed partial class AnimatorWrapper : Component
{
    /// <summary>The shader keyword that enables the blending of two clips.</summary>
    internal const string BlendingKeyword = "ENABLE_SKIN_ANIM_BLENDING";

    static GlobalAnimationBlendingState globalAnimationBlendingState;

    /// <summary>Plays baked clips instead of moving the bones.</summary>
    public bool useCustomAnimator;

    public BakedAnimationData? animationData;

    /// <summary>The path of <see cref="animationData"/>.</summary>
    public string animationDataPath = "";

    /// <summary>Null until the component has been created.</summary>
    public AnimatorBase? animator { get; private set; }

    /// <summary>Applies to all figures with baked clips, from their next update on.</summary>
    public static void SetGlobalAnimationBlendingState(GlobalAnimationBlendingState state) => globalAnimationBlendingState = state;

    public void SetAnimationData(BakedAnimationData data, string path)
    {
        animationData = data;
        animationDataPath = path;
    }

    /// <summary>Animates the figure by its bones, regardless of the settings in its template.</summary>
    public void InitInGame() => Use(new HostAnimator(SceneObject));

    /// <summary>Also affects other renderers that share the same materials.</summary>
    public void ApplyAnimationBlendingStateChange(bool enable)
    {
        foreach (var tag in SceneObject.AllBelow<RendererTag>(inactive: true))
        {
            foreach (var material in tag.SceneObject.Get<MeshRenderer>().Materials)
                material.Values.Switch(BlendingKeyword, enable);
        }
    }

    /// <summary>Switches the type of animator without starting the new one.</summary>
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
