namespace LocalServer;

/// <summary>Stores which notifications a player wants.</summary>
sealed class PushSwitchFeature
{
    /// <summary>More than the number of kinds of notifications.</summary>
    const int MaxKinds = 100;

    public MessagePushDetailAck List(Player player, MessagePushDetailReq request) => new() { state = player.Section<MessagePushState>() };

    public MessagePushSwitchAck Set(Player player, MessagePushSwitchReq request)
    {
        var kept = player.Section<MessagePushState>();
        if (request.state is { funcSwitch.Count: <= MaxKinds } wanted)
        {
            kept.pushSwitch = wanted.pushSwitch;
            kept.funcSwitch = wanted.funcSwitch;
        }

        return new MessagePushSwitchAck { state = kept };
    }
}
