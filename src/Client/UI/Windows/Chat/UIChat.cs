namespace UI;

[Later("Chat")]
[OverTab(CITY, TRAIN, WORLD, Until = Until.TabCovered, StaysFor = [ALLIANCE])]
public sealed class UIChat : SceneUI
{
    public override string assetPath => "Chat/UIChat";
    public static void ResetAllianceMoveCityTime() { }
}
