namespace UI;

/// <summary>Explains a dragon technology and the effect of its next level.</summary>
public sealed class DragonLesson(SceneObject root) : UIWidgetBase(root)
{
    const int SoldierKindCount = 4;

    [PopupField("SkillItem/LevelBG/Text")] Text level;
    [PopupField("SkillItem/SkillImage")] Image icon;
    [PopupField("Stat/Desc")] Text description;
    [PopupField("RaisLevel/LeftText")] Text currentPower;
    [PopupField("RaisLevel/RightText")] Text nextPower;
    [PopupField("RaisLevel/Power/Arrow")] SceneObject powerArrow;
    [PopupField("RaisLevel/lead_sordiers/Arrow")] SceneObject soldiersArrow;
    [PopupField("RaisLevel/lead_sordiers/LeftText")] Text currentSoldiers;
    [PopupField("RaisLevel/lead_sordiers/RightText")] Text nextSoldiers;

    public void Show(DragonTech tech)
    {
        var row = tech.Row;
        var next = tech.NextConfig;
        description.Value = LocalizationMgr.Get(tech.MConfig.DescDragon);
        level.Value = LocalizationMgr.Format("LV_offline", tech.Level);
        UIHelper.SetImage(icon, tech.MConfig.IconDragon, "Dragon");

        powerArrow.Active = next != null;
        currentPower.Value = UIStringUtils.ExchangeCostValue(row?.Power ?? 0);
        nextPower.Value = next == null ? "" : UIStringUtils.ExchangeCostValue(next.Power);

        soldiersArrow.Active = next != null;
        currentSoldiers.Value = $"{SoldierKindCount * (row?.SoldierLimitCount ?? 0)}";
        nextSoldiers.Value = next == null ? "" : $"{SoldierKindCount * next.SoldierLimitCount}";
    }
}
