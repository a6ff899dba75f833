using static Dizi.Game.Sprite.SpriteConfig;

namespace Dizi.UI;

public sealed class UILevelSoliderInfoData : UIData
{
    public int ArmyId;
}

/// <summary>Introduces a soldier, with the attributes that they would have in the player's army.</summary>
public sealed class UILevelSoliderInfo : UIPopWinBase
{
    [PopupField("Root/BG/Title")] Text titleText;
    [PopupField("Root/BG/soldier_di/soldier")] Image iconImage;
    [PopupField("Root/BG/Introduce/Text")] Text descText;
    [PopupField("Root/BG/attribute1/Text")] Text funcText1;
    [PopupField("Root/BG/attribute2/Text")] Text funcText2;
    [PopupField("Root/BG/AttrBG/Hp/Count")] Text hpText;
    [PopupField("Root/BG/AttrBG/Attack/Count")] Text atkText;
    [PopupField("Root/BG/AttrBG/Defense/Count")] Text defText;
    [PopupField("Root/BG/AttrBG/Speed/Count")] Text speedText;

    public override string assetPath => "Level/UILevelSoldierInfo";

    protected override void OnShown() => SetWindowInfo(TableSet.Current.Get<CArmy>(((UILevelSoliderInfoData)InitData!).ArmyId));

    void SetWindowInfo(CArmy army)
    {
        UICmpTools.SetSoldierPicture(iconImage, army.Picture);
        titleText.Value = LocalizationMgr.Get(army.Name);
        descText.Value = LocalizationMgr.Get(army.Desc);
        bool hasFunctions = army.FunctionDesc.Count == 2;
        funcText1.Value = hasFunctions ? LocalizationMgr.Get(army.FunctionDesc[0]) : "";
        funcText2.Value = hasFunctions ? LocalizationMgr.Get(army.FunctionDesc[1]) : "";

        hpText.Value = Scaled(SPRITE_MAX_HP, army.MaxHp);
        atkText.Value = Scaled(SPRITE_ATK, army.Atk);
        defText.Value = Scaled(SPRITE_DEF, army.Def);
        speedText.Value = $"{army.MidSpeed}";

        string Scaled(int attribute, int value) =>
            $"{ArmyFormationUtils.GetArmyPlayerAttribute(attribute, value, LPlayer.I.GetMainCityLevel(), army.ArmyType)}";
    }
}
