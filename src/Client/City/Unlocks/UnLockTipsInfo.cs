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

    /// <summary>The stage that opens a tower land; land 1 is open from the start.</summary>
    public static int GetTowerInfo(int landID) => landID switch
    {
        0 => MetaConfig.TowerIDUnlockLevel[0],
        >= 2 and <= 5 => MetaConfig.TowerIDUnlockLevel[landID - 1],
        _ => 0,
    };

    /// <summary>The stage from which the board has so many soldier lands; 0 when it never has.</summary>
    public static int GetComposeInfo(int lands)
    {
        var first = CH<CR8Opensheet>.RawList().FirstOrDefault(row => row.SynthesisPosNum == lands);
        return first == null ? 0 : first.Id + 1;
    }

    /// <summary>How far a body of that half width moves sideways to stay on the screen, when its tip is at <paramref name="x"/>.</summary>
    public static float ShiftAt(float x, float half, float screenWidth)
    {
        if (x <= half) return half - x;
        return x >= screenWidth + half ? -2 * half : Math.Min(screenWidth - half - x, 0);
    }

    /// <param name="pos">In the space of the panel that holds the bubble.</param>
    /// <param name="action">Told once, when the bubble has ended.</param>
    public void InitTowerUnlockTipsInfo(Vector2 pos, int landID, MapLandType landType, Action<SceneObject> action)
    {
        onEnd = action;
        age = 0;
        Transform.LocalPosition = new Vector3(pos, 0);
        Transform.LocalScale = Vector3.One;
        if (landType == MapLandType.LAND_TOWER)
            unlockText.Value = LocalizationMgr.Format("DIZI_37", GetTowerInfo(landID) - 1);
        if (landType == MapLandType.LAND_SOLDIER)
            unlockText.Value = LocalizationMgr.Format("DIZI_37", GetComposeInfo(landID + 1) - 1);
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
