namespace LocalServer;

/// <summary>Stores which notifications a player wants.</summary>
sealed class PushSwitchFeature
{
    /// <summary>More than the number of kinds of notifications.</summary>
    const int MaxKinds = 100;

    public MessagePushDetailAck List(Player player, MessagePushDetailReq request) => new() { state = player.Section<MessagePushState>() };

    public MessagePushSwitchAck Set(Player player, MessagePushSwitchReq request)
    {
        var state = player.Section<MessagePushState>();
        if (request.state is { funcSwitch.Count: <= MaxKinds } requested)
        {
            state.pushSwitch = requested.pushSwitch;
            state.funcSwitch = requested.funcSwitch;
        }

        return new MessagePushSwitchAck { state = state };
    }
}
