namespace LocalServer;

/// <summary>Tells all who sell something when the client's shop is ready to hear how things are.</summary>
sealed class ShopFeature
{
    public ShopAck Open(Player player, ShopReq request)
    {
        player.Raise(new ShopReady());
        return new();
    }

    /// <summary>A purchase may have come through while nobody could be told.</summary>
    public void OnReconnected(Player player, Reconnected _) => player.Raise(new ShopReady());
}

/// <summary>Whoever sells something now tells what the player holds of it.</summary>
sealed record ShopReady : PlayerEvent;
