namespace UI;

[Later("Formation")]
public sealed class UIPopTips : UIBase
{
    public override string assetPath => "Common/UIPopTips";
}

public sealed class UIPopTipsData : UIData
{
    public string content = "";
}
