using Dizi;
using Dizi.UI;
using static Dizi.Game.Sprite.SpriteConfig;

namespace UI;

/// <summary>The soldier or city that a stage unlocks.</summary>
[Popup("GameChapter/tc1")]
public sealed class UIChapterAwardPop : AwardPreviewPopup
{
    [PopupField("Root/tc/bg")] SceneObject soldierSheet;
    [PopupField("Root/tc/bg/sp_1")] Image picture;
    [PopupField("Root/tc/bg1")] SceneObject cityGround;
    [PopupField("Root/sp_castle")] SceneObject castle;
    [PopupField("Root/bg_down")] Image plinth;
    [PopupField("Root/txt_cage")] Text prizeName;
    [PopupField("Root/lab_2")] Text description;
    [PopupField("Root/cage_bg1")] SceneObject figures;

    protected override void OnShown()
    {
        var soldier = Level.AwardKind == AwardKind.Soldier ? Level.NewSoldier : null;
        soldierSheet.Active = soldier != null;
        figures.Active = soldier != null;
        cityGround.Active = soldier == null;
        castle.Active = soldier == null;
        if (soldier != null)
            ShowSoldier(soldier);
        else
            ShowCity();
    }

    void ShowCity()
    {
        Theme.Recolor(plinth, "blue");
        prizeName.Value = LocalizationMgr.Get("Chapter_city");
        description.Value = LocalizationMgr.Get("Chapter_city_desc");
    }

    void ShowSoldier(CArmy soldier)
    {
        var qualityColor = UIHelper.GetColorByQuality(soldier.Quality, isDark: true);
        Theme.Recolor(plinth, "pine");
        prizeName.Value = UIStringUtils.GetColorStr(qualityColor, LocalizationMgr.Get(soldier.Name));
        description.Value = LocalizationMgr.Get(soldier.Desc);
        UICmpTools.SetSoldierPicture(picture, soldier.Picture);
        ShowValue("hp_bg", BaseValueOf(SPRITE_MAX_HP, soldier.MaxHp));
        ShowValue("aitack_bg", BaseValueOf(SPRITE_ATK, soldier.Atk));
        ShowValue("deffance_bg", BaseValueOf(SPRITE_DEF, soldier.Def));
        ShowValue("speed_bg", soldier.BeginSpeed);

        int BaseValueOf(int attribute, int value) =>
            ArmyFormationUtils.GetArmyPlayerAttribute(attribute, value, cityLevel: 1, soldier.ArmyType);
    }

    void ShowValue(string name, float value) => figures.Get<Text>($"{name}/lab").Value = $"{value}";
}
