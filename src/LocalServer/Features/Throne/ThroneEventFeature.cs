namespace LocalServer;

/// <summary>The throne war in the activity centre. The battles take place on the map.</summary>
sealed class ThroneEventFeature(
    TableSet tables, EventCalendarFeature calendar, AssetFeature assets, HeroFeature heroes, ThroneFeature throne)
    : EventOfKind(tables, calendar, assets, heroes)
{
    public override EventKind Kind => EventKind.ThroneWar;

    public override IMessage Describe(Player player, EventRun run) => throne.Describe(player);
}
