namespace LocalServer;

/// <summary>When the client's shop is ready, makes other features send the current state of the player's cards and chests.</summary>
sealed class ShopFeature
{
    public ShopAck Open(Player player, ShopReq request)
    {
        player.Raise(new ShopReady());
        return new();
    }

    /// <summary>A purchase may have been completed while the player was disconnected.</summary>
    public void OnReconnected(Player player, Reconnected _) => player.Raise(new ShopReady());
}

/// <summary>The client's shop is ready. Features send the current state of the player's cards and chests.</summary>
sealed record ShopReady : PlayerEvent;
