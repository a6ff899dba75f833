namespace UI;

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
