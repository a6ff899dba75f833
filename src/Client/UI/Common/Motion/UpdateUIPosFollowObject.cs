namespace UI;

/// <summary>
/// Keeps a label at an object in the world. The label must be anchored at the centre of its canvas. It stops moving if the object or the
/// camera is gone.
/// </summary>
public sealed class UpdateUIPosFollowObject : Component
{
    const float ScreenHeight = 1920;

    /// <summary>
    /// On a wide screen, the label grows with its object as soon as a world unit is larger than this many screen units. 0 keeps the size
    /// constant.
    /// </summary>
    public float GrowsFrom;

    SceneObject? followObj;
    Camera? camera;
    Canvas? canvas;
    Vector2 uiPosOffset;

    public void SetFollowObj(SceneObject? obj) => followObj = obj;
    public void SetCamera(Camera? seeing) => camera = seeing;

    /// <summary>In pixels of a screen with a height of 1920, so that the offset fits any window size.</summary>
    public void SetOffset(Vector3 offset) => uiPosOffset = offset.XY;

    protected override void OnEnable() => canvas = SceneObject.FindAbove<Canvas>();

    protected override void OnLateUpdate()
    {
        if (followObj == null || camera == null || canvas == null) return;

        float scale = ScaleAt(camera, followObj.Transform.Position);
        if (GrowsFrom > 0) Transform.LocalScale = new(scale);
        var onScreen = camera.WorldToScreen(followObj.Transform.Position).XY + uiPosOffset * (scale * Screen.Height / ScreenHeight);
        if (canvas.RectTransform.ScreenToLocal(onScreen, canvas.EventCamera, out var place))
            RectTransform.AnchoredPosition = place;
    }

    float ScaleAt(Camera seeing, Vector3 place)
    {
        if (GrowsFrom == 0 || !Screen.IsWide) return 1;

        float depth = Vector3.Dot(place - seeing.Transform.Position, seeing.Transform.Forward);
        float unit = ScreenHeight / 2 / (depth * seeing.HalfView.Y);
        return Math.Max(1, unit / GrowsFrom);
    }
}
