namespace Logic;

// The two sets of the logic engine in which the player's bonuses are kept.
public sealed partial class LPlayer
{
    readonly GameEngine.Attribute attribute = new(null);
    GameEngine.Player? player;

    /// <summary>
    /// The engine's player, whose attributes contain all properties of the table, as base value plus bonus. Null while nobody is logged in.
    /// </summary>
    public GameEngine.Player? getPlayer() => player;

    /// <summary>Only the bonuses, and only those that the server has sent so far.</summary>
    public GameEngine.Attribute getBuffAttribute() => attribute;

    protected override void OnSessionEnd() => DestroyEnginePlayer();

    /// <summary>After a reconnect, the new player replaces the previous one.</summary>
    void CreateEnginePlayer()
    {
        DestroyEnginePlayer();
        var engine = GameEngine.Engine.getSingletonPtr();
        player = engine.getWorld().createPlayer("", "", null)!;
        engine.setOwnerPlayer(player);

        var attributes = player.getAttribute()!;
        foreach (var row in CH<CBuffProperty>.RawList()) PlayerPropGameData.AddProperty(attributes, row);

        var reserveLimit = attributes.getProperty(TableSet.BatchSizeBonus) as GameEngine.Property<long>;
        reserveLimit?.set((long)MetaConfig.Reserve_Num_Base, isInit: true);
    }

    void DestroyEnginePlayer()
    {
        if (player == null) return;

        // The red dots watch its properties.
        GameEngine.RedPointManager.getSingletonPtr().clear();
        var engine = GameEngine.Engine.getSingletonPtr();
        engine.setOwnerPlayer(null);
        engine.getWorld().destroyPlayer(player.getId());
    }
}
