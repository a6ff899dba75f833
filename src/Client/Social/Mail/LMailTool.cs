namespace Logic;

/// <summary>Messages as the Base64 texts in which the mail service keeps them.</summary>
public static class LMailTool
{
    public static string ObjectToByteBase64String(IMessage? message) => message == null ? "" : Convert.ToBase64String(message.ToBytes());

    /// <exception cref="FormatException">It is no Base64.</exception>
    /// <exception cref="InvalidProtocolBufferException">It holds another message, or a damaged one.</exception>
    public static T Unpack<T>(string text) where T : IMessage, new() => Messages.Parse<T>(Convert.FromBase64String(text));
}
