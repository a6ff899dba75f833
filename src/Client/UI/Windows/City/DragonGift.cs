namespace UI;

/// <summary>The dragon's regular gift: a bubble to click, or a countdown until the next one.</summary>
sealed class DragonGift
{
    readonly SceneObject bubble, clock;
    readonly TimeUpdateText countdown;

    public DragonGift(SceneObject bubble, SceneObject clock, TimeUpdateText countdown, Action? onTap = null)
    {
        this.bubble = bubble;
        this.clock = clock;
        this.countdown = countdown;
        bubble.OnClick(() =>
        {
            onTap?.Invoke();
            if (Pending is { } gift)
                MessageMgr.SendOnce(new TakeOnlineRewardReq { id = gift.Id });
        });
    }

    static OnlineRewardObj? Pending => DragonData.I.mOnlineReward?.onlineRewardObj is { Id: > 0 } gift ? gift : null;

    public void Refresh()
    {
        long? due = Pending?.EndTime * 1000;
        bubble.Active = due < GameTime.Time;
        clock.Active = due >= GameTime.Time;
        if (due is { } end) countdown.InitEndTime(end);
    }
}
