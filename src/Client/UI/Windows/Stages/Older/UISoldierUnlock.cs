namespace Dizi.UI;

public sealed class UISoldierUnlockUIData : UIData
{
    /// <summary>An army id.</summary>
    public int id;
}

/// <summary>Shows a kind of soldier that the player has just gained.</summary>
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
