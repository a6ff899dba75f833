namespace UI;

/// <summary>How far the training in the barracks is.</summary>
sealed class TrainingBar(Slider bar, Text timeLeft, Text trained)
{
    public void Refresh()
    {
        long left = LEvolution.I.produceFinishTime - GameTime.Time;
        bar.SceneObject.Active = left > 0;
        if (left <= 0 || CH<CReserveProduction>.I(1) is not { } training) return;

        long count = LEvolution.I.produceNum;
        float soldiersLeft = left / (training.RecruitmentTime * 1000f);
        bar.Value = 1 - soldiersLeft / count;
        timeLeft.Value = UIHelper.GetFormatTime(left);
        trained.Value = $"{count - (long)MathF.Ceiling(soldiersLeft)} / {count}";
    }
}

/// <summary>The gift that the dragon brings by the clock: a bubble to tap, and until then the time left.</summary>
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
            if (Pending is { } gift) MessageMgr.Send(new TakeOnlineRewardReq { id = gift.Id });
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
