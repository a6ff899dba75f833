namespace LocalServer;

/// <summary>The statistics that a profile shows, by the ids of <see cref="CPlayerData"/>.</summary>
sealed class CounterFeature(World world)
{
    public PlayerCounterAck List(Player player, PlayerCounterReq request) =>
        new() { playerID = request.targetID, counter = new(world.TryFindPlayer(request.targetID)?.Counters.Values ?? []) };

    public void Add(Player player, int counterId, long amount)
    {
        var values = player.Counters.Values;
        values[counterId] = values.GetValueOrDefault(counterId) + amount;
        player.Send(new PlayerCounterNtf { counter = { [counterId] = values[counterId] } });
    }
}

sealed class Counters
{
    public Dictionary<int, long> Values { get; } = [];
}

static class CounterSection
{
    extension(Player player)
    {
        public Counters Counters => player.Section<Counters>();
    }
}
