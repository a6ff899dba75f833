namespace LocalServer;

/// <summary>Letters from characters whom the player has met along the way. Each is sent only once.</summary>
sealed class FirstLettersFeature(MailFeature mail)
{
    /// <summary>Items that shorten waiting times.</summary>
    const int FiveMinutes = 1032, FifteenMinutes = 1033;

    static readonly FirstLetter[] letters =
    [
        new(17111001, _ => true, Amount.Diamonds(20)), // the ferrywoman
        new(17111009, moment => moment.HasMap), // the ferrywoman, about the neighbours
        new(17111002, moment => moment.StagesWon >= 10), // the fowler
        new(17111003, moment => moment.HasLost, Amount.Item(FiveMinutes)), // the herb-wife
        new(17111004, moment => moment.Days >= 2, Amount.Diamonds(30)), // the lamplighter
        new(17111005, moment => moment.Days >= 4, Amount.Diamonds(30), Amount.Item(FiveMinutes)), // the drover
        new(17111006, moment => moment.StagesWon >= 20, Amount.Diamonds(50)), // the quarryman
        new(17111007, moment => moment.Days >= 7, Amount.Diamonds(60), Amount.Item(FifteenMinutes)), // the bell-founder
        new(17111008, moment => moment.StagesWon >= Neighbour.LastStage, Amount.Diamonds(100)), // the stargazer
    ];

    public void OnLoggedIn(Player player, LoggedIn _) => SendDueLetters(player);

    public void OnStageWon(Player player, StageWon _) => SendDueLetters(player);

    public void OnFightLost(Player player, FightLost _)
    {
        player.FirstLetters.HasLost = true;
        SendDueLetters(player);
    }

    /// <summary>This also counts the day, because a player may leave the game open and continue the next day.</summary>
    void SendDueLetters(Player player)
    {
        player.FirstLetters.CountDay(player.Now);
        if (!player.IsOpen("UnlockMailBtn")) return;

        var record = player.FirstLetters;
        var moment = new Moment(player.Progress.Stage - 1, record.Days, record.HasLost, player.IsOpen("UnlockWorldBtn"));
        foreach (var letter in letters)
        {
            if (letter.IsDue(moment) && record.Written.Add(letter.Template))
                mail.Send(player, letter.Template, rewards: letter.Gifts);
        }
    }

    readonly record struct Moment(int StagesWon, int Days, bool HasLost, bool HasMap);

    sealed record FirstLetter(int Template, Func<Moment, bool> IsDue, params Amount[] Gifts);
}

sealed class FirstLetters
{
    /// <summary>Hour at which a new day starts, in local time. That way, playing past midnight counts as one day.</summary>
    const int DayStartHour = 4;

    /// <summary>In days since 1970.</summary>
    long lastDay;

    /// <summary>
    /// Number of days on which the player has played. Other days don't count, so that the letters don't all arrive at once after a break.
    /// </summary>
    public int Days { get; private set; }

    public bool HasLost { get; set; }
    public HashSet<int> Written { get; } = [];

    public void CountDay(DateTimeOffset now)
    {
        long today = (now.ToLocalTime().AddHours(-DayStartHour).Date - DateTime.UnixEpoch).Days;
        if (today <= lastDay) return;

        Days++;
        lastDay = today;
    }
}

static class FirstLettersSection
{
    extension(Player player)
    {
        public FirstLetters FirstLetters => player.Section<FirstLetters>();
    }
}
