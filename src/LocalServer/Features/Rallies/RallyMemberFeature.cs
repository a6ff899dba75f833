namespace LocalServer;

/// <summary>Finds the players and neighbours in a rally.</summary>
sealed class RallyMemberFeature(World world, NeighbourFeature neighbours)
{
    public IEnumerable<(Player Player, March March)> PlayersIn(Rally rally)
    {
        foreach (var member in rally.Members.ToArray())
        {
            if (PlayerIn(member) is { } found) yield return found;
        }
    }

    /// <summary>Returns the player and their march; null for a neighbour, and if the character or the march no longer exists.</summary>
    public (Player Player, March March)? PlayerIn(RallyMember member)
    {
        if (neighbours.Has(member.PersonId) || world.TryFindPlayer(member.PersonId) is not { } player)
            return null;

        return player.Marches.Find(member.TroopId) is { } march ? (player, march) : null;
    }

    /// <summary>Returns the neighbours in a rally, with their remaining strength.</summary>
    /// <param name="loss">The share that they have lost.</param>
    public GarrisonLord[] LordsIn(Rally rally, double loss)
    {
        var lords = rally.Members.Where(member => neighbours.Has(member.PersonId));
        return [.. lords.Select(lord => new GarrisonLord(lord.PersonId, lord.Strength).WithLosses(loss))];
    }
}
