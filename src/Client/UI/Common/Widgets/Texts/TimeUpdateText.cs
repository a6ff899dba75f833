namespace UI;

/// <summary>Counts down on its label, to a time of the server's clock.</summary>
public sealed class TimeUpdateText : Component
{
    long endTime;

    /// <summary>What the label says once the time is over.</summary>
    string text = "";

    /// <summary>The key of a text that holds the time; empty for none.</summary>
    string formatKey = "";

    /// <summary>What the label says before the time, where no such text holds it.</summary>
    string preValue = "";

    /// <summary>Writes the milliseconds that are left.</summary>
    public Func<long, string> Format { get; set; } = UIStringUtils.CommonFormatTime;

    /// <param name="obj">Stands before the time.</param>
    /// <param name="defaultText">Is shown when the time is over.</param>
    public void InitEndTime(long endTime, string obj = "", string defaultText = "")
    {
        this.endTime = endTime;
        preValue = obj;
        text = defaultText;
        formatKey = "";
        Tick(0);
    }

    /// <summary>Counts down inside the text of a key.</summary>
    public void InitFormatEndTime(long endTime, string formatKey)
    {
        this.endTime = endTime;
        preValue = "";
        text = "";
        this.formatKey = formatKey;
        Tick(0);
    }

    protected override void OnCreate() => FrameUpdateMgr.RegisterPerSecondFunListUpdate(this, Tick);

    protected override void OnDestroy() => FrameUpdateMgr.UnregisterPerSecondFunListUpdate(this);

    void Tick(float deltaTime) => this.Alive?.SceneObject.Find<Text>()?.Value = TextAt(endTime - GameTime.Time);

    string TextAt(long left)
    {
        if (left <= 0) return text;

        string time = Format(left);
        return formatKey != "" ? LocalizationMgr.Format(formatKey, time)
            : preValue != "" ? $"{preValue} {time}"
            : time;
    }
}
