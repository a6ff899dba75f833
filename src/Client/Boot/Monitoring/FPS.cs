using static Script.Logo.MemoryUsage;

namespace Script.Logo;

/// <summary>
/// The developer's frame-rate overlay, which also writes the <see cref="CheckpointLog"/>. Both are disabled unless
/// <see cref="Q5R8Config.OpenFPSLog"/> is on.
/// </summary>
public sealed class FPS : Component
{
    public Text RateLabel, AverageLabel;

    readonly FrameCounter frames = new();
    readonly CheckpointLog checkpoints = new();

    /// <summary>Frame rate of the slowest frame in the current second.</summary>
    float minFps = 100;

    /// <summary>Always null, since nothing calls <see cref="ResetMatchTimes"/>.</summary>
    Average? match;

    /// <summary>Null while the overlay is disabled or doesn't exist.</summary>
    public static FPS? Instance { get => Q5R8Config.I.OpenFPSLog ? field.Alive : null; private set; }

    /// <summary>Frames a second, over the last full second.</summary>
    public long mLastFps { get; private set; }

    /// <summary>The average since the first call of <see cref="ResetMatchTimes"/>. Always 0, since nothing calls that.</summary>
    public float avgSecondFps => match?.Value ?? 0;

    /// <summary>Logs a named checkpoint with its time and memory use.</summary>
    public static void CheckGameCaton(string label)
    {
        if (Instance.Alive is not { } monitor) return;

        monitor.checkpoints.Pass(label);
        monitor.PrintMemery("CheckCaton");
    }

    /// <summary>Logs the beginning of play, with the time since the start and the memory use.</summary>
    public static void SetEnterGameInfo()
    {
        if (Instance.Alive is not { } monitor) return;

        monitor.checkpoints.BeginPlay();
        monitor.PrintMemery("EnterGame");
    }

    /// <summary>Logs a checkpoint with the time since the previous one of this kind, or since the beginning of play.</summary>
    public void CheckCodeTime(string label)
    {
        checkpoints.PassFromLast(label);
        PrintMemery("CheckCaton");
    }

    /// <summary>Average time per frame in seconds; 0 during the first second.</summary>
    public float GetPerFrameTime() => mLastFps == 0 ? 0 : 1f / mLastFps;

    public void ResetMatchTimes() => match ??= new();

    public void PrintMemery(string from) => checkpoints.Write(from, mLastFps);

    protected override void OnCreate()
    {
        Instance = this;
        frames.Restart();
        SceneObject.Active = Q5R8Config.I.OpenFPSLog;
        if (!SceneObject.Active) return;

        CheckpointLog.Open();
        PrintMemery("Start");
    }

    protected override void OnUpdate()
    {
        minFps = Math.Min(minFps, 1 / Clock.RealDelta);
        if (frames.Take() is { } rate) EndSecond(rate);
        HandleKeys();
    }

    protected override void OnDestroy() => LogFileManager.CloseFile();

    /// <summary>"o" logs the memory, "p" marks a checkpoint.</summary>
    void HandleKeys()
    {
        if (Input.Typed is not ("o" or "p") || UIInput.Selected != null) return;

        GC.Collect();
        if (Input.Typed == "o")
            PrintMemery("Check");
        else
            CheckGameCaton("Check1");
    }

    void EndSecond(float rate)
    {
        mLastFps = (long)MathF.Round(rate);
        match?.Add(mLastFps);
        Show();
        minFps = float.MaxValue;
    }

    void Show()
    {
        RateLabel.Value = FormattableString.Invariant($"""
            fps: {mLastFps}  {minFps:F1}
            {FormatMegabytes(Heap)} M  {FormatMegabytes(WorkingSet)} M
            {FormatMegabytes(Objects)} M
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

    sealed class Average
    {
        int count;
        float total;

        public float Value => count == 0 ? 0 : total / count;

        public void Add(float rate)
        {
            count++;
            total += rate;
        }
    }
}
