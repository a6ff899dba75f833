namespace Logic;

[Later("Chat")]
public sealed class LChat : Ins<LChat>
{
    public void Login() { }
    public static bool enableChatInternalLog;
}
