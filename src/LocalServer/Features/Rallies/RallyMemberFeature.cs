namespace LocalServer;

/// <summary>Who stands behind the places of a rally.</summary>
sealed class RallyMemberFeature(World world, NeighbourFeature neighbours)
{
    public IEnumerable<(Player Player, March March)> PlayersIn(Rally rally)
    {
        foreach (var member in rally.Members.ToArray())
        {
            if (PlayerIn(member) is { } found) yield return found;
        }
    }

    /// <summary>The player and his line-up; null for a neighbour, and for somebody whose character is gone.</summary>
    public (Player Player, March March)? PlayerIn(RallyMember member)
    {
        if (neighbours.Has(member.PersonId) || world.TryFindPlayer(member.PersonId) is not { } player)
            return null;

        return player.Marches.Find(member.TroopId) is { } march ? (player, march) : null;
    }

    /// <summary>The neighbours in a rally, with the strength that they have left.</summary>
    /// <param name="loss">The share that they have lost.</param>
    public GarrisonLord[] LordsIn(Rally rally, double loss)
    {
        var lords = rally.Members.Where(member => neighbours.Has(member.PersonId));
        return [.. lords.Select(lord => new GarrisonLord(lord.PersonId, lord.Strength).After(loss))];
    }
}
