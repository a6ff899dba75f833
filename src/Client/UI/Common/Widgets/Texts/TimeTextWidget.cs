namespace UI;

/// <summary>A label that counts down to a time of the server's clock.</summary>
public class TimeTextWidget(SceneObject? root) : TextWidget(root)
{
    [PopupField("Desc1", false)] Text? desc1;

    NTimer.Timer? timer;

    /// <param name="localizationForm">The key of a text that the time stands in.</param>
    /// <param name="callBack">Hears true, once, at the first tick after the end.</param>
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

    protected override void OnInit() => desc = FirstOf<Text>("Text", "Title", "Time");
}

/// <summary>A button of the shop whose caption counts down; at the end the shop's pages are told to refresh.</summary>
public class TimeBtnWidget(SceneObject? root) : BtnIconWidget(root)
{
    NTimer.Timer? btnTimer;
    Action? timeEndCallBack;

    /// <summary>Counts to <paramref name="time"/> plus the interval. When that is over already, the action runs at once.</summary>
    public void SetData(long time, long interValTime, Action? action)
    {
        NTimer.SafeDestroy(ref btnTimer);
        bool running = ShowTime();
        desc.Alive?.Enabled = running;
        if (running)
            NTimer.TickNoPool(ref btnTimer, NTimer.INF, 1, Tick);
        else
            End();

        bool ShowTime()
        {
            long left = time + interValTime - GameTime.Time;
            SetData(UIHelper.GetFormatTime(left));
            return left > 0;
        }

        void Tick()
        {
            if (ShowTime()) return;

            NTimer.SafeDestroy(ref btnTimer);
            timeEndCallBack?.Invoke();
            End();
        }

        void End()
        {
            EventMgr.FireEvent(TEventType.ShopModuleRefresh, ShopModuleEnum.TreasureBox);
            EventMgr.FireEvent(TEventType.ShopModuleRefresh, ShopModuleEnum.AdShop);
            action?.Invoke();
        }
    }

    /// <summary>Runs only for a countdown that was seen to end.</summary>
    public void SetTimeEndCallBack(Action? callBack) => timeEndCallBack = callBack;

    public override void Clear()
    {
        base.Clear();
        NTimer.SafeDestroy(ref btnTimer);
    }
}
