namespace Dizi.UI;

public sealed class UISoldierUnlockUIData : UIData
{
    /// <summary>An army id.</summary>
    public int id;
}

/// <summary>Shows a kind of soldier that the player has just gained.</summary>
public sealed class UISoldierUnlock : UIBase
{
    [PopupField("Root/SoldierItem/Bg")] Image m_SoldierRankBg;
    [PopupField("Root/SoldierItem/Bg/Icon")] Image m_SoldierIconImg;
    [PopupField("Root/SoldierItem/Bg/Icon/Name/Text")] Text m_SoldierNameText;

    public override string assetPath => "Hero/UISoldierUnlock";
    public override bool IsDiziPanel => true;

    protected override void OnShown()
    {
        var army = TableSet.Current.Get<CArmy>(((UISoldierUnlockUIData)InitData!).id);
        UICmpTools.SetSoldierRankImg(m_SoldierRankBg, army.Rarity);
        UICmpTools.SetSoldierIconImg(m_SoldierIconImg, army.Icon);
        m_SoldierNameText.Value = LocalizationMgr.Get(army.Name);
    }
}
