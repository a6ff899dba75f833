namespace UI;

/// <summary>Icon of a technology, with a star if it is recommended to the members. Dark while the technology is locked.</summary>
public sealed class TechItemNewWidget(SceneObject root) : BaseBtnWidget(root)
{
    [PopupField("Icon")] Image icon;
    [PopupField("Star")] SceneObject star;
    [PopupField("Black")] SceneObject black;

    public void SetData(AllianceTechData data)
    {
        UIHelper.SetImage(icon, data.techCfg.Icon, "AllianceSkill");
        star.Active = data.recommend;
        black.Active = !data.isActive;
    }
}
