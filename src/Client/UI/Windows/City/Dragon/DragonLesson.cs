namespace UI;

/// <summary>Explains a dragon technology and the effect of its next level.</summary>
public sealed class DragonLesson(SceneObject root) : UIWidgetBase(root)
{
    const int SoldierKindCount = 4;

    [PopupField("SkillItem/LevelBG/Text")] Text level;
    [PopupField("SkillItem/SkillImage")] Image icon;
    [PopupField("Stat/Desc")] Text description;
    [PopupField("RaisLevel/LeftText")] Text powerNow;
    [PopupField("RaisLevel/RightText")] Text powerNext;
    [PopupField("RaisLevel/Power/Arrow")] SceneObject powerArrow;
    [PopupField("RaisLevel/lead_sordiers/Arrow")] SceneObject soldiersArrow;
    [PopupField("RaisLevel/lead_sordiers/LeftText")] Text soldiersNow;
    [PopupField("RaisLevel/lead_sordiers/RightText")] Text soldiersNext;

    public void Show(DragonTech tech)
    {
        var row = tech.Row;
        var next = tech.NextConfig;
        description.Value = LocalizationMgr.Get(tech.MConfig.DescDragon);
        level.Value = LocalizationMgr.Format("LV_offline", tech.Level);
        UIHelper.SetImage(icon, tech.MConfig.IconDragon, "Dragon");

        powerArrow.Active = next != null;
        powerNow.Value = UIStringUtils.ExchangeCostValue(row?.Power ?? 0);
        powerNext.Value = next == null ? "" : UIStringUtils.ExchangeCostValue(next.Power);

        soldiersArrow.Active = next != null;
        soldiersNow.Value = $"{SoldierKindCount * (row?.SoldierLimitCount ?? 0)}";
        soldiersNext.Value = next == null ? "" : $"{SoldierKindCount * next.SoldierLimitCount}";
    }
}
