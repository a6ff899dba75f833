namespace Dizi.UI;

/// <summary>A bar that floats over its soldier, and hides itself a while after the last hit.</summary>
public sealed class LevelBlood : Component
{
    static readonly Vector3 lift = new(0, .5f, 0);

    public RectTransform Tran = null!, BaseTran = null!;
    public Slider BloodSlider = null!;

    float m_FAutoHideTime = 1, m_CurTime;

    public SceneObject? Target { get; set; }
    public UILevelBlood.BloodType Type { get; set; }

    public void Show()
    {
        RefreshTime();
        if (Target != null) SceneObject.Active = true;
    }

    public void Hide() => SceneObject.Active = false;
    public void UpdateBlood(float ratio) => BloodSlider.Value = ratio;

    /// <summary>With 0 or less it stays.</summary>
    public void SetAutoHide(float seconds) => m_FAutoHideTime = seconds;
    public void RefreshTime() => m_CurTime = Clock.Time;

    protected override void OnLateUpdate()
    {
        var camera = GameInstance.MainCamera;
        bool expired = m_FAutoHideTime > 0 && m_CurTime + m_FAutoHideTime < Clock.Time;
        if (expired || Target == null || !Target.IsActiveInScene || camera == null || !camera.Enabled)
            Hide();
        else if (BaseTran.ScreenToLocal(camera.WorldToScreen(Target.Transform.Position + lift).XY, GameInstance.UICamera, out var place))
            Tran.LocalPosition = new(place, 0);
    }
}
