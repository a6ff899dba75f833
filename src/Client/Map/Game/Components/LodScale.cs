using Skeln.Map;

namespace Skeln;

/// <summary>Grows with the height of the camera, so that a sign keeps a readable size.</summary>
public sealed class LodScale : Component
{
    /// <summary>Heights, each with its scale. In between they are joined by straight lines.</summary>
    public List<Vector2> unitScaleInfo = [];

    const float UnitsPerPixelAndHeight = .000395f;

    float shownHeight = -1;

    public float ScaleFactor
    {
        get;
        set
        {
            field = value;
            shownHeight = -1;
        }
    } = 1;

    /// <summary>How much of the land a pixel of the design size covers, in the middle of the picture.</summary>
    public static float UnitsPerPixel(float cameraHeight) => cameraHeight * UnitsPerPixelAndHeight;

    public float GetScale(float height)
    {
        if (unitScaleInfo.Count == 0) return 1;

        var (from, to, share) = HeightSteps.Around(unitScaleInfo, static point => point.X, height);
        return float.Lerp(from.Y, to.Y, share);
    }

    protected override void OnEnable() => UpdateScale();

    protected override void OnUpdate() => UpdateScale();

    void UpdateScale()
    {
        float height = MapCameraMgr.currentCameraHeight;
        if (height == shownHeight) return;

        shownHeight = height;
        Transform.LocalScale = new(GetScale(height) * ScaleFactor);
    }
}
