using Dizi.Game.Data;
using Game.Level;

namespace Logic;

/// <summary>
/// Notes on this device until when the player was here and what was under way, so that the next visit can begin with what has come of it.
/// Who has left the game open was away while the mouse lay still.
/// </summary>
public sealed class Homecoming : SessionIns<Homecoming>
{
    /// <summary>In server milliseconds. A shorter absence brings nothing to tell.</summary>
    public const long LeastAbsence = 4 * 60 * 60 * 1000;

    /// <summary>In server milliseconds.</summary>
    const long BetweenNotes = 60 * 1000;

    /// <summary>In seconds: by then the news that the player has chosen is open, or the reward that he has claimed.</summary>
    const float Pause = 1;

    const int Researchers = 3;

    const string ChestKey = "Unlock_Chest_Show";
    const string ThroneLost = "Away_throne_lost";

    /// <summary>The newest note of this visit.</summary>
    Farewell noted = new(0, []);

    /// <summary>The note with which the last longer absence began.</summary>
    Farewell lastAbsence = new(0, []);

    Vector2 pointer;

    /// <summary>In server milliseconds: when the mouse was moved last.</summary>
    long movedAt;

    /// <summary>Whether the player had left the game open, and hears the news as soon as nothing lies over the main screen.</summary>
    bool isBack;

    /// <summary>The player follows one piece of news. The others open again when he returns to the same tab.</summary>
    Unfinished? unfinished;

    /// <summary>When the player was here last, in server milliseconds; 0 when there is nothing to tell.</summary>
    public long LeftAt { get; private set; }

    /// <summary>What was being researched then, and no longer is.</summary>
    public IReadOnlyList<BuildingTechInfo> Researched =>
        [.. lastAbsence.Research.Except(Running()).Select(BuildingTechData.I.Find).OfType<BuildingTechInfo>()];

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
        if (Farewell.Read(GamePlayerPrefs.GetString(Key)) is { } note) ReturnFrom(note);

        pointer = Input.Pointer;
        movedAt = GameTime.Time;
        FrameUpdateMgr.RegisterPerSecondFunListUpdate(this, _ => OnSecond());
    }

    /// <summary>Opens the chest that has filled in the meantime, with the news beside it. Once for each absence.</summary>
    /// <param name="then">Follows soon after the player has closed it.</param>
    /// <returns>False when there is nothing to tell.</returns>
    public bool Welcome(Action? then = null)
    {
        if (LeftAt == 0 || !MenuOepnUtils.CheckFuncOpenState(ChestKey)) return false;

        ShowNews(LeftAt, then);
        LeftAt = 0;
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

    /// <returns>False after a shorter absence.</returns>
    bool ReturnFrom(Farewell note)
    {
        if (GameTime.Time - note.Time < LeastAbsence) return false;

        lastAbsence = note;
        LeftAt = note.Time;
        MessageMgr.Send(new PastNewsReq { since = LeftAt });
        return true;
    }

    void OnSecond()
    {
        if (Input.Pointer != pointer)
        {
            pointer = Input.Pointer;
            movedAt = GameTime.Time;
            if (noted.Time != 0 && ReturnFrom(noted)) isBack = true;
        }

        if (GameTime.Time - movedAt < BetweenNotes) Note();
        TellNews();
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

    /// <summary>0 for a researcher who has nothing to do.</summary>
    static int TechnologyOf(int researcher) => BuildingTechData.I.GetTechLevelUpInfo(researcher)?.techTp ?? 0;

    static int[] Running() => [.. Enumerable.Range(0, Researchers).Select(TechnologyOf).Where(type => type != 0)];

    /// <summary>Whether the note names what is being researched. Asked each second, so it makes no list.</summary>
    bool IsNoted()
    {
        int count = 0;
        for (int i = 0; i < Researchers; i++)
        {
            int type = TechnologyOf(i);
            if (type == 0) continue;
            if (count == noted.Research.Length || noted.Research[count] != type) return false;

            count++;
        }

        return count == noted.Research.Length;
    }

    void Note()
    {
        if (GameTime.Time - noted.Time < BetweenNotes && IsNoted()) return;

        noted = new(GameTime.Time, Running());
        GamePlayerPrefs.Set(Key, $"{noted}");
    }

    /// <summary>News of which the player has followed one piece.</summary>
    /// <param name="Since">When the absence began, in server milliseconds.</param>
    /// <param name="Then">What follows when he has read them all.</param>
    /// <param name="Tab">One of <see cref="MainMenuConst"/>.</param>
    /// <param name="From">In seconds of the game. Before that, what he has chosen isn't open yet.</param>
    sealed record Unfinished(long Since, Action? Then, string Tab, float From);

    /// <summary>What is noted on the device, as numbers with spaces between them.</summary>
    /// <param name="Time">When the player was here, in server milliseconds.</param>
    /// <param name="Research">The technologies that were being researched.</param>
    sealed record Farewell(long Time, int[] Research)
    {
        public override string ToString() => string.Join(' ', Research.Select(type => (long)type).Prepend(Time));

        /// <summary>Null for what is no note.</summary>
        public static Farewell? Read(string note)
        {
            long[] numbers = [.. note.Split(' ').Select(word => long.TryParse(word, out long number) ? number : 0)];
            return numbers[0] > 0 ? new(numbers[0], [.. numbers.Skip(1).Select(type => (int)type)]) : null;
        }
    }
}
