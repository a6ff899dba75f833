namespace LocalServer;

/// <summary>Sends clients the address of the chat and the name of their account there after the login.</summary>
sealed class PlatformFeature(World world)
{
    public void OnLoggedIn(Player player, LoggedIn _) => player.Send(new PlatformNtf
    {
        gameID = ChatAddress.GameId,
        chatURL = world.Addresses.Chat,
        chatAccount = ChatAddress.OfPlayer(player.Id),
    });
}
