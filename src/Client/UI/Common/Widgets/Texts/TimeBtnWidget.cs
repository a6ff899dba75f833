namespace UI;

/// <summary>A button with a countdown as its caption. At the end, it makes the shop's pages of chests and adverts refresh.</summary>
public class TimeBtnWidget(SceneObject? root) : BtnIconWidget(root)
{
    NTimer.Timer? btnTimer;
    Action? timeEndCallBack;

    /// <summary>
    /// Counts down to <paramref name="time"/> plus the interval, both in milliseconds, and then runs the action. If that time has already
    /// passed, the action runs immediately.
    /// </summary>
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

    /// <summary>Not called if the time had already passed at the start.</summary>
    public void SetTimeEndCallBack(Action? callBack) => timeEndCallBack = callBack;

    public override void Clear()
    {
        base.Clear();
        NTimer.SafeDestroy(ref btnTimer);
    }
}
