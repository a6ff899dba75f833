namespace UI;

[Later("Chat")]
public sealed class UIChatModerationSetting : UIBase
{
    public override string assetPath => "Chat/q5/chatRoomSetting";
}
