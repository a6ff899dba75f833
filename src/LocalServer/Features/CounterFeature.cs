/*
 * Keeps running totals per player by counter id, sends the client each total that changes, and
 * lists them for any player who can be found.
 */
namespace LocalServer;

/// <summary>The statistics in a player's profile, by counter id.</summary>
sealed class CounterFeature(World world)
{
    const int Kills = 12180008;

    public PlayerCounterAck List(Player player, PlayerCounterReq request)
    {
        var answer = new PlayerCounterAck { playerID = request.targetID };
        // Copies the totals, so that the kills, which come from the battle record, aren't written
        // into the stored ones.
        if (world.TryFindPlayer(request.targetID) is { } target)
            answer.counter = new(target.Counters.Values) { [Kills] = target.Battles.Kills };
        return answer;
    }

    public void Add(Player player, int counterId, long amount)
    {
        var values = player.Counters.Values;
        values.Increase(counterId, amount);
        // Sends the new total, not the increase.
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
