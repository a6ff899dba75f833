using Dizi.Game.Data;
using Game.Level;

namespace Logic;

/// <summary>
/// What has happened while the player was away. He is told at the login, or when he comes back to a game that he had left open.
/// </summary>
public sealed class Homecoming : SessionIns<Homecoming>
{
    /// <summary>In server milliseconds. A shorter absence brings nothing to tell.</summary>
    public const long LeastAbsence = 4 * TimeSpan.MillisecondsPerHour;

    /// <summary>In seconds: by then the news that the player has chosen is open, or the reward that he has claimed.</summary>
    const float Pause = 1;

    const string ChestKey = "Unlock_Chest_Show";
    const string ThroneLost = "Away_throne_lost";

    /// <summary>The note with which the last longer absence began.</summary>
    Farewell lastAbsence = new(0, []);

    /// <summary>What the player still has to read; null when there is nothing.</summary>
    Untold? untold;

    /// <summary>What was being researched when he left, and no longer is.</summary>
    public IReadOnlyList<BuildingTechInfo> Researched =>
        [.. lastAbsence.Finished.Select(BuildingTechData.I.Find).OfType<BuildingTechInfo>()];

    /// <summary>What his alliance has lost or torn down meanwhile, the newest first.</summary>
    public IReadOnlyList<PastNews> Past { get; private set; } = [];

    /// <summary>
    /// In server milliseconds: since then it is no longer true that his alliance has the throne. 0 if nothing was heard of it.
    /// </summary>
    public long ThroneLostAt { get; private set; }

    /// <summary>The player is following one piece of news, and the others wait until he is back.</summary>
    public bool GoesOn => untold is { IsBegun: true };

    public void Init()
    {
        MessageMgr.RegisterMsg<PastNewsAck>(this, OnPastNews);
        if (Farewell.Kept() is { } note) ReturnFrom(note, mayOpen: () => false);

        var presence = new Presence(onMoved: note => ReturnFrom(note, mayOpen: () => true));
        FrameUpdateMgr.RegisterPerSecondFunListUpdate(this, _ =>
        {
            presence.Look();
            TellNews();
        });
    }

    /// <summary>Called after a login. Opens the chest that has filled in the meantime, with the news beside it.</summary>
    /// <param name="then">Follows soon after the player has closed it.</param>
    /// <returns>False when there is nothing to tell.</returns>
    public bool Welcome(Action then)
    {
        if (untold == null || !MenuOepnUtils.CheckFuncOpenState(ChestKey)) return false;

        Show(untold with { Then = then });
        return true;
    }

    /// <summary>Called when the player has read a piece of news, since no letter remembers that.</summary>
    public void Forget(PastNews read) => Past = [.. Past.Where(news => news != read)];

    /// <inheritdoc cref="Forget(PastNews)"/>
    public void Forget(BuildingTechInfo read)
    {
        int[] unread = [.. lastAbsence.Research.Where(type => type != read.Type)];
        lastAbsence = lastAbsence with { Research = unread };
    }

    void ReturnFrom(Farewell note, Func<bool> mayOpen)
    {
        if (GameTime.Time - note.Time < LeastAbsence) return;

        lastAbsence = note;
        untold = new(note.Time, mayOpen);
        MessageMgr.Send(new PastNewsReq { since = note.Time });
    }

    void OnPastNews(PastNewsAck answer)
    {
        Past = answer.news;
        ThroneLostAt = Past.FirstOrDefault(news => news.text == ThroneLost)?.time ?? 0;
        EventMgr.FireEvent(TEventType.PastNewsReceived);
    }

    void TellNews()
    {
        if (untold is not { } news || !news.MayOpen()) return;
        if (FieldVisit.I.IsOn || !UIHelper.IsMainScreenFree) return;

        untold = null;
        if (MenuOepnUtils.CheckFuncOpenState(ChestKey)) Show(news);
    }

    void Show(Untold news)
    {
        untold = null;
        bool isFollowing = false;
        WndMgr.Show<UIFakeWarReward>(new UIFakeWarRewardPopData
        {
            since = news.Since,
            following = () => isFollowing = true,
            closeCallBack = _ =>
            {
                if (isFollowing)
                    untold = news with { MayOpen = ReturnTo(MainTabs.Current), IsBegun = true };
                else
                    GoOn(news.Then);
            },
        });
    }

    /// <summary>While the player follows one piece of news, the others wait until he is back on the tab that he has left.</summary>
    static Func<bool> ReturnTo(string tab)
    {
        // Before that, what he has chosen isn't open yet.
        float earliest = Clock.Time + Pause;
        return () => MainTabs.Current == tab && Clock.Time > earliest;
    }

    /// <summary>What comes next waits a moment, and another one after the player has closed the list of what he has claimed.</summary>
    static void GoOn(Action? then) => NTimer.CountDown(Pause, () =>
    {
        if (PopupManager.I.IsOnTop<UIGetRewardList>())
            AwaitListClosed(() => GoOn(then));
        else
            then?.Invoke();
    });

    static void AwaitListClosed(Action then) => NTimer.CountDown(Pause, () =>
    {
        if (PopupManager.I.IsOnTop<UIGetRewardList>())
            AwaitListClosed(then);
        else
            then();
    });

    /// <param name="Since">When the absence began, in server milliseconds.</param>
    /// <param name="MayOpen">
    /// Whether the news open by themselves when nothing lies over the main screen. Those of a login wait for <see cref="Welcome"/>.
    /// </param>
    /// <param name="Then">What follows when the player has read them all.</param>
    /// <param name="IsBegun">He has followed one of them.</param>
    sealed record Untold(long Since, Func<bool> MayOpen, Action? Then = null, bool IsBegun = false);
}
