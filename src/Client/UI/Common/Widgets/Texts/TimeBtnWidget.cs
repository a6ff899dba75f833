namespace UI;

/// <summary>A shop button with a countdown as its caption. At the end, it makes the shop's pages refresh.</summary>
public class TimeBtnWidget(SceneObject? root) : BtnIconWidget(root)
{
    NTimer.Timer? btnTimer;
    Action? timeEndCallBack;

    /// <summary>Counts down to <paramref name="time"/> plus the interval. If that time has passed, the action runs immediately.</summary>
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

    /// <summary>Only called if the countdown ends while the button exists, not if it was over from the start.</summary>
    public void SetTimeEndCallBack(Action? callBack) => timeEndCallBack = callBack;

    public override void Clear()
    {
        base.Clear();
        NTimer.SafeDestroy(ref btnTimer);
    }
}
