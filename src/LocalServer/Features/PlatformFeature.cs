namespace LocalServer;

/// <summary>Tells clients at login where the services are.</summary>
sealed class PlatformFeature(World world)
{
    public void OnLoggedIn(Player player, LoggedIn _) => player.Send(new PlatformNtf
    {
        gameID = ChatAddress.GameId,
        chatURL = world.Addresses.Chat,
        chatAccount = ChatAddress.OfPlayer(player.Id),
    });
}
