namespace UI;

[Later("Chat")]
public sealed class UIChat : SceneUI
{
    public override string assetPath => "Chat/UIChat";
    public static void ResetAllianceMoveCityTime() { }
}
