namespace UI;

[Later("Chat")]
public sealed class UIMainChatMsg : UIBase
{
    public override string assetPath => "Chat/UIMainChatMsg";
    public override WindowTraits Traits => WindowTraits.MainScreen | WindowTraits.LetsNewsPass;
    public SceneObject? ChatButton => null;
    public void SetState(bool state) { }
    public void SetVisable(bool visible) { }
    public void RefreshLayer() { }
}
