namespace LocalServer;

/// <summary>The message service: it remembers under which token each character's device can be reached.</summary>
sealed class MessageServiceFeature(SignInFeature signIn)
{
    public const string Root = "/plorn/Message";

    [Route(Root + "/device/register/aws")]
    public object Register(WebCall call)
    {
        if (signIn.CharacterOf(call) is not { } player) return SignInFeature.NotAllowed;
        if (call["user_id"] != $"{player.Id}" || call["device_token"] is not { Length: > 0 and < 4096 } token)
            return new { status = false, error_msg = "The device isn't this character's." };

        var device = player.Section<PushDevice>();
        device.Kind = call["device_type"];
        device.Token = token;
        return new { status = true };
    }
}

sealed class PushDevice
{
    public string Kind { get; set; } = "";
    public string Token { get; set; } = "";
}
