namespace LocalServer;

/// <summary>The player's bonuses, summed over all features that grant any. Fractions are in ten-thousandths.</summary>
sealed class PropertyFeature
{
    /// <summary>Range of the ids of bonuses that only alliances give.</summary>
    const int FirstAllianceProperty = 30000, LastAllianceProperty = 30999;

    public PropAck List(Player player, PropReq request) => new() { propMap = Sum(player) };

    public UnionPropAck ListAllianceBonuses(Player player, UnionPropReq request)
    {
        SendAllianceBonuses(player);
        return new();
    }

    /// <summary>Must be called after a change to anything that features add to <see cref="SummingProperties"/>.</summary>
    public void Refresh(Player player)
    {
        player.Send(new PropNtf { propMap = Sum(player) });
        SendAllianceBonuses(player);
        player.Raise(new PropertiesChanged());
    }

    /// <summary>Returns a function that gives the value of a property by its id, as of now. Later changes don't affect it.</summary>
    public Func<int, double> Of(Player player) => Sum(player).GetValueOrDefault;

    /// <summary>Sends the bonuses that only alliances give. In this notice, 1 stands for 100 %.</summary>
    static void SendAllianceBonuses(Player player)
    {
        var values = Sum(player).Where(entry => entry.Key is >= FirstAllianceProperty and <= LastAllianceProperty);
        player.Send(new UnionPropNtf { propMap = values.ToDictionary(entry => entry.Key, entry => entry.Value / UnitOf(entry.Key)) });

        int UnitOf(int property) => player.Tables.Get<CBuffProperty>(property).ValueType == 0 ? 1 : 10_000;
    }

    static Dictionary<int, double> Sum(Player player)
    {
        var sum = new SummingProperties([]);
        player.Raise(sum);
        return sum.Values.Where(entry => entry.Value != 0 && player.Tables.Find<CBuffProperty>(entry.Key) != null).ToDictionary();
    }
}

/// <summary>Some of the player's bonuses may have changed.</summary>
sealed record PropertiesChanged : PlayerEvent;

/// <summary>The player's bonuses are being summed. Each feature adds those that it grants.</summary>
sealed record SummingProperties(Dictionary<int, double> Values) : PlayerEvent
{
    public void Add(int propertyId, double value) => Values.Increase(propertyId, value);
}
