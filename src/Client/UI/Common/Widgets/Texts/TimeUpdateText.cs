namespace UI;

/// <summary>Counts down to a given server time on its label.</summary>
public sealed class TimeUpdateText : Component
{
    long endTime;

    /// <summary>Converts the formatted time to the label's text.</summary>
    Func<string, string> words = time => time;

    string expiredText = "";

    /// <summary>Formats the remaining milliseconds.</summary>
    public Func<long, string> Format { get; set; } = UIStringUtils.CommonFormatTime;

    /// <param name="obj">Text in front of the time.</param>
    /// <param name="defaultText">Shown when the time is up.</param>
    public void InitEndTime(long endTime, string obj = "", string defaultText = "")
    {
        words = time => obj == "" ? time : $"{obj} {time}";
        expiredText = defaultText;
        CountDownTo(endTime);
    }

    /// <summary>Shows the countdown inside the text of a key.</summary>
    public void InitFormatEndTime(long endTime, string formatKey)
    {
        words = time => LocalizationMgr.Format(formatKey, time);
        expiredText = "";
        CountDownTo(endTime);
    }

    protected override void OnCreate() => FrameUpdateMgr.RegisterPerSecondFunListUpdate(this, Tick);

    protected override void OnDestroy() => FrameUpdateMgr.UnregisterPerSecondFunListUpdate(this);

    void CountDownTo(long end)
    {
        endTime = end;
        Tick(0);
    }

    void Tick(float deltaTime) => this.Alive?.SceneObject.Find<Text>()?.Value = TextAt(endTime - GameTime.Time);

    string TextAt(long left) => left > 0 ? words(Format(left)) : expiredText;
}
