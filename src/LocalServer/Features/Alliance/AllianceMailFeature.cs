namespace LocalServer;

/// <summary>Letters to the alliance mailboxes of members. The number per day depends on the writer's rank.</summary>
sealed class AllianceMailFeature(TableSet tables, AllianceBookFeature book)
{
    public SendUnionMailTimesAck Count(Player player, SendUnionMailTimesReq request) => new() { times = player.AllianceLettersToday.Count };

    /// <summary>Checks whether the letter may be sent and, if so, counts it.</summary>
    public ErrCode TryCountLetter(Player player, IEnumerable<long> receivers)
    {
        if (book.AllianceOf(player.Id) is not { } alliance) return ErrCodePlayerNotInUnion;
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
