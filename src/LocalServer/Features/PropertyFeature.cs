namespace LocalServer;

/// <summary>The player's bonuses, summed from all that grant some. Fractions are in ten-thousandths.</summary>
sealed class PropertyFeature
{
    public PropAck List(Player player, PropReq request) => new() { propMap = Sum(player) };

    /// <summary>Call it after a change of what <see cref="SummingProperties"/> is told.</summary>
    public void Refresh(Player player) => player.Send(new PropNtf { propMap = Sum(player) });

    /// <summary>Gives the value of a property by its id, as of now.</summary>
    public Func<int, double> Of(Player player) => Sum(player).GetValueOrDefault;

    static Dictionary<int, double> Sum(Player player)
    {
        var sum = new SummingProperties([]);
        player.Raise(sum);
        return sum.Values.Where(entry => entry.Value != 0 && player.Tables.Find<CBuffProperty>(entry.Key) != null).ToDictionary();
    }
}

/// <summary>The player's bonuses are being summed; each feature adds those that it grants.</summary>
sealed record SummingProperties(Dictionary<int, double> Values) : PlayerEvent
{
    public void Add(int propertyId, double value) => Values[propertyId] = Values.GetValueOrDefault(propertyId) + value;
}
