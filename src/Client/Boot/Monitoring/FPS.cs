using static Script.Logo.MemoryUse;

namespace Script.Logo;

/// <summary>The developer's frame-rate overlay and checkpoint log. Both rest unless <see cref="Q5R8Config.OpenFPSLog"/> is on.</summary>
public sealed class FPS : Component
{
    public Text RateLabel, AverageLabel;

    // The second that is being counted.
    float windowStart;
    int frameCount;
    float minFps = 100;

    // The full seconds since ResetMatchTimes.
    bool isMatchStart;
    int windows;
    float totalOfWindows;

    // The number of checkpoints so far, and the name and time of the last one.
    int catonTimes;
    string catonDesc = "";
    DateTime randomTimeStamp;

    /// <summary>Reports tell how long ago this was.</summary>
    DateTime startTimeStamp;

    /// <summary>When play began, or when <see cref="CheckCodeTime"/> was called last.</summary>
    DateTime endTimeStamp;

    /// <summary>Null while the monitor rests.</summary>
    public static FPS? Instance { get => Q5R8Config.I.OpenFPSLog ? field.Alive : null; private set; }

    /// <summary>Frames a second, over the last full second.</summary>
    public long mLastFps { get; private set; }

    /// <summary>The average of all full seconds since <see cref="ResetMatchTimes"/>.</summary>
    public float avgSecondFps => windows == 0 ? 0 : totalOfWindows / windows;

    /// <summary>Marks a named point of the start in the log, with the time and the memory that it took to get there.</summary>
    public static void CheckGameCaton(string label)
    {
        if (Instance.Alive is not { } monitor) return;

        monitor.catonDesc = label;
        monitor.randomTimeStamp = Clock.UtcNow;
        monitor.catonTimes++;
        monitor.PrintMemery("CheckCaton");
    }

    /// <summary>Called when play begins, which is the last checkpoint.</summary>
    public static void SetEnterGameInfo()
    {
        Instance.Alive?.endTimeStamp = Clock.UtcNow;
        Instance.Alive?.PrintMemery("EnterGame");
    }

    /// <summary>Marks a checkpoint, whose report tells the time since the last of its kind.</summary>
    public void CheckCodeTime(string label)
    {
        catonDesc = label;
        startTimeStamp = endTimeStamp;
        endTimeStamp = Clock.UtcNow;
        PrintMemery("CheckCaton");
    }

    /// <summary>In seconds; 0 before the first second is over.</summary>
    public float GetPerFrameTime() => mLastFps == 0 ? 0 : 1f / mLastFps;

    public void ResetMatchTimes() => isMatchStart = true;

    public void PrintMemery(string from) => LogFileManager.LogFile(newLine: true, flush: true, s: $"""
        {from} Host已分配的字节数 = {Megabytes(Heap)}M
         Host中池中已使用的内存量 = {Megabytes(Allocated)}M
         活动对象和未收集对象的所有对象的已分配托管内存量 = {Megabytes(Objects)}M
         Managed memory in use = {Megabytes(Survived)}M
        FPS = {mLastFps}
        ({catonTimes}){catonDesc}记录性能打点和游戏开始的启动时间差 = {SinceStart(randomTimeStamp)}s
        启动延时 = {SinceStart(endTimeStamp)}s

        """);

    protected override void OnCreate()
    {
        Instance = this;
        startTimeStamp = Clock.UtcNow;
        windowStart = Clock.RealTime;
        SceneObject.Active = Q5R8Config.I.OpenFPSLog;
        if (!SceneObject.Active) return;

        LogFileManager.Path = Logger.LogManager.Folder;
        LogFileManager.CleanOldFiles(TimeSpan.FromHours(1));
        LogFileManager.StartNewFile();
        PrintMemery("Start");
    }

    protected override void OnUpdate()
    {
        frameCount++;
        minFps = Math.Min(minFps, 1 / Clock.RealDelta);
        if (Clock.RealTime - windowStart >= 1) CloseWindow();
        HearKeys();
    }

    protected override void OnDestroy() => LogFileManager.CloseFile();

    /// <summary>"o" logs the memory, "p" marks a checkpoint.</summary>
    void HearKeys()
    {
        if (Input.Typed is not ("o" or "p") || UIInput.Selected != null) return;

        GC.Collect();
        if (Input.Typed == "o")
            PrintMemery("Check");
        else
            CheckGameCaton("Check1");
    }

    void CloseWindow()
    {
        mLastFps = (long)MathF.Round(frameCount / (Clock.RealTime - windowStart));
        if (isMatchStart)
        {
            windows++;
            totalOfWindows += mLastFps;
        }

        Show();
        frameCount = 0;
        windowStart = Clock.RealTime;
        minFps = float.MaxValue;
    }

    void Show()
    {
        RateLabel.Value = FormattableString.Invariant($"""
            fps: {mLastFps}  {minFps:F1}
            {Megabytes(Heap)} M  {Megabytes(Allocated)} M
            {Megabytes(Objects)} M
            Time {LoginTrail.durationTime}
            """);
        RateLabel.Color = Color.Parse(mLastFps switch
        {
            > 50 => "00FF00",
            > 40 => "00FFFF",
            > 30 => "0000FF",
            > 20 => "FFFF00",
            _ => "FF0000",
        });
        AverageLabel.Value = $"平均帧速: {(int)avgSecondFps}";
    }

    TimeSpan SinceStart(DateTime time) => time > startTimeStamp ? time - startTimeStamp : TimeSpan.Zero;
}
