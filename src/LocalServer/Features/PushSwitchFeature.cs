namespace LocalServer;

/// <summary>Keeps which notifications a player wants.</summary>
sealed class PushSwitchFeature
{
    public MessagePushDetailAck List(Player player, MessagePushDetailReq request) => new() { state = player.Section<MessagePushState>() };

    public MessagePushSwitchAck Set(Player player, MessagePushSwitchReq request)
    {
        var kept = player.Section<MessagePushState>();
        if (request.state is { } wanted) (kept.pushSwitch, kept.funcSwitch) = (wanted.pushSwitch, wanted.funcSwitch);
        return new MessagePushSwitchAck { state = kept };
    }
}
