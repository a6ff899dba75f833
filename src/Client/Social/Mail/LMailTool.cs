namespace Logic;

/// <summary>Converts protocol messages to and from Base64, the format of the mail service.</summary>
public static class LMailTool
{
    public static string ObjectToByteBase64String(IMessage? message) => message == null ? "" : Convert.ToBase64String(message.ToBytes());

    /// <exception cref="FormatException">The text isn't valid Base64.</exception>
    /// <exception cref="InvalidProtocolBufferException">The message is corrupt.</exception>
    public static T Unpack<T>(string text) where T : IMessage, new() => Messages.Parse<T>(Convert.FromBase64String(text));
}
