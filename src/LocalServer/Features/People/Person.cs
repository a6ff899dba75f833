namespace LocalServer;

/// <summary>A person whom a player can meet. Either <see cref="Player"/> or <see cref="Neighbour"/> is set.</summary>
/// <param name="Info">The public record, as others see it.</param>
sealed record Person(UnifyPlayerInfo Info)
{
    public Player? Player { get; init; }
    public Neighbour? Neighbour { get; init; }

    public long Id => Info.ID;
    public string Name => Info.head.name;
    public long Power => Info.powers.Sum(power => power.val);

    /// <summary>A short record for lists of people, such as friends.</summary>
    public PlayerSummary Summary => new()
    {
        playerId = Id,
        head = Info.head,
        unionID = Info.unionID,
        unionNickName = Info.unionNickName,
        unionName = Info.unionName,
        power = Power,
        chatAccount = Info.chatAccount,
    };
}
