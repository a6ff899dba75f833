namespace LocalServer;

/// <summary>Letters to many members at once. How many a day depends on the writer's rank.</summary>
sealed class AllianceMailFeature(TableSet tables, AllianceBookFeature book)
{
    public SendUnionMailTimesAck Count(Player player, SendUnionMailTimesReq request) => new() { times = player.AllianceLettersToday.Count };

    /// <summary>Counts the letter when it may go out.</summary>
    public ErrCode TryCount(Player player, IEnumerable<long> receivers)
    {
        if (book.FindOf(player.Id) is not { } alliance) return ErrCodePlayerNotInUnion;
        if (receivers.Any(id => alliance.Find(id) == null)) return ErrCodeTargetNotInUnion;

        int allowed = tables.Find<CUnionClass>(alliance.Find(player.Id)!.RankRow)?.Mailtimes ?? 0;
        if (allowed < 1) return ErrCodeUnionMailNotPermit;
        if (player.AllianceLettersToday.Count >= allowed) return ErrCodeUnionMailTimesLimit;

        player.AllianceLettersToday.Count++;
        return ErrCodeSuccess;
    }
}

sealed class AllianceLetters : DailySection
{
    public int Count { get; set; }
}

static class AllianceLettersSection
{
    extension(Player player)
    {
        public AllianceLetters AllianceLettersToday => player.Today<AllianceLetters>();
    }
}
