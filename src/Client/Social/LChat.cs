namespace Logic;

[Later("Chat")]
public sealed class LChat : SessionIns<LChat>
{
    public void Login() { }
    public static bool enableChatInternalLog;
}
