namespace UI.UnlockTips;

/// <summary>
/// The bubble over a locked land of the board that says when it opens. It keeps itself on the screen and ends after three seconds.
/// </summary>
public sealed class UnLockTipsInfo : Component
{
    const float AliveTime = 3;
    const float BodyHeight = 122;

    public Text unlockText;
    public RectTransform unlockpopopTr;

    float age;
    Action<SceneObject>? onEnd;

    /// <summary>How far a body of that half width moves sideways to stay on the screen, when its tip is at <paramref name="x"/>.</summary>
    public static float ShiftAt(float x, float half, float screenWidth) =>
        x <= half ? half - x : Math.Clamp(screenWidth - half - x, -2 * half, 0);

    /// <param name="pos">In the space of the panel that holds the bubble.</param>
    /// <param name="action">Told once, when the bubble has ended.</param>
    public void InitTowerUnlockTipsInfo(Vector2 pos, int landID, MapLandType landType, Action<SceneObject> action)
    {
        onEnd = action;
        age = 0;
        Transform.LocalPosition = new Vector3(pos, 0);
        Transform.LocalScale = Vector3.One;

        // The text names the last stage that must be won before.
        unlockText.Value = LocalizationMgr.Format("DIZI_37", LandOpenings.StageOf(landType, landID) - 1);
        RefreshPos();
    }

    public void RefreshPos()
    {
        if (GameInstance.UICamera.Alive is not { } camera) return;

        // The body is measured in pixels of the design, whatever the window's size.
        float width = Screen.Units.X;
        float x = camera.WorldToScreen(Transform.Position).X * width / Screen.Width;
        unlockpopopTr.LocalPosition = new Vector3(ShiftAt(x, unlockpopopTr.Size.X / 2, width), BodyHeight, 0);
    }

    protected override void OnEnable() => RefreshPos();

    protected override void OnUpdate()
    {
        age += Clock.Delta;
        if (age < AliveTime && WorldSwitchMgr.I.ShowWorldType != WorldTypeEnum.WORLD) return;

        var due = onEnd;
        onEnd = null;
        due?.Invoke(SceneObject);
    }
}
