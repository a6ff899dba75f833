namespace UI;

/// <summary>The controls that the main screen's template points out, wherever it has put them.</summary>
public sealed class UIMain : UIWidget
{
    public Text TextDiamond, TextKing, TextActvRed, TextBuild;

    public SceneObject BtnShop, BtnIceBreak, BtnFalshSale, BtnLimit, BtnEraGift;
    public SceneObject BtnKingTreasure, BtnActv, BtnTask, BtnBuild;
    public SceneObject BtnGiftUnfold, BtnGiftFold;

    public SceneObject GoRedKing, GoActvRed, GoRedBuild, GoGiftList, GoFormation;
}
