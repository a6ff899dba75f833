using Dizi.UI;

namespace UI;

public sealed class UIGoodsTipsData : UIData
{
    public string topTitle = "", goodsBtnTitle = "";

    /// <summary>Path of the picture. If empty, the template's own picture is shown.</summary>
    public string goodsPath = "";

    /// <summary>Both are called when the window has closed, whichever button was clicked.</summary>
    public Action? cliclCallBack, clickGoodBtnCallBack;
}

/// <summary>Shows a picture of an item.</summary>
public sealed class UIGoodsTips : UIPopWinBase
{
    [PopupField("Root/Goods1")] Image goodsPic;
    [PopupField("Root/Button/Text")] Text goodBtnText;

    Picture? defaultPicture;

    public override string assetPath => "Common/GoodsBox/UIGoodsBox";
    public override bool IsDiziPanel => false;
    public override bool UseDefaultUIRoot => false;

    UIGoodsTipsData Goods => (UIGoodsTipsData)InitData!;

    protected override void OnLoad() => defaultPicture = goodsPic.Picture;

    protected override void OnShown()
    {
        SetTopTitle(Goods.topTitle);
        goodBtnText.Value = Goods.goodsBtnTitle;
        goodsPic.Picture = defaultPicture;
        if (Goods.goodsPath != "") UICmpTools.SetImage(goodsPic, Goods.goodsPath);
    }

    protected override void OnHidden(bool isClearAll) => (Goods.cliclCallBack + Goods.clickGoodBtnCallBack)?.Invoke();
}
