namespace UI;

[Later("Chapter")]
public sealed class UIGameChapter : UIBase
{
    public static UIGameChapter I => WndMgr.GetProxy<UIGameChapter>() ?? WndMgr.AddProxy<UIGameChapter>();

    public override string assetPath => "GameChapter/UIGameChapter";

    public void SetObjectState() { }
}
