namespace UI;

/// <summary>Counts down on its label, to a time of the server's clock.</summary>
public sealed class TimeUpdateText : Component
{
    long endTime;

    /// <summary>Makes of the time what the label says.</summary>
    Func<string, string> words = time => time;

    string whenOver = "";

    /// <summary>Writes the milliseconds that are left.</summary>
    public Func<long, string> Format { get; set; } = UIStringUtils.CommonFormatTime;

    /// <param name="obj">Stands before the time.</param>
    /// <param name="defaultText">Is shown when the time is over.</param>
    public void InitEndTime(long endTime, string obj = "", string defaultText = "")
    {
        words = time => obj == "" ? time : $"{obj} {time}";
        whenOver = defaultText;
        CountTo(endTime);
    }

    /// <summary>Counts down inside the text of a key.</summary>
    public void InitFormatEndTime(long endTime, string formatKey)
    {
        words = time => LocalizationMgr.Format(formatKey, time);
        whenOver = "";
        CountTo(endTime);
    }

    protected override void OnCreate() => FrameUpdateMgr.RegisterPerSecondFunListUpdate(this, Tick);

    protected override void OnDestroy() => FrameUpdateMgr.UnregisterPerSecondFunListUpdate(this);

    void CountTo(long end)
    {
        endTime = end;
        Tick(0);
    }

    void Tick(float deltaTime) => this.Alive?.SceneObject.Find<Text>()?.Value = TextAt(endTime - GameTime.Time);

    string TextAt(long left) => left > 0 ? words(Format(left)) : whenOver;
}
