using static Dizi.Game.Sprite.SpriteConfig;

namespace Dizi.UI;

public sealed class UILevelSoliderInfoData : UIData
{
    public int ArmyId;
}

/// <summary>Presents a kind of soldier with the values that it would have in the player's army.</summary>
public sealed class UILevelSoliderInfo : UIPopWinBase
{
    [PopupField("Root/BG")] SceneObject sheet;

    public override string assetPath => "Level/UILevelSoldierInfo";

    protected override void OnLoad()
    {
        base.OnLoad();
        sheet.Child("confirmBtn").OnClick(OnClickCloseBtn);
    }

    protected override void OnShown()
    {
        var army = TableSet.Current.Get<CArmy>(((UILevelSoliderInfoData)InitData!).ArmyId);
        UICmpTools.SetSoldierPicture(sheet.Get<Image>("soldier_di/soldier"), army.Picture);
        Write("Title", LocalizationMgr.Get(army.Name));
        Write("Introduce/Text", LocalizationMgr.Get(army.Desc));
        for (int line = 0; line < 2; line++)
            Write($"attribute{line + 1}/Text", army.FunctionDesc.Count == 2 ? LocalizationMgr.Get(army.FunctionDesc[line]) : "");

        Write("AttrBG/Hp/Count", Scaled(SPRITE_MAX_HP, army.MaxHp));
        Write("AttrBG/Attack/Count", Scaled(SPRITE_ATK, army.Atk));
        Write("AttrBG/Defense/Count", Scaled(SPRITE_DEF, army.Def));
        Write("AttrBG/Speed/Count", $"{army.MidSpeed}");

        string Scaled(int attribute, int value) =>
            $"{ArmyFormationUtils.GetArmyPlayerAttribute(attribute, value, LPlayer.I.GetMainCityLevel(), army.ArmyType)}";
    }

    void Write(string path, string words) => sheet.Get<Text>(path).Value = words;
}
