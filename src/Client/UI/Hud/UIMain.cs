namespace UI;

/// <summary>The controls that the main screen's template points out, wherever it has put them.</summary>
public sealed class UIMain : UIWidget
{
    public Text TextDiamond = null!, TextKing = null!, TextActvRed = null!, TextBuild = null!;

    public SceneObject BtnShop = null!, BtnIceBreak = null!, BtnFalshSale = null!, BtnLimit = null!, BtnEraGift = null!;
    public SceneObject BtnKingTreasure = null!, BtnActv = null!, BtnTask = null!, BtnBuild = null!;
    public SceneObject BtnGiftUnfold = null!, BtnGiftFold = null!;

    public SceneObject GoRedKing = null!, GoActvRed = null!, GoRedBuild = null!, GoGiftList = null!, GoFormation = null!;
}
