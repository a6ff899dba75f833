namespace Script.Logo;

/// <summary>Samples frame rate and memory during play, and reports them to the analytics.</summary>
public static class FPSSummary
{
    const string Listener = "BILogFPS";
    const float LowFrameRate = 20;
    const float MemoryInterval = 5, RecordInterval = 300;

    static readonly Samples fpsSample = new(100);
    static readonly Samples usedMemorySample = new(50);
    static readonly Samples unUsedMemorySample = new(50);
    static readonly FrameCounter frames = new();

    static WorldTypeEnum curWorldType;
    static float fps;

    // In seconds of real time.
    static float sceneShownAt;
    static float memorySampledAt;
    static float recordedAt;
    static float lowFrameRateRecordedAt;

    static float Now => Clock.RealTime;
    static string Quality => $"{(GameQuality.RenderQuality)GameQuality.Quality}".ToLowerInvariant();
    static string Scene => $"{curWorldType}".ToLowerInvariant();
    static string Windows => $"{WndMgr.GetShowUICount()}";
    static string CameraHeight => FormatDecimal(Skeln.Map.MapCameraMgr.lastCameraHeight);

    public static void Init()
    {
        EventMgr.RegisterEvent(TEventType.ApplicationResume, Reset, Listener);
        Reset();
    }

    public static void Reset()
    {
        curWorldType = WorldSwitchMgr.I.ShowWorldType;
        sceneShownAt = Now;
        memorySampledAt = Now;
        recordedAt = Now;
        lowFrameRateRecordedAt = Now;

        frames.Restart();
        fpsSample.Clear();
        usedMemorySample.Clear();
        unUsedMemorySample.Clear();
    }

    public static void Update()
    {
        if (curWorldType != WorldSwitchMgr.I.ShowWorldType)
        {
            curWorldType = WorldSwitchMgr.I.ShowWorldType;
            sceneShownAt = Now;
        }

        if (curWorldType == WorldTypeEnum.NONE) return;

        if (frames.Take() is { } rate) SampleFrameRate(rate);
        if (TryStartInterval(ref memorySampledAt, MemoryInterval))
        {
            usedMemorySample.Add(MemoryUsage.WorkingSet);
            unUsedMemorySample.Add(MemoryUsage.Unused);
        }

        if (TryStartInterval(ref recordedAt, RecordInterval)) RecordFPS();
    }

    public static void RecordFPS() => BILog.FPS(GetFPSData());

    public static void RecordFPSDetial() => BILog.FPSDetail(GetFPSDetailData());

    public static FPSSummaryData GetFPSData() => new(
        game_quality: Quality,
        scene: Scene,
        duration: FormatDecimal(Now - sceneShownAt),
        unit_num: Windows,
        cam_distance: CameraHeight,
        rest_ram_0: FormatMegabytes(unUsedMemorySample.Min),
        used_ram_100: FormatMegabytes(usedMemorySample.Max),
        used_ram_50: FormatMegabytes(usedMemorySample.At(.5)),
        fps_point_count: $"{fpsSample.Count}",
        fps_min: Rate(fpsSample.Min),
        fps_max: Rate(fpsSample.Max),
        fps_lower_extreme: Rate(fpsSample.LowerExtreme),
        fps_5: RateAt(.05),
        fps_q1: RateAt(.25),
        fps_q2: RateAt(.5),
        fps_q3: RateAt(.75),
        fps_95: RateAt(.95),
        fps_upper_extreme: Rate(fpsSample.UpperExtreme),
        fps_std: FormatDecimal(fpsSample.Deviation),
        lower_outliers_count: $"{fpsSample.LowerOutliers}");

    public static FPSDetailData GetFPSDetailData() => new(
        fps: FormatDecimal(fps),
        game_quality: Quality,
        scene: Scene,
        unit_num: Windows,
        cam_distance: CameraHeight,
        rest_ram_min: FormatMegabytes(unUsedMemorySample.Min),
        used_ram_max: FormatMegabytes(usedMemorySample.Max),
        used_ram_q2: FormatMegabytes(usedMemorySample.At(.5)));

    static void SampleFrameRate(float rate)
    {
        fps = rate;
        if (fps <= LowFrameRate && TryStartInterval(ref lowFrameRateRecordedAt, RecordInterval)) RecordFPSDetial();
        fpsSample.Add(fps);
    }

    /// <summary>
    /// If the given number of seconds has passed since <paramref name="last"/>, sets it to the current time and returns true.
    /// </summary>
    static bool TryStartInterval(ref float last, float seconds)
    {
        if (Now - last < seconds) return false;

        last = Now;
        return true;
    }

    static string RateAt(double share) => Rate(fpsSample.At(share));
    static string Rate(double value) => fpsSample.Count == 0 ? "0" : FormatDecimal(value);
    static string FormatDecimal(double value) => value.ToString("F3");
    static string FormatMegabytes(double bytes) => (bytes / 1e6).ToString("F0");
}
