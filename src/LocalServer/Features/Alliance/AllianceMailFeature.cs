namespace LocalServer;

/// <summary>Letters to many members at once. How many a day depends on the writer's rank.</summary>
sealed class AllianceMailFeature(TableSet tables, AllianceBookFeature book)
{
    public SendUnionMailTimesAck Count(Player player, SendUnionMailTimesReq request) => new() { times = player.AllianceLettersToday };

    /// <summary>Counts the letter when it may go out.</summary>
    public ErrCode TrySend(Player player, IEnumerable<long> receivers)
    {
        if (book.FindOf(player.Id) is not { } alliance) return ErrCodePlayerNotInUnion;
        if (receivers.Any(id => alliance.Find(id) == null)) return ErrCodeTargetNotInUnion;

        int allowed = tables.Find<CUnionClass>(alliance.Find(player.Id)!.RankRow)?.Mailtimes ?? 0;
        if (allowed < 1) return ErrCodeUnionMailNotPermit;
        if (player.AllianceLettersToday >= allowed) return ErrCodeUnionMailTimesLimit;

        player.AllianceLettersToday++;
        return ErrCodeSuccess;
    }
}

sealed class AllianceLetters
{
    public long Day { get; set; }
    public int Count { get; set; }
}

static class AllianceLettersSection
{
    extension(Player player)
    {
        public int AllianceLettersToday
        {
            get
            {
                var letters = player.Sections.Peek<AllianceLetters>();
                return letters.Day == player.Day ? letters.Count : 0;
            }
            set
            {
                var letters = player.Section<AllianceLetters>();
                letters.Day = player.Day;
                letters.Count = value;
            }
        }
    }
}
