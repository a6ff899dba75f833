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

    /// <summary>Seconds allowed for the selected piece of news, or a claimed reward, to open.</summary>
    const float Pause = 1;

    const string ChestKey = "Unlock_Chest_Show";
    const string ThroneLostKey = "Away_throne_lost";

    /// <summary>The last absence that was long enough for news.</summary>
    Farewell lastAbsence = new(0, []);

    /// <summary>News to show at the next opportunity; null if there is none.</summary>
    PendingNews? pendingNews;

    /// <summary>Technologies whose research has ended since the player left.</summary>
    public IReadOnlyList<BuildingTechInfo> Researched =>
        [.. lastAbsence.FinishedResearch.Select(BuildingTechData.I.Find).OfType<BuildingTechInfo>()];

    /// <summary>
    /// News about the alliance's buildings, areas and throne, and about the player's line-ups that others have sent home. The latest comes
    /// first.
    /// </summary>
    public IReadOnlyList<PastNews> Past { get; private set; } = [];

    /// <summary>Server time in milliseconds at which the player's alliance lost the throne; 0 if there is no news about that.</summary>
    public long ThroneLostAt { get; private set; }

    /// <summary>Whether the player is following a piece of news. The remaining news is shown when they are back.</summary>
    public bool IsFollowingNews => pendingNews is { HasStarted: true };

    public void Init()
    {
        MessageMgr.RegisterMsg<PastNewsAck>(this, OnPastNews);
        if (Farewell.Kept() is { } note) OnReturn(note, mayOpen: () => false);

        var presence = new PresenceTracker(onMoved: note => OnReturn(note, mayOpen: () => true));
        FrameUpdateMgr.RegisterPerSecondFunListUpdate(this, _ =>
        {
            presence.Look();
            TryShowNews();
        });
    }

    /// <summary>Called after login. Opens the chest that has filled up in the meantime, with the news next to it.</summary>
    /// <param name="then">Called when the player has finished with the news.</param>
    /// <returns>False if there is no news, or if the chest is still locked.</returns>
    public bool Welcome(Action then)
    {
        if (pendingNews == null || !MenuOepnUtils.CheckFuncOpenState(ChestKey)) return false;

        Show(pendingNews with { Then = then });
        return true;
    }

    /// <summary>Called when the player has read a piece of news.</summary>
    public void MarkRead(PastNews read) => Past = [.. Past.Where(news => news != read)];

    /// <inheritdoc cref="MarkRead(PastNews)"/>
    public void MarkRead(BuildingTechInfo read)
    {
        int[] unread = [.. lastAbsence.Research.Where(type => type != read.Type)];
        lastAbsence = lastAbsence with { Research = unread };
    }

    void OnReturn(Farewell note, Func<bool> mayOpen)
    {
        if (GameTime.Time - note.Time < MinAbsence) return;

        lastAbsence = note;
        pendingNews = new(note.Time, mayOpen);
        MessageMgr.Send(new PastNewsReq { since = note.Time });
    }

    void OnPastNews(PastNewsAck answer)
    {
        Past = answer.news;
        ThroneLostAt = Past.FirstOrDefault(news => news.text == ThroneLostKey)?.time ?? 0;
        EventMgr.FireEvent(TEventType.PastNewsReceived);
    }

    void TryShowNews()
    {
        if (pendingNews is not { } news || !news.CanOpen()) return;
        if (FieldVisit.I.IsOn || !UIHelper.IsMainScreenFree) return;

        pendingNews = null;
        if (MenuOepnUtils.CheckFuncOpenState(ChestKey)) Show(news);
    }

    void Show(PendingNews news)
    {
        pendingNews = null;
        bool isFollowing = false;
        WndMgr.Show<UIFakeWarReward>(new UIFakeWarRewardPopData
        {
            since = news.Since,
            onNewsClicked = () => isFollowing = true,
            closeCallBack = _ =>
            {
                if (isFollowing)
                    pendingNews = news with { CanOpen = CreateReturnCheck(MainTabs.Current), HasStarted = true };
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
            RunAfterListCloses(() => GoOn(then));
        else
            then?.Invoke();
    });

    static void RunAfterListCloses(Action then) => NTimer.CountDown(Pause, () =>
    {
        if (PopupManager.I.IsOnTop<UIGetRewardList>())
            RunAfterListCloses(then);
        else
            then();
    });

    /// <param name="Since">When the absence began, in server milliseconds.</param>
    /// <param name="CanOpen">
    /// Whether to show the news automatically as soon as no window covers the main screen. After a login, <see cref="Welcome"/> shows it.
    /// </param>
    /// <param name="Then">Called when the player has closed the window without following another piece of news.</param>
    /// <param name="HasStarted">Whether the player has already followed a piece of news.</param>
    sealed record PendingNews(long Since, Func<bool> CanOpen, Action? Then = null, bool HasStarted = false);
}
