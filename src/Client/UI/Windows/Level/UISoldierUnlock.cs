namespace Dizi.UI;

public sealed class UISoldierUnlockUIData : UIData
{
    /// <summary>An army id.</summary>
    public int id;
}

/// <summary>Shows a kind of soldier that the player has just gained.</summary>
public sealed class UISoldierUnlock : UIBase
{
    [PopupField("Root/SoldierItem/Bg")] Image frame;
    [PopupField("Root/SoldierItem/Bg/Icon")] Image picture;
    [PopupField("Root/SoldierItem/Bg/Icon/Name/Text")] Text nameText;

    public override string assetPath => "Hero/UISoldierUnlock";
    public override bool IsDiziPanel => true;

    protected override void OnLoad()
    {
        sceneObject.Child("Root/Black").OnClick(CloseSelf);
        sceneObject.Child("Root/ConfirmButton").OnClick(CloseSelf);
    }

    protected override void OnShown()
    {
        base.OnShown();
        var army = TableSet.Current.Get<CArmy>(((UISoldierUnlockUIData)InitData!).id);
        UICmpTools.SetSoldierRankImg(frame, army.Rarity);
        UICmpTools.SetSoldierIconImg(picture, army.Icon);
        nameText.Value = LocalizationMgr.Get(army.Name);
    }
}
