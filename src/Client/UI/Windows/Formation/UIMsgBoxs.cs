namespace UI;

[Later("Formation")]
public sealed class UIMsgBoxs : UIBase
{
    public override string assetPath => "Common/UIMsgBoxs";
}

public sealed class UIMsgBoxsData : UIData
{
    public string topTitle = "", content = "", goodsBtnTitle = "";
    public Action? cliclCallBack, clickGoodBtnCallBack;
    public bool isCountingDown;
}
