using Dizi.UI;

namespace UI;

public sealed class UIGoodsTipsData : UIData
{
    public string topTitle = "", goodsBtnTitle = "";

    /// <summary>Empty shows the template's own picture.</summary>
    public string goodsPath = "";

    /// <summary>Both run when the box has closed, whichever button did it.</summary>
    public Action? cliclCallBack, clickGoodBtnCallBack;
}

/// <summary>Presents one picture of goods.</summary>
public sealed class UIGoodsTips : UIPopWinBase
{
    [PopupField("Root/Goods1")] Image goodsPic;
    [PopupField("Root/Button/Text")] Text goodBtnText;

    Picture? usualPicture;

    public override string assetPath => "Common/GoodsBox/UIGoodsBox";
    public override bool IsDiziPanel => false;
    public override bool UseDefaultUIRoot => false;

    UIGoodsTipsData Goods => (UIGoodsTipsData)InitData!;

    protected override void OnLoad() => usualPicture = goodsPic.Picture;

    protected override void OnShown()
    {
        SetTopTitle(Goods.topTitle);
        goodBtnText.Value = Goods.goodsBtnTitle;
        goodsPic.Picture = usualPicture;
        if (Goods.goodsPath != "") UICmpTools.SetImage(goodsPic, Goods.goodsPath);
    }

    protected override void OnHidden(bool isClearAll) => (Goods.cliclCallBack + Goods.clickGoodBtnCallBack)?.Invoke();
}
