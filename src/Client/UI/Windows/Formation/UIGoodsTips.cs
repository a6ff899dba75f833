namespace UI;

[Later("Formation")]
public sealed class UIGoodsTips : UIBase
{
    public override string assetPath => "Common/UIGoodsTips";
}

public sealed class UIGoodsTipsData : UIData
{
    public string topTitle = "", goodsPath = "", goodsBtnTitle = "";
}
