namespace LocalServer;

/// <summary>The notice with the addresses and tokens of the services is being put together; each feature fills in its own.</summary>
sealed record Announcing(PlatformNtf Notice) : PlayerEvent;

/// <summary>Tells a client at its login where the services are.</summary>
sealed class PlatformFeature(World world)
{
    public void OnLoggedIn(Player player, LoggedIn _)
    {
        var notice = new PlatformNtf { gameID = ChatAddress.GameId, chatURL = world.Addresses.Chat, chatAccount = ChatAddress.OfPlayer(player.Id) };
        player.Raise(new Announcing(notice));
        player.Send(notice);
    }
}
