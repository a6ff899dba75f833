using Dizi.Game.Data;
using Game.Level;

namespace Logic;

/// <summary>
/// News about what happened while the player was away. Shown at login, or when the player returns to a game that was left open.
/// </summary>
public sealed class AbsenceReport : SessionIns<AbsenceReport>
{
    /// <summary>Minimum length of an absence for any news, in server milliseconds.</summary>
    public const long MinAbsence = 4 * TimeSpan.MillisecondsPerHour;

    /// <summary>Seconds after which the selected piece of news, or a claimed reward, is certain to be open.</summary>
    const float Pause = 1;

    const string ChestKey = "Unlock_Chest_Show";
    const string ThroneLost = "Away_throne_lost";

    /// <summary>The last absence that was long enough for news.</summary>
    Farewell lastAbsence = new(0, []);

    /// <summary>News that the player hasn't read yet; null if there is none.</summary>
    PendingNews? untold;

    /// <summary>Technologies whose research ended while the player was away.</summary>
    public IReadOnlyList<BuildingTechInfo> Researched =>
        [.. lastAbsence.Finished.Select(BuildingTechData.I.Find).OfType<BuildingTechInfo>()];

    /// <summary>What the player's alliance has lost or torn down in the meantime, the latest first.</summary>
    public IReadOnlyList<PastNews> Past { get; private set; } = [];

    /// <summary>Server time in milliseconds at which the player's alliance lost the throne; 0 if there is no news about that.</summary>
    public long ThroneLostAt { get; private set; }

    /// <summary>Whether the player is following a piece of news. The remaining news is shown when they are back.</summary>
    public bool IsFollowingNews => untold is { IsBegun: true };

    public void Init()
    {
        MessageMgr.RegisterMsg<PastNewsAck>(this, OnPastNews);
        if (Farewell.Kept() is { } note) OnReturn(note, mayOpen: () => false);

        var presence = new Presence(onMoved: note => OnReturn(note, mayOpen: () => true));
        FrameUpdateMgr.RegisterPerSecondFunListUpdate(this, _ =>
        {
            presence.Look();
            TryShowNews();
        });
    }

    /// <summary>Called after login. Opens the chest that has filled up in the meantime, with the news next to it.</summary>
    /// <param name="then">Called shortly after the player has closed the window.</param>
    /// <returns>False if there is no news.</returns>
    public bool Welcome(Action then)
    {
        if (untold == null || !MenuOepnUtils.CheckFuncOpenState(ChestKey)) return false;

        Show(untold with { Then = then });
        return true;
    }

    /// <summary>Called when the player has read a piece of news. Unlike letters, news isn't marked as read anywhere else.</summary>
    public void Forget(PastNews read) => Past = [.. Past.Where(news => news != read)];

    /// <inheritdoc cref="Forget(PastNews)"/>
    public void Forget(BuildingTechInfo read)
    {
        int[] unread = [.. lastAbsence.Research.Where(type => type != read.Type)];
        lastAbsence = lastAbsence with { Research = unread };
    }

    void OnReturn(Farewell note, Func<bool> mayOpen)
    {
        if (GameTime.Time - note.Time < MinAbsence) return;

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

    void TryShowNews()
    {
        if (untold is not { } news || !news.MayOpen()) return;
        if (FieldVisit.I.IsOn || !UIHelper.IsMainScreenFree) return;

        untold = null;
        if (MenuOepnUtils.CheckFuncOpenState(ChestKey)) Show(news);
    }

    void Show(PendingNews news)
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
                    untold = news with { MayOpen = CreateReturnCheck(MainTabs.Current), IsBegun = true };
                else
                    GoOn(news.Then);
            },
        });
    }

    /// <summary>The remaining news is shown when the player is back on the tab from which they followed a piece of news.</summary>
    static Func<bool> CreateReturnCheck(string tab)
    {
        // Until then, the selected piece of news hasn't been opened, and the player is still on the tab.
        float earliest = Clock.Time + Pause;
        return () => MainTabs.Current == tab && Clock.Time > earliest;
    }

    /// <summary>
    /// Continues after a pause. If the player is looking at claimed rewards by then, waits for another pause after they are closed.
    /// </summary>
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
    /// Whether to show the news automatically as soon as no window covers the main screen. After a login, <see cref="Welcome"/> shows it.
    /// </param>
    /// <param name="Then">Called when the player has read all news.</param>
    /// <param name="IsBegun">Whether the player has already followed a piece of news.</param>
    sealed record PendingNews(long Since, Func<bool> MayOpen, Action? Then = null, bool IsBegun = false);
}
