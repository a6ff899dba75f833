namespace Skeln.Map;

/// <summary>
/// Keeps the size of an object on the screen while the camera rises: between a lower and an upper limit, the object grows with the camera
/// height.
/// </summary>
public abstract class KeepScale : Component
{
    const float Tolerance = .0001f;

    /// <summary>Own limits, for classes that don't use those of the camera settings.</summary>
    public KeepScaleConfig? config;

    /// <summary>Null until the object is first scaled, and after <see cref="InvalidateHeight"/>.</summary>
    float? lastCameraHeight;

    /// <summary>Fired with the camera height and whether that is above the limit.</summary>
    public event Action<float, bool>? PassUpperHeightLimitEvent, PassLowerHeightLimitEvent;

    public float upperHeight => GetScaleConfig().Alive?.maximumCameraHeight ?? 0;
    public float lowerHeight => GetScaleConfig().Alive?.minimumCameraHeight ?? 0;

    /// <summary>The scale of the template, adapted to the grid if there is one; 0 until the object is first scaled.</summary>
    protected float mTemplateInitScale { get; set; }

    /// <summary>The current scale relative to <see cref="mTemplateInitScale"/>.</summary>
    protected float CurrentScaleFactor => mTemplateInitScale == 0 ? 1 : Transform.LocalScale.X / mTemplateInitScale;

    protected static float WorldCameraHeight => MapCameraMgr.MapCamera?.transform.Position.Y ?? 0;

    /// <summary>Scales the object without firing events. Does nothing if there is no map, camera or config.</summary>
    public void SetInitScale()
    {
        if (Map.currentMap == null || GetScaleConfig().Alive is not { } limits || MapCameraMgr.MapCamera == null)
            return;

        if (mTemplateInitScale == 0) CaptureTemplateScale();
        float height = Clamp(WorldCameraHeight, limits);
        lastCameraHeight = height;
        SetScaleAtHeight(height);
    }

    /// <returns>False if nothing changed, because the camera stayed above the upper limit or there is no map or config.</returns>
    public bool UpdateScaleImpl()
    {
        if (Map.currentMap == null || GetScaleConfig().Alive is not { } limits) return false;

        float height = WorldCameraHeight;
        bool staysAbove = height - upperHeight >= Tolerance && lastCameraHeight - upperHeight >= Tolerance;
        if (staysAbove) return false;

        // SetInitScale does nothing if it is called too early.
        if (mTemplateInitScale == 0) CaptureTemplateScale();

        NotifyLimits(height, lastCameraHeight);
        lastCameraHeight = height;
        SetScaleAtHeight(Clamp(height, limits));
        return true;
    }

    /// <summary>Returns by how much an object must grow to keep its size on the screen at this camera height.</summary>
    public float GetScaleFactor(float cameraHeight)
    {
        var limits = GetScaleConfig()!;
        return FactorAt(cameraHeight, limits.cameraHeightWhenScaleIsBaseScale, limits.cameraFovWhenScaleIsOne);
    }

    public float CalculateObjectScaleAtHeight(float templateInitScale, float cameraHeight) =>
        templateInitScale * GetScaleFactor(cameraHeight);

    /// <summary>Returns the object's scale at this camera height.</summary>
    public abstract float GetScaleAtHeight(float cameraHeight);

    /// <summary>Returns the lower and the upper limit.</summary>
    public Vector2 GetCameraHeightRange() => new(lowerHeight, upperHeight);

    public float GetMaxCameraHeightWhenCityIsInCenter() => GetScaleConfig().Alive?.maximumCameraHeightWhenCityIsInCenter ?? 0;

    /// <summary>Returns by how much an object must grow to look as large as at the base height and with the base field of view.</summary>
    internal static float FactorAt(float cameraHeight, float baseHeight, float baseFov) =>
        ViewWidthRatioAt(cameraHeight, baseFov) * cameraHeight / baseHeight;

    /// <summary>Returns how much wider the view is at this height than with the base field of view, at the same distance.</summary>
    protected static float ViewWidthRatioAt(float cameraHeight, float baseFov)
    {
        float fov = Map.currentMap!.GetCameraFOVAtHeight(cameraHeight);
        return Utils.CalculateViewportWidth(fov) / Utils.CalculateViewportWidth(baseFov);
    }

    /// <summary>Returns where a height lies between the limits, from 0 to 1.</summary>
    protected float NormalizeHeight(float cameraHeight) =>
        upperHeight == lowerHeight ? 0 : Math.Clamp((cameraHeight - lowerHeight) / (upperHeight - lowerHeight), 0, 1);

    /// <summary>Forces the next update, even if the camera doesn't move.</summary>
    protected void InvalidateHeight() => lastCameraHeight = null;

    protected bool HasMovedTo(float cameraHeight) =>
        lastCameraHeight is not { } last || MathF.Abs(cameraHeight - last) > Tolerance;

    protected virtual void CaptureTemplateScale() => mTemplateInitScale = Transform.LocalScale.X;
    protected virtual KeepScaleConfig? GetScaleConfig() => MapCameraMgr.buildingScaleConfig;

    static float Clamp(float height, KeepScaleConfig limits) => Math.Clamp(height, limits.minimumCameraHeight, limits.maximumCameraHeight);

    void SetScaleAtHeight(float cameraHeight) => Transform.LocalScale = new(GetScaleAtHeight(cameraHeight));

    void NotifyLimits(float height, float? last)
    {
        if (RisesPastUpper(height, last) is { } risesPastUpper) PassUpperHeightLimitEvent?.Invoke(height, risesPastUpper);
        if (RisesPastLower(height, last) is { } risesPastLower) PassLowerHeightLimitEvent?.Invoke(height, risesPastLower);
    }

    /// <summary>Returns true if the camera passes the upper limit on the way up, false on the way down, otherwise null.</summary>
    bool? RisesPastUpper(float height, float? last)
    {
        float before = last ?? 0;
        if (Utils.GE(height, upperHeight, Tolerance) && Utils.LT(before, upperHeight, Tolerance)) return true;
        if (Utils.LE(height, upperHeight, Tolerance) && Utils.GT(before, upperHeight, Tolerance)) return false;
        return null;
    }

    /// <summary>
    /// Does the same for the lower limit, but never returns null if there is no last height or while the camera stays exactly at the limit.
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

/// <summary>Keeps the size of an object that is measured in cells of a city's grid.</summary>
public abstract class KeepScaleByGrid : KeepScaleOfBuilding
{
    /// <summary>The radius of the template, in units.</summary>
    public float objectResourceRadius;

    /// <summary>The width of the object in cells.</summary>
    public float objectGridCount;

    /// <summary>The radius at the upper limit; 0 to grow as much as needed to keep the size on the screen.</summary>
    public float objectMaxSizeInGameRadius;

    protected float mObjectMinScale { get; private set; }
    protected float mObjectMaxScale { get; private set; }

    public override float GetScaleAtHeight(float cameraHeight)
    {
        if (upperHeight == lowerHeight) return Transform.LocalScale.X;

        float top = objectMaxSizeInGameRadius == 0
            ? mObjectMaxScale
            : objectMaxSizeInGameRadius * mObjectMinScale / (objectGridCount * GetGridSize() / 2);
        return float.Lerp(mObjectMinScale, top, NormalizeHeight(cameraHeight));
    }

    protected virtual float GetGridSize() => 1;

    protected override void CaptureTemplateScale()
    {
        base.CaptureTemplateScale();
        if (objectResourceRadius != 0 && objectGridCount != 0)
            mTemplateInitScale *= objectGridCount * GetGridSize() / 2 / objectResourceRadius;
        mObjectMinScale = CalculateObjectScaleAtHeight(mTemplateInitScale, lowerHeight);
        mObjectMaxScale = CalculateObjectScaleAtHeight(mTemplateInitScale, upperHeight);
    }
}

/// <summary>Keeps the size of an object that isn't bound to a grid. Optionally, the object grows more or less than that.</summary>
public abstract class KeepScaleBySize : KeepScaleOfBuilding
{
    /// <summary>
    /// How much larger the object appears on the screen at the upper limit; .5 means by half. Only used with <see cref="mUseDeltaScale"/>.
    /// </summary>
    public float maxDeltaScale;

    public bool keepSize = true;

    /// <summary>Factors at the lower and the upper limit, for objects that don't keep their size.</summary>
    public float minExtraScale = 1, maxExtraScale = 1;

    protected bool mUseDeltaScale { get; set; }

    public override float GetScaleAtHeight(float cameraHeight)
    {
        var limits = GetScaleConfig()!;
        float share = NormalizeHeight(cameraHeight);
        float growth = mUseDeltaScale ? 1 + share * maxDeltaScale : 1;
        float scale = mTemplateInitScale / limits.cameraHeightWhenScaleIsBaseScale * cameraHeight * growth;

        float extra = keepSize
            ? ViewWidthRatioAt(cameraHeight, limits.cameraFovWhenScaleIsOne)
            : float.Lerp(minExtraScale, maxExtraScale, share * share);
        return scale * extra;
    }
}

/// <summary>Updates itself and has its own limits.</summary>
public sealed class KeepScaleByUpdate : KeepScaleBySize
{
    protected override KeepScaleConfig? GetScaleConfig() => config;
    protected override void OnEnable() => SetInitScale();
    protected override void OnDisable() => InvalidateHeight();

    protected override void OnUpdate()
    {
        if (HasMovedTo(MapCameraMgr.currentCameraHeight)) UpdateScaleImpl();
    }
}
