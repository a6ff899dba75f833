namespace LocalServer;

/// <summary>Finds and stores rallies. Those with players are saved; those with only neighbours are derived from the time.</summary>
sealed class RallyBookFeature(World world, RallyTargetFeature targets, NeighbourRallyFeature neighbourRallies)
{
    /// <summary>Numbers in the range <see cref="MapIds.Rallies"/> from here on belong to rallies that players have started.</summary>
    public const long FirstPlayerRallyId = 95_000_000_000;

    /// <summary>The rallies of all alliances in which players take part. For reading only: changes aren't saved.</summary>
    public IEnumerable<Rally> WithPlayers => world.Alliances.Peek<Rallies>().Running.Values;

    /// <summary>Returns all rallies of an alliance. For reading only: changes aren't saved.</summary>
    public IEnumerable<Rally> Of(long allianceId) =>
        WithPlayers.Where(rally => rally.AllianceId == allianceId).Concat(neighbourRallies.Of(allianceId));

    /// <summary>Whether one of the alliance's rallies is directed at this target.</summary>
    public bool IsTargeted(long allianceId, long targetId) => Of(allianceId).Any(rally => rally.TargetId == targetId);

    /// <summary>Returns a rally; null if it isn't running. For reading only: changes aren't saved.</summary>
    public Rally? Find(long id) => FindWithPlayers(id) ?? neighbourRallies.Find(id);

    /// <summary>Like <see cref="Find"/>, but also returns null for a rally of only neighbours.</summary>
    public Rally? FindWithPlayers(long id) => WithPlayers.FirstOrDefault(rally => rally.Id == id);

    /// <summary>Returns the rally that a player's line-up has joined, for changing it; null if there is none.</summary>
    public Rally? OpenRallyOf(March march)
    {
        var found = WithPlayers.FirstOrDefault(rally => rally.Members.Exists(member => member.TroopId == march.Id));
        return found == null ? null : Keep(found);
    }

    /// <summary>Returns a rally for changing it. If only neighbours were in it so far, it is saved from now on.</summary>
    public Rally Keep(Rally rally)
    {
        var rallies = world.Alliances.Get<Rallies>();
        if (rallies.Running.TryGetValue(rally.Id, out var existing)) return existing;

        // Keep the target from disappearing while the rally is marching to it.
        const long spare = 600_000;
        targets.Of(rally).Hold(rally.Due + spare);
        return rallies.Running[rally.Id] = rally;
    }

    /// <summary>Returns the id for the next rally that a player starts.</summary>
    public long NextId() => MapIds.Rallies + FirstPlayerRallyId + ++world.Alliances.Get<Rallies>().Count;

    /// <summary>Stops saving a rally without players. It is derived from the time again.</summary>
    public void Release(Rally rally) => world.Alliances.Get<Rallies>().Running.Remove(rally.Id);

    /// <summary>Must be called when a rally is over.</summary>
    /// <param name="time">In milliseconds.</param>
    public void Close(Rally rally, long time)
    {
        var rallies = world.Alliances.Get<Rallies>();
        rallies.Running.Remove(rally.Id);
        rallies.Close(rally, time);
    }
}
