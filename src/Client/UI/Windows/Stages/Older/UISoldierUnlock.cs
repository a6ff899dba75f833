namespace Dizi.UI;

public sealed class UISoldierUnlockUIData : UIData
{
    /// <summary>Id of a <see cref="CArmy"/> row.</summary>
    public int id;
}

/// <summary>Shows a soldier that the player has just unlocked.</summary>
public sealed class UISoldierUnlock : UIBase
{
    [PopupField("Root/SoldierItem/Bg")] Image soldierRankBg;
    [PopupField("Root/SoldierItem/Bg/Icon")] Image soldierIconImg;
    [PopupField("Root/SoldierItem/Bg/Icon/Name/Text")] Text soldierNameText;

    public override string assetPath => "Hero/UISoldierUnlock";
    public override bool IsDiziPanel => true;

    protected override void OnShown()
    {
        var army = TableSet.Current.Get<CArmy>(((UISoldierUnlockUIData)InitData!).id);
        UICmpTools.SetSoldierRankImg(soldierRankBg, army.Rarity);
        UICmpTools.SetSoldierIconImg(soldierIconImg, army.Icon);
        soldierNameText.Value = LocalizationMgr.Get(army.Name);
    }
}
