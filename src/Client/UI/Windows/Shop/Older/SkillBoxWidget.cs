namespace UI;

/// <summary>An item displayed like a skill, with icon, background and frame. The template may omit any of them.</summary>
public class SkillBoxWidget(SceneObject root) : UIWidgetBase(root)
{
    protected const string itemFolder = "Item", qualityFolder = "Quality";

    [PopupField("Icon", mandatory: false)] Image? icon;
    [PopupField("Bg", mandatory: false)] Image? background;
    [PopupField("Quality", mandatory: false)] Image? frame;

    public virtual void SetData(ItemData item, bool useNaticeSize)
    {
        UIHelper.SetImage(icon, item.DisplayKey, itemFolder, useNaticeSize);
        SetQuality(item.Cfg?.Quality ?? 0);
    }

    public void SetQuality(int quality) =>
        UIHelper.SetImage(frame, UIHelper.GetDisplayKeyByQuality(quality, UIHelper.QualityImgSourceEnum.IconBg1), qualityFolder);

    public void SetBg(int displayKey, string folderName) => UIHelper.SetImage(background, displayKey, folderName);
}

/// <summary>An item displayed like a skill, with a number and a shadow.</summary>
public sealed class SkillBoxShopWidget(SceneObject root) : SkillBoxWidget(root)
{
    [PopupField("Num", mandatory: false)] Text? count;
    [PopupField("Shadow", mandatory: false)] Image? shadow;

    public override void SetData(ItemData item, bool useNaticeSize)
    {
        base.SetData(item, useNaticeSize);
        SetNum(item);
    }

    public void SetNum(ItemData item) => SetNum($"x{item.Count}");

    public void SetNum(string desc) => count.Alive?.Value = desc;

    public void SetShadowVisible(bool visible) => shadow.Alive?.Enabled = visible;
}
