using Skeln.Map;

namespace Skeln;

/// <summary>Scales its object with the camera height, so that it remains readable.</summary>
public sealed class LodScale : Component
{
    /// <summary>Pairs of a height and its scale. Values in between are interpolated.</summary>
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

    /// <summary>Size on the land of a pixel at the design resolution, in the middle of the screen.</summary>
    public static float UnitsPerPixel(float cameraHeight) => cameraHeight * UnitsPerPixelAndHeight;

    public float GetScale(float height)
    {
        if (unitScaleInfo.Count == 0) return 1;

        var (from, to, share) = HeightSteps.FindInterval(unitScaleInfo, static point => point.X, height);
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
