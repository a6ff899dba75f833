namespace Dizi.UI;

/// <summary>A health bar that floats above a unit, and disappears some time after its last update.</summary>
public sealed class LevelBlood : Component
{
    const float FlashSeconds = .25f;

    static readonly Vector3 lift = new(0, .5f, 0);

    public RectTransform Tran, BaseTran;
    public Slider BloodSlider;

    float autoHideTime = 1;
    float lastRefresh;

    /// <summary>Set by the first flash.</summary>
    Color? ownColor;

    Image Fill => BloodSlider.FillPart!.SceneObject.Get<Image>();

    public SceneObject? Target { get; set; }
    public UILevelBlood.BloodType Type { get; set; }

    public void Show()
    {
        RefreshTime();
        if (Target != null) SceneObject.Active = true;
    }

    public void Hide()
    {
        Tween.KillAll(this);
        if (ownColor is { } color) Fill.Color = color;
        SceneObject.Active = false;
    }

    public void UpdateBlood(float ratio) => BloodSlider.Value = ratio;

    /// <summary>Turns the bar white for a moment.</summary>
    public void Flash()
    {
        Tween.KillAll(this);
        ownColor ??= Fill.Color;
        var color = ownColor.Value;
        Tween.Run(this, FlashSeconds, part => Fill.Color = Color.Lerp(Color.White, color, (float)part));
    }

    /// <param name="seconds">If 0 or less, the bar doesn't expire.</param>
    public void SetAutoHide(float seconds) => autoHideTime = seconds;

    public void RefreshTime() => lastRefresh = Clock.Time;

    protected override void OnLateUpdate()
    {
        bool expired = autoHideTime > 0 && lastRefresh + autoHideTime < Clock.Time;
        bool isTargetShown = Target.Alive is { IsActiveInScene: true };
        if (expired || !isTargetShown || GameInstance.MainCamera.Alive is not { Enabled: true } camera)
        {
            Hide();
            return;
        }

        var seen = camera.WorldToScreen(PositionAbove(Target!)).XY;
        if (BaseTran.ScreenToLocal(seen, GameInstance.UICamera, out var place)) Tran.LocalPosition = new(place, 0);
    }

    /// <summary>Returns a place just above the head, however large the figure is drawn.</summary>
    static Vector3 PositionAbove(SceneObject target)
    {
        var place = target.Transform.Position + lift;
        return target.Parent.Alive?.Find<SpriteRenderer>() is { } figure
            ? Vector3.Lerp(figure.Transform.Position, place, figure.Zoom)
            : place;
    }
}
