namespace UI;

/// <summary>A label that counts down to a given server time.</summary>
public class TimeTextWidget(SceneObject? root) : TextWidget(root)
{
    [PopupField("Desc1", mandatory: false)] Text? desc1;

    NTimer.Timer? timer;

    /// <param name="localizationForm">Key of a text into which the time is inserted.</param>
    /// <param name="callBack">Called once with true, at the first tick after the end.</param>
    public void SetData(long endTimeStamp, string? localizationForm = null, Action<bool>? callBack = null)
    {
        Clear();
        Show();
        NTimer.TickNoPool(ref timer, NTimer.INF, 1, Tick);

        void Show()
        {
            string time = UIHelper.GetFormatTime(endTimeStamp - GameTime.Time);
            SetDesc(string.IsNullOrEmpty(localizationForm) ? time : LocalizationMgr.Format(localizationForm, time));
        }

        void Tick()
        {
            Show();
            if (rootObj != null && GameTime.Time <= endTimeStamp) return;

            Clear();
            if (rootObj != null) callBack?.Invoke(true);
        }
    }

    public void SetDedsc1(string desc) => desc1.Alive?.Value = desc;

    public override void Clear() => NTimer.SafeDestroy(ref timer);

    protected override void OnInit() => desc = FindFirst<Text>("Text", "Title", "Time");
}
