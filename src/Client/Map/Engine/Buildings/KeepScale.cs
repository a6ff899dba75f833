namespace Skeln.Map;

/// <summary>
/// Keeps the size that a thing has on the screen while the camera rises: on the ground it grows with the height, from a lower limit to an
/// upper one.
/// </summary>
public abstract class KeepScale : Component
{
    const float Tolerance = .0001f;

    /// <summary>Limits of its own, for classes that don't follow those of the camera's setting.</summary>
    public KeepScaleConfig? config;

    /// <summary>Null until it follows the camera.</summary>
    float? lastCameraHeight;

    /// <summary>Fired with the camera's height, and whether it rises.</summary>
    public event Action<float, bool>? PassUpperHeightLimitEvent, PassLowerHeightLimitEvent;

    public float upperHeight => GetScaleConfig().Alive?.maximumCameraHeight ?? 0;
    public float lowerHeight => GetScaleConfig().Alive?.minimumCameraHeight ?? 0;

    /// <summary>The template's scale; 0 until the thing was first scaled.</summary>
    protected float mTemplateInitScale { get; set; }

    /// <summary>How much larger than its template it is now.</summary>
    protected float CurrentGrowth => mTemplateInitScale == 0 ? 1 : Transform.LocalScale.X / mTemplateInitScale;

    protected static float WorldCameraHeight => MapCameraMgr.MapCamera?.transform.Position.Y ?? 0;

    /// <summary>Scales it for the first time. Does nothing until map and camera are there.</summary>
    public void SetInitScale()
    {
        if (Map.currentMap == null || GetScaleConfig().Alive is not { } limits || MapCameraMgr.MapCamera == null)
            return;

        if (mTemplateInitScale == 0) TakeTemplateScale();
        float height = Clamp(WorldCameraHeight, limits);
        lastCameraHeight = height;
        SetScaleAtHeight(height);
    }

    /// <returns>False while the camera stays above the upper limit: then nothing changes.</returns>
    public bool UpdateScaleImpl()
    {
        if (Map.currentMap == null || GetScaleConfig().Alive is not { } limits) return false;

        float height = WorldCameraHeight;
        bool staysAbove = height - upperHeight >= Tolerance && lastCameraHeight - upperHeight >= Tolerance;
        if (staysAbove) return false;

        // The limits may have come only after the component was enabled.
        if (mTemplateInitScale == 0) TakeTemplateScale();

        TellLimits(height, lastCameraHeight);
        lastCameraHeight = height;
        SetScaleAtHeight(Clamp(height, limits));
        return true;
    }

    /// <summary>How much larger than its template a thing is at that height.</summary>
    public float GetScaleFactor(float cameraHeight)
    {
        var limits = GetScaleConfig()!;
        return FactorAt(cameraHeight, limits.cameraHeightWhenScaleIsBaseScale, limits.cameraFovWhenScaleIsOne);
    }

    public float CalculateObjectScaleAtHeight(float templateInitScale, float cameraHeight) =>
        templateInitScale * GetScaleFactor(cameraHeight);

    /// <summary>The scale that it gets at that height.</summary>
    public abstract float GetScaleAtHeight(float cameraHeight);

    /// <summary>The lower and the upper limit.</summary>
    public Vector2 GetCameraHeightRange() => new(lowerHeight, upperHeight);

    public float GetMaxCameraHeightWhenCityIsInCenter() => GetScaleConfig().Alive?.maximumCameraHeightWhenCityIsInCenter ?? 0;

    /// <summary>By how much a thing must have grown to look as large as at the base height, with the field of view there.</summary>
    internal static float FactorAt(float cameraHeight, float baseHeight, float baseFov) =>
        WideningAt(cameraHeight, baseFov) * cameraHeight / baseHeight;

    /// <summary>By how much the camera sees more at that height than with the base field of view, from the same distance.</summary>
    protected static float WideningAt(float cameraHeight, float baseFov)
    {
        float fov = Map.currentMap!.GetCameraFOVAtHeight(cameraHeight);
        return Utils.CalculateViewportWidth(fov) / Utils.CalculateViewportWidth(baseFov);
    }

    /// <summary>How far a height lies between the limits, from 0 to 1.</summary>
    protected float ShareAt(float cameraHeight) =>
        upperHeight == lowerHeight ? 0 : Math.Clamp((cameraHeight - lowerHeight) / (upperHeight - lowerHeight), 0, 1);

    /// <summary>Makes the next update happen, whatever the camera does.</summary>
    protected void ForgetHeight() => lastCameraHeight = null;

    protected bool HasMovedTo(float cameraHeight) =>
        lastCameraHeight is not { } last || MathF.Abs(cameraHeight - last) > Tolerance;

    protected virtual void TakeTemplateScale() => mTemplateInitScale = Transform.LocalScale.X;
    protected virtual KeepScaleConfig? GetScaleConfig() => MapCameraMgr.buildingScaleConfig;

    static float Clamp(float height, KeepScaleConfig limits) => Math.Clamp(height, limits.minimumCameraHeight, limits.maximumCameraHeight);

    void SetScaleAtHeight(float cameraHeight) => Transform.LocalScale = new(GetScaleAtHeight(cameraHeight));

    void TellLimits(float height, float? last)
    {
        if (RisesPastUpper(height, last) is { } risesPastUpper) PassUpperHeightLimitEvent?.Invoke(height, risesPastUpper);
        if (RisesPastLower(height, last) is { } risesPastLower) PassLowerHeightLimitEvent?.Invoke(height, risesPastLower);
    }

    /// <summary>True or false if the camera passes the upper limit on its way up or down, else null.</summary>
    bool? RisesPastUpper(float height, float? last)
    {
        float before = last ?? 0;
        if (Utils.GE(height, upperHeight, Tolerance) && Utils.LT(before, upperHeight, Tolerance)) return true;
        if (Utils.LE(height, upperHeight, Tolerance) && Utils.GT(before, upperHeight, Tolerance)) return false;
        return null;
    }

    /// <summary>
    /// The same for the lower limit. That is told in the first update, wherever the camera is, and in each one while it stays at the limit.
    /// </summary>
    bool? RisesPastLower(float height, float? last)
    {
        bool wasAbove = last == null || last >= lowerHeight;
        bool wasBelow = last == null || last <= lowerHeight;
        if (wasAbove && Utils.LE(height, lowerHeight, Tolerance)) return false;
        if (wasBelow && height >= lowerHeight) return true;
        return null;
    }
}

/// <summary>Keeps the size of a thing that is measured in cells of a city's grid.</summary>
public abstract class KeepScaleByGrid : KeepScaleOfBuilding
{
    /// <summary>The radius of the template, in units.</summary>
    public float objectResourceRadius;

    /// <summary>How many cells wide it is.</summary>
    public float objectGridCount;

    /// <summary>The radius at the upper limit; 0 lets it grow as much as it takes to keep its size on the screen.</summary>
    public float objectMaxSizeInGameRadius;

    protected float mObjectMinScale { get; private set; }
    protected float mObjectMaxScale { get; private set; }

    public override float GetScaleAtHeight(float cameraHeight)
    {
        if (upperHeight == lowerHeight) return Transform.LocalScale.X;

        float top = objectMaxSizeInGameRadius == 0
            ? mObjectMaxScale
            : objectMaxSizeInGameRadius * mObjectMinScale / (objectGridCount * GetGridSize() / 2);
        return float.Lerp(mObjectMinScale, top, ShareAt(cameraHeight));
    }

    protected virtual float GetGridSize() => 1;

    protected override void TakeTemplateScale()
    {
        base.TakeTemplateScale();
        if (objectResourceRadius != 0 && objectGridCount != 0)
            mTemplateInitScale *= objectGridCount * GetGridSize() / 2 / objectResourceRadius;
        mObjectMinScale = CalculateObjectScaleAtHeight(mTemplateInitScale, lowerHeight);
        mObjectMaxScale = CalculateObjectScaleAtHeight(mTemplateInitScale, upperHeight);
    }
}

/// <summary>Keeps the size of a thing that has no grid. It may also grow a little more or less than that takes.</summary>
public abstract class KeepScaleBySize : KeepScaleOfBuilding
{
    /// <summary>How much it has grown on the screen at the upper limit; .5 is by half.</summary>
    public float maxDeltaScale;

    public bool keepSize = true;

    /// <summary>Factors at the lower and the upper limit, for things that don't keep their size.</summary>
    public float minExtraScale = 1, maxExtraScale = 1;

    protected bool mUseDeltaScale { get; set; }

    public override float GetScaleAtHeight(float cameraHeight)
    {
        var limits = GetScaleConfig()!;
        float share = ShareAt(cameraHeight);
        float growth = mUseDeltaScale ? 1 + share * maxDeltaScale : 1;
        float scale = mTemplateInitScale / limits.cameraHeightWhenScaleIsBaseScale * cameraHeight * growth;

        float extra = keepSize
            ? WideningAt(cameraHeight, limits.cameraFovWhenScaleIsOne)
            : float.Lerp(minExtraScale, maxExtraScale, share * share);
        return scale * extra;
    }
}

/// <summary>Keeps its size without anybody's help, within limits of its own.</summary>
public sealed class KeepScaleByUpdate : KeepScaleBySize
{
    protected override KeepScaleConfig? GetScaleConfig() => config;
    protected override void OnEnable() => SetInitScale();
    protected override void OnDisable() => ForgetHeight();

    protected override void OnUpdate()
    {
        if (HasMovedTo(MapCameraMgr.currentCameraHeight)) UpdateScaleImpl();
    }
}
