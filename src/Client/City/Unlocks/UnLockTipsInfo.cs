namespace UI.UnlockTips;

/// <summary>
/// The bubble over a locked plot of the merge field, which says when the plot opens. Stays within the screen, and disappears after three
/// seconds.
/// </summary>
public sealed class UnLockTipsInfo : Component
{
    const float Lifetime = 3;
    const float BodyHeight = 122;

    public Text unlockText;
    public RectTransform unlockpopopTr;

    float age;
    Action<SceneObject>? onEnd;

    /// <summary>
    /// How far a body with the given half width must be moved sideways to stay on the screen, if the bubble's tip is at
    /// <paramref name="x"/>.
    /// </summary>
    public static float ShiftAt(float x, float half, float screenWidth) =>
        x <= half ? half - x : Math.Clamp(screenWidth - half - x, -2 * half, 0);

    /// <param name="pos">Position within the panel that contains the bubble.</param>
    /// <param name="action">Called once, when the bubble's time is up or the player is on the world map.</param>
    public void InitTowerUnlockTipsInfo(Vector2 pos, int landID, MapLandType landType, Action<SceneObject> action)
    {
        onEnd = action;
        age = 0;
        Transform.LocalPosition = new Vector3(pos, 0);
        Transform.LocalScale = Vector3.One;

        // The text names the last stage that must be won before.
        unlockText.Value = LocalizationMgr.Format("DIZI_37", LandUnlocks.StageOf(landType, landID) - 1);
        RefreshPos();
    }

    public void RefreshPos()
    {
        if (GameInstance.UICamera.Alive is not { } camera) return;

        // The body's width is in design units, regardless of the window's size.
        float width = Screen.Units.X;
        float x = camera.WorldToScreen(Transform.Position).X * width / Screen.Width;
        unlockpopopTr.LocalPosition = new Vector3(ShiftAt(x, unlockpopopTr.Size.X / 2, width), BodyHeight, 0);
    }

    protected override void OnEnable() => RefreshPos();

    protected override void OnUpdate()
    {
        age += Clock.Delta;
        if (age < Lifetime && WorldSwitchMgr.I.ShowWorldType != WorldTypeEnum.WORLD) return;

        var due = onEnd;
        onEnd = null;
        due?.Invoke(SceneObject);
    }
}
