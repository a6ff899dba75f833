namespace Skeln.Map;

/// <summary>A curve over the camera height, stored as a file.</summary>
public class CurveConfig : DataAsset
{
    /// <summary>The point from which <see cref="SetNodeCount"/> adds keys to an empty curve.</summary>
    public float mStartTime, mStartValue = 1;

    /// <summary>The step between the keys that are added.</summary>
    public float mDeltaTime = 10, mDeltaValue = 1;

    public Curve? curve;

    public void SetInfo(float startTime, float startValue, float deltaTime, float deltaValue)
    {
        mStartTime = startTime;
        mStartValue = startValue;
        mDeltaTime = deltaTime;
        mDeltaValue = deltaValue;
    }

    public float GetValue(float time) => curve?.At(time) ?? 0;

    /// <summary>Removes keys from the end, or adds keys at even steps.</summary>
    public void SetNodeCount(int count)
    {
        CurveKey[] keys = curve?.Keys.ToArray() ?? [];
        var last = keys is [.., var end] ? end : new(mStartTime, mStartValue);
        var added = Enumerable.Range(1, Math.Max(0, count - keys.Length))
            .Select(step => new CurveKey(last.Time + step * mDeltaTime, last.Value + step * mDeltaValue));
        curve = count > 0 ? new([.. keys.Take(count), .. added]) : null;
    }
}

/// <summary>How far the view stays away from the border at each camera height.</summary>
public sealed class BorderClampConfig : CurveConfig
{
    /// <summary>
    /// Added to the lower ("bottom") and the upper limit ("top") of the camera's position, at the minimum ("min") and the maximum height.
    /// </summary>
    public float bottomMinOffset, bottomMaxOffset, topMinOffset, topMaxOffset;

    public BorderClampConfig() => SetInfo(startTime: 0, startValue: 15, deltaTime: 50, deltaValue: 5);
}

/// <summary>The field of view at each camera height.</summary>
public sealed class FOVConfig : CurveConfig
{
    public FOVConfig() => SetInfo(startTime: 0, startValue: 15, deltaTime: 50, deltaValue: 5);

    public float GetFOV(float cameraHeight) => Math.Clamp(GetValue(cameraHeight), 2, 170);
}
