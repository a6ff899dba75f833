namespace LocalServer;

/// <summary>Which rallies there are: those with players in them are kept, those of neighbours alone follow from the clock.</summary>
sealed class RallyBookFeature(World world, RallyTargetFeature targets, NeighbourRallyFeature neighbourRallies)
{
    /// <summary>Ids from here on belong to rallies that players have started.</summary>
    public const long FirstOfPlayers = 95_000_000_000;

    /// <summary>The rallies of all alliances that players have joined. Don't change them.</summary>
    public IEnumerable<Rally> WithPlayers => world.Alliances.Peek<Rallies>().Running.Values;

    /// <summary>All of an alliance. Only to look at.</summary>
    public IEnumerable<Rally> Of(long allianceId) =>
        WithPlayers.Where(rally => rally.AllianceId == allianceId).Concat(neighbourRallies.Of(allianceId));

    /// <summary>Whether the alliance has one against that target.</summary>
    public bool IsTargeted(long allianceId, long targetId) => Of(allianceId).Any(rally => rally.TargetId == targetId);

    /// <summary>For reading only: a change would not be saved. Null for a rally that is over.</summary>
    public Rally? Find(long id) => FindWithPlayers(id) ?? neighbourRallies.Find(id);

    /// <inheritdoc cref="Find"/>
    public Rally? FindWithPlayers(long id) => WithPlayers.FirstOrDefault(rally => rally.Id == id);

    /// <summary>The one in which a player's line-up is, to change.</summary>
    public Rally? OpenOf(March march)
    {
        var found = WithPlayers.FirstOrDefault(rally => rally.Members.Exists(member => member.TroopId == march.Id));
        return found == null ? null : Keep(found);
    }

    /// <summary>Gives the rally for changing it. From now on it is saved.</summary>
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

    /// <summary>No player is left in it, so it belongs to the clock again.</summary>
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
