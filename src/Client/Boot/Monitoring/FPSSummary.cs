using System.Globalization;
using Q5;

namespace Script.Logo;

/// <summary>Samples frame rate and memory while the city or the world is shown, and reports them to the analytics.</summary>
public static class FPSSummary
{
    const string Listener = "BILogFPS";
    const float LowFrameRate = 20;
    const float FrameRateSeconds = 1, MemorySeconds = 5, RecordSeconds = 300;

    static readonly Samples _fpsSample = new(100), _usedMemorySample = new(50), _unUsedMemorySample = new(50);
    static WorldTypeEnum _curWorldType;
    static float _fps;
    static int _lastFrameCount;
    static float _sceneStayCalcTime, _lastFPSCalcTime, _lastMemoryCalcTime, _recordCalcTime, _lastMinFpsCalcTime;

    static float Now => Clock.RealTime;
    static string Quality => $"{(GameQuality.RenderQuality)GameQuality.Quality}".ToLowerInvariant();
    static string Scene => $"{_curWorldType}".ToLowerInvariant();
    static string Windows => $"{WndMgr.GetShowUICount()}";
    static string CameraHeight => Decimals(Skeln.Map.MapCameraMgr.lastCameraHeight);

    public static void Init()
    {
        EventMgr.RegisterEvent(TEventType.ApplicationResume, Reset, Listener);
        Reset();
    }

    public static void Reset()
    {
        _curWorldType = WorldSwitchMgr.I.ShowWorldType;
        _sceneStayCalcTime = _lastFPSCalcTime = _lastMemoryCalcTime = _recordCalcTime = _lastMinFpsCalcTime = Now;
        _lastFrameCount = Clock.Frame;
        _fpsSample.Clear();
        _usedMemorySample.Clear();
        _unUsedMemorySample.Clear();
    }

    public static void Update()
    {
        if (_curWorldType != WorldSwitchMgr.I.ShowWorldType) (_curWorldType, _sceneStayCalcTime) = (WorldSwitchMgr.I.ShowWorldType, Now);
        if (_curWorldType == WorldTypeEnum.NONE) return;

        if (Now - _lastFPSCalcTime > FrameRateSeconds) SampleFrameRate();
        if (IsDue(ref _lastMemoryCalcTime, MemorySeconds))
        {
            _usedMemorySample.Add(MemoryUse.Allocated);
            _unUsedMemorySample.Add(MemoryUse.Unused);
        }
        if (IsDue(ref _recordCalcTime, RecordSeconds)) RecordFPS();
    }

    public static void RecordFPS() => BILog.FPS(GetFPSData());

    public static void RecordFPSDetial() => BILog.FPSDetail(GetFPSDetailData());

    public static FPSSummaryData GetFPSData() => new(
        Quality, Scene, duration: Decimals(Now - _sceneStayCalcTime), Windows, CameraHeight,
        Megabytes(_unUsedMemorySample.Min), Megabytes(_usedMemorySample.Max), Megabytes(_usedMemorySample.At(.5)),
        $"{_fpsSample.Count}", Rate(_fpsSample.Min), Rate(_fpsSample.Max),
        Rate(_fpsSample.LowerExtreme), RateAt(.05), RateAt(.25), RateAt(.5), RateAt(.75), RateAt(.95), Rate(_fpsSample.UpperExtreme),
        Decimals(_fpsSample.Deviation), $"{_fpsSample.LowerOutliers}");

    public static FPSDetailData GetFPSDetailData() => new(
        Decimals(_fps), Quality, Scene, Windows, CameraHeight,
        Megabytes(_unUsedMemorySample.Min), Megabytes(_usedMemorySample.Max), Megabytes(_usedMemorySample.At(.5)));

    static void SampleFrameRate()
    {
        _fps = (Clock.Frame - _lastFrameCount) / (Now - _lastFPSCalcTime);
        (_lastFrameCount, _lastFPSCalcTime) = (Clock.Frame, Now);
        if (_fps <= LowFrameRate && IsDue(ref _lastMinFpsCalcTime, RecordSeconds)) RecordFPSDetial();
        _fpsSample.Add(_fps);
    }

    static bool IsDue(ref float last, float seconds)
    {
        if (Now - last < seconds) return false;

        last = Now;
        return true;
    }

    static string RateAt(double share) => Rate(_fpsSample.At(share));
    static string Rate(double value) => _fpsSample.Count == 0 ? "0" : Decimals(value);
    static string Decimals(double value) => value.ToString("F3", CultureInfo.InvariantCulture);
    static string Megabytes(double bytes) => (bytes / 1e6).ToString("F0", CultureInfo.InvariantCulture);
}
