namespace LocalServer;

/// <summary>
/// The course of the battle for the throne: who owns it, which neighbours come, and the rewards for each place in the ranking. Each step
/// counts from the time when it was due, even if the server was down.
/// </summary>
sealed class ThroneBattleFeature(
    World world, TableSet tables, ThroneClockFeature clock, ThroneFeature throne, StrongholdFeature strongholds,
    StrongholdFightFeature fights, ThroneArmyFeature armies, AllianceBookFeature alliances, MailFeature mail)
{
    const int VictoryLetter = 17111671, RankLetter = 17111672;

    /// <summary>Content id of the rows of <see cref="CActvRankSection"/> with the rewards for each place in a battle.</summary>
    const int RankRewards = 110;

    /// <summary>For reading only: changes aren't saved.</summary>
    ThroneBook Book => world.Alliances.Peek<ThroneBook>();

    public void OnLoggedIn(Player player, LoggedIn _)
    {
        if (!throne.Exists) return;

        Advance(player, player.NowMilliseconds);
        ScheduleNext(player);
    }

    public void OnDue(Player player, ThroneDue due)
    {
        Advance(player, due.Time);
        ScheduleNext(player);
    }

    public void OnEntered(Player player, StrongholdEntered entered)
    {
        if (entered.Id != ThroneFeature.Id) return;

        // A fight that began in the last seconds of the battle is won too late. Its winners would hold the throne until the next battle.
        if (Book.Status != ThroneActStatusBattle)
            strongholds.SendAllHome(entered.Id, entered.Time);
        else if (entered.IsNew)
            SetHeldSince(entered.Time);

        throne.NotifyChange();
        ScheduleNextForAll();
    }

    public void OnLeft(Player player, StrongholdLeft left)
    {
        if (left.Id != ThroneFeature.Id) return;

        SetHeldSince(0);
        throne.NotifyChange();
    }

    public void OnFought(Player player, StrongholdFought fought)
    {
        if (fought.Id == ThroneFeature.Id) throne.NotifyChange();
    }

    public void OnRanking(Player player, Ranking ranking)
    {
        if (ranking.Type != RankTypeKingWarDamage) return;

        foreach (var (id, damage) in strongholds.Peek(ThroneFeature.Id).Damage) ranking.Enter(id, damage);
    }

    /// <summary>For developers: skips to the next part of this kind.</summary>
    public void GoTo(Player player, ThroneActStatus status)
    {
        clock.GoTo(status, player.NowMilliseconds);
        Advance(player, player.NowMilliseconds);
        throne.NotifyChange();
        ScheduleNextForAll();
    }

    void Advance(Player witness, long upTo)
    {
        if (Book.Round < 0)
        {
            var stage = clock.StageAt(upTo);
            var throneBook = world.Alliances.Get<ThroneBook>();
            throneBook.Round = stage.Number;
            throneBook.Status = stage.Status;
        }

        bool hasChanged = false;
        while (NextStep() is var (time, runStep) && time <= upTo)
        {
            world.RunAt(time, () => runStep(witness, time));
            hasChanged = true;
        }

        if (hasChanged) throne.NotifyChange();
    }

    /// <summary>Returns the next step and its time.</summary>
    (long Time, Action<Player, long> Do) NextStep()
    {
        long end = clock.EndOf(Book.Round, Book.Status);
        (long Time, Action<Player, long> Do) next = (end, Turn);
        if (Book.Status != ThroneActStatusBattle) return next;

        long holder = strongholds.HolderOf(ThroneFeature.Id);
        bool isNew = holder != 0 && holder != Book.Owner;
        long owned = Book.HeldSince + throne.CaptureDuration;
        if (isNew && owned <= next.Time) next = (owned, Own);

        long? army = armies.TimeOf(Book.Round, Book.ArmiesSent);
        if (army < next.Time) next = (army.Value, SendArmy);
        return next;
    }

    void Turn(Player witness, long time)
    {
        if (Book.Status == ThroneActStatusBattle) End(witness, time);

        var book = world.Alliances.Get<ThroneBook>();
        bool isLast = book.Status == ThroneActStatusBattleAfter;
        book.Status = isLast ? ThroneActStatusPrepare : book.Status + 1;
        if (isLast) book.Round++;
        if (book.Status == ThroneActStatusBattle) Begin(witness, time);
        witness.Raise(new ThroneTurned());
    }

    void Begin(Player witness, long time)
    {
        var book = world.Alliances.Get<ThroneBook>();
        book.Defender = book.Owner;
        book.ArmiesSent = 0;
        book.HeldSince = 0;
        strongholds.Open(ThroneFeature.Id).ResetDamage();
        fights.Send(witness, ThroneFeature.Id, armies.Garrison(book.Owner, book.Round), time);
    }

    void SendArmy(Player witness, long time)
    {
        var book = world.Alliances.Get<ThroneBook>();
        var army = armies.Army(book.Round, book.ArmiesSent);
        book.ArmiesSent++;
        fights.Send(witness, ThroneFeature.Id, army, time);
    }

    void Own(Player witness, long time) => world.Alliances.Get<ThroneBook>().Owner = strongholds.HolderOf(ThroneFeature.Id);

    void End(Player witness, long time)
    {
        strongholds.SendAllHome(ThroneFeature.Id, time);
        var damage = strongholds.Peek(ThroneFeature.Id).Damage;
        long[] fighters = [.. damage.OrderByDescending(entry => entry.Value).ThenBy(entry => entry.Key).Select(entry => entry.Key)];
        if (alliances.CardOf(Book.Owner) is not { } winner)
        {
            SendRankRewards(fighters, LetterArg.Text("Player_infos_file_null"));
            return;
        }

        Congratulate(winner);
        SendRankRewards(fighters, winner.Name);

        // Raise this last, so that the letter to the king comes after the others.
        bool isNew = winner.Id != Book.Defender;
        witness.Raise(new ThroneWon(winner.Id, isNew, fighters, time) { FormerId = Book.Defender });
    }

    void Congratulate(AllianceCard winner)
    {
        if (alliances.Find(winner.Id) is not { } alliance) return;

        foreach (var member in alliances.PlayersIn(alliance)) mail.Send(member, VictoryLetter, [winner.Name]);
    }

    void SendRankRewards(long[] fighters, LetterArg winner)
    {
        var sections = tables.All<CActvRankSection>().Where(section => section.ContentId == RankRewards).ToArray();
        foreach (var (index, id) in fighters.Index())
        {
            int place = index + 1;
            if (world.TryFindPlayer(id) is not { } player) continue;
            if (Array.Find(sections, section => section.Rank.IncludesRank(place)) is { } section)
                mail.Send(player, RankLetter, [place, winner], [.. section.DisplayReward]);
        }
    }

    void SetHeldSince(long time) => world.Alliances.Get<ThroneBook>().HeldSince = time;

    void ScheduleNextForAll()
    {
        foreach (var player in world.Players) ScheduleNext(player);
    }

    void ScheduleNext(Player player)
    {
        long next = NextStep().Time;
        player.Schedule(new ThroneDue(next), next);
    }
}

/// <summary>The next step in the throne's two-day round is due. The time is in milliseconds.</summary>
sealed record ThroneDue(long Time) : PlayerEvent;

/// <summary>The next part of the throne's two-day round has begun.</summary>
sealed record ThroneTurned : PlayerEvent;

/// <summary>A battle for the throne is over, and an alliance owns it.</summary>
/// <param name="IsNew">Whether the alliance didn't own the throne before.</param>
/// <param name="Fighters">Players and neighbours, starting with those who have done the most damage.</param>
/// <param name="Time">In milliseconds.</param>
sealed record ThroneWon(long AllianceId, bool IsNew, IReadOnlyList<long> Fighters, long Time) : PlayerEvent
{
    /// <summary>The alliance that owned the throne when the battle began; 0 for none.</summary>
    public long FormerId { get; init; }
}
