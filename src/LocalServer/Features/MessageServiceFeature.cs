namespace LocalServer;

/// <summary>The message service, which stores the push token of each character's device.</summary>
sealed class MessageServiceFeature(SignInFeature signIn)
{
    public const string Root = "/plorn/Message";

    const int MaxKindLength = 100, MaxTokenLength = 4096;

    [Route(Root + "/device/register/aws")]
    public object Register(WebCall call) => signIn.AsCharacter(call, player =>
    {
        if (call["user_id"] != $"{player.Id}") return Refused("The device doesn't belong to this character.");

        string kind = call["device_type"];
        string token = call["device_token"];
        if (token == "" || token.Length > MaxTokenLength || kind.Length > MaxKindLength)
            return Refused("This isn't the token of a device.");

        var device = player.Section<PushDevice>();
        device.Kind = kind;
        device.Token = token;
        return new { status = true };
    });

    static object Refused(string reason) => new { status = false, error_msg = reason };
}

sealed class PushDevice
{
    public string Kind { get; set; } = "";
    public string Token { get; set; } = "";
}
