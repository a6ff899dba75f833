namespace UI;

/// <summary>
/// Keeps a label, anchored in the middle of its canvas, over an object of the world. It stays where it is when object or camera are gone.
/// </summary>
public sealed class UpdateUIPosFollowObject : Component
{
    const float ScreenHeight = 1920;

    /// <summary>
    /// In a wide screen a label over a figure grows with it, once a unit of the world takes more than this many units of the screen. 0
    /// keeps its size.
    /// </summary>
    public float GrowsFrom;

    SceneObject? followObj;
    Camera? camera;
    Canvas? canvas;
    Vector2 uiPosOffset;

    public void SetFollowObj(SceneObject? obj) => followObj = obj;
    public void SetCamera(Camera? seeing) => camera = seeing;

    /// <summary>In pixels of a screen 1920 high, so that it fits whatever shape the window takes.</summary>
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
