namespace LocalServer;

/// <summary>Which rallies there are: those with players in them are kept, those of neighbours alone follow from the clock.</summary>
sealed class RallyBookFeature(World world, RallyTargetFeature targets, NeighbourRallyFeature neighbourRallies)
{
    /// <summary>Ids from here on belong to rallies that players have started.</summary>
    public const long FirstOfPlayers = 95_000_000_000;

    /// <summary>The rallies of all alliances in which players take part. Changes to them aren't saved.</summary>
    public IEnumerable<Rally> WithPlayers => world.Alliances.Peek<Rallies>().Running.Values;

    /// <summary>All rallies of an alliance. Changes to them aren't saved.</summary>
    public IEnumerable<Rally> Of(long allianceId) =>
        WithPlayers.Where(rally => rally.AllianceId == allianceId).Concat(neighbourRallies.Of(allianceId));

    /// <summary>Whether a rally of the alliance goes against that target.</summary>
    public bool IsTargeted(long allianceId, long targetId) => Of(allianceId).Any(rally => rally.TargetId == targetId);

    /// <summary>Finds a rally; null when it is over. Changes to it aren't saved.</summary>
    public Rally? Find(long id) => FindWithPlayers(id) ?? neighbourRallies.Find(id);

    /// <inheritdoc cref="Find"/>
    public Rally? FindWithPlayers(long id) => WithPlayers.FirstOrDefault(rally => rally.Id == id);

    /// <summary>Finds the rally that a player's line-up has joined. Changes to it are saved.</summary>
    public Rally? OpenOf(March march)
    {
        var found = WithPlayers.FirstOrDefault(rally => rally.Members.Exists(member => member.TroopId == march.Id));
        return found == null ? null : Keep(found);
    }

    /// <summary>Gives the rally whose changes are saved, from now on if it has been a neighbours' one.</summary>
    public Rally Keep(Rally rally)
    {
        var rallies = world.Alliances.Get<Rallies>();
        if (rallies.Running.TryGetValue(rally.Id, out var kept)) return kept;

        // Nobody marches to something that leaves meanwhile.
        const long spare = 600_000;
        targets.Of(rally).Hold(rally.Due + spare);
        return rallies.Running[rally.Id] = rally;
    }

    /// <summary>The id of the next rally that a player starts.</summary>
    public long NextId() => MapIds.Rallies + FirstOfPlayers + ++world.Alliances.Get<Rallies>().Count;

    /// <summary>Forgets a rally without players: what becomes of it follows from the clock again.</summary>
    public void Release(Rally rally) => world.Alliances.Get<Rallies>().Running.Remove(rally.Id);

    /// <summary>Call it when a rally is over.</summary>
    /// <param name="time">In milliseconds.</param>
    public void Close(Rally rally, long time)
    {
        var rallies = world.Alliances.Get<Rallies>();
        rallies.Running.Remove(rally.Id);
        rallies.Close(rally, time);
    }
}
