using Dizi.Game.Data;
using Game.Level;

namespace Logic;

/// <summary>Tells the player what has happened while he was away for hours. <see cref="Presence"/> knows when that was.</summary>
public sealed class Homecoming : SessionIns<Homecoming>
{
    /// <summary>In seconds: by then the news that the player has chosen is open, or the reward that he has claimed.</summary>
    const float Pause = 1;

    const string ChestKey = "Unlock_Chest_Show";
    const string ThroneLost = "Away_throne_lost";

    /// <summary>The note with which the last longer absence began.</summary>
    Farewell lastAbsence = new(0, []);

    /// <summary>Whether he hasn't heard yet what has happened during that absence.</summary>
    bool isUntold;

    /// <summary>Whether the player had left the game open, and hears the news as soon as nothing lies over the main screen.</summary>
    bool isBack;

    /// <summary>The player follows one piece of news. The others open again when he returns to the same tab.</summary>
    Unfinished? unfinished;

    /// <summary>What was being researched then, and no longer is.</summary>
    public IReadOnlyList<BuildingTechInfo> Researched =>
        [.. lastAbsence.Research.Except(BuildingTechData.I.Researching).Select(BuildingTechData.I.Find).OfType<BuildingTechInfo>()];

    /// <summary>What his alliance has lost or torn down meanwhile, the newest first.</summary>
    public IReadOnlyList<PastNews> Past { get; private set; } = [];

    /// <summary>
    /// In server milliseconds: since then it is no longer true that his alliance has the throne. 0 if nothing was heard of it.
    /// </summary>
    public long ThroneLostAt { get; private set; }

    static string Key => KeyOf(LPlayer.I.PlayerID);

    public static string KeyOf(long playerId) => $"Farewell_{playerId}";

    public void Init()
    {
        MessageMgr.RegisterMsg<PastNewsAck>(this, OnPastNews);
        if (Farewell.Load(Key) is { IsLongAgo: true } lastVisit) AskForNews(lastVisit);

        var presence = new Presence(Key, OnReturn);
        FrameUpdateMgr.RegisterPerSecondFunListUpdate(this, _ =>
        {
            presence.Look();
            TellNews();
        });
    }

    /// <summary>Opens the chest that has filled in the meantime, with the news beside it. Once for each absence.</summary>
    /// <param name="then">Follows soon after the player has closed it.</param>
    /// <returns>False when there is nothing to tell.</returns>
    public bool Welcome(Action? then = null)
    {
        if (!isUntold || !MenuOepnUtils.CheckFuncOpenState(ChestKey)) return false;

        ShowNews(lastAbsence.Time, then);
        isUntold = false;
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

    void ShowNews(long since, Action? then)
    {
        unfinished = null;
        WndMgr.Show<UIFakeWarReward>(new UIFakeWarRewardPopData
        {
            since = since,
            following = () => unfinished = new(since, then, MainTabs.Current, Clock.Time + Pause),
            closeCallBack = _ =>
            {
                if (unfinished == null) Follow(then);
            },
        });
    }

    /// <summary>Goes on with what comes next, once the player has read the list of what he has claimed.</summary>
    /// <param name="wasReading">The list was open a moment ago. When it closes, the next thing waits a little longer.</param>
    static void Follow(Action? then, bool wasReading = false) => NTimer.CountDown(Pause, () =>
    {
        bool isReading = PopupManager.I.IsOnTop<UIGetRewardList>();
        if (isReading || wasReading)
            Follow(then, isReading);
        else
            then?.Invoke();
    });

    void OnReturn(Farewell before)
    {
        AskForNews(before);
        isBack = true;
    }

    void AskForNews(Farewell before)
    {
        lastAbsence = before;
        isUntold = true;
        MessageMgr.Send(new PastNewsReq { since = before.Time });
    }

    void TellNews()
    {
        bool hasReturned = unfinished is { } left && MainTabs.Current == left.Tab && Clock.Time > left.From;
        if (!isBack && !hasReturned) return;
        if (FieldVisit.I.IsOn || !UIHelper.IsMainScreenFree) return;

        if (isBack)
            Welcome();
        else
            ShowNews(unfinished!.Since, unfinished.Then);
        isBack = false;
    }

    void OnPastNews(PastNewsAck answer)
    {
        Past = answer.news;
        ThroneLostAt = Past.FirstOrDefault(news => news.text == ThroneLost)?.time ?? 0;
        EventMgr.FireEvent(TEventType.PastNewsReceived);
    }

    /// <summary>News of which the player has followed one piece.</summary>
    /// <param name="Since">When the absence began, in server milliseconds.</param>
    /// <param name="Then">What follows when he has read them all.</param>
    /// <param name="Tab">One of <see cref="MainMenuConst"/>.</param>
    /// <param name="From">In seconds of the game. Before that, what he has chosen isn't open yet.</param>
    sealed record Unfinished(long Since, Action? Then, string Tab, float From);
}
