namespace LocalServer;

/// <summary>Notifies all features that sell something when the client's shop is ready for their data.</summary>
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

/// <summary>The client's shop is ready. Each feature that sells something sends what the player has.</summary>
sealed record ShopReady : PlayerEvent;
