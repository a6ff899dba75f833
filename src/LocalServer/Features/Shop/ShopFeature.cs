namespace LocalServer;

/// <summary>The client's shop is ready to hear how things are.</summary>
sealed class ShopFeature
{
    public ShopAck Open(Player player, ShopReq request)
    {
        player.Raise(new ShopReady());
        return new();
    }
}

/// <summary>Whoever sells something now tells what the player holds of it.</summary>
sealed record ShopReady : PlayerEvent;
