namespace UI;

[Later("Chat")]
[OverTab(CITY, TRAIN, WORLD, Until = Until.TabCovered, StaysFor = [ALLIANCE])]
public sealed class UIChat : SceneUI
{
    public override string assetPath => "Chat/UIChat";
    public string CurrentChannel => "";
    public ChatTabs CurrentTab => ChatTabs.Invalid;
    public static void ResetAllianceMoveCityTime() { }
}
