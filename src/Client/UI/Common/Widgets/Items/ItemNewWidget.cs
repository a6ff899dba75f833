namespace UI;

/// <summary>
/// An item cell with a frame, picture, count and name, and a tip when it is clicked. Parts that are missing in the template are ignored.
/// </summary>
public partial class ItemNewWidget(SceneObject? root) : BaseBtnWidget(root)
{
    protected string folder = "Quality", itemFolder = "NewItem";

    protected Image? qualityIcon, icon;
    protected Text? countText, nameText;

    [PopupField("Icon1", mandatory: false)] protected Image? icon1;
    [PopupField("Time/Text", mandatory: false)] protected Text? descText;
    [PopupField("Time", mandatory: false)] protected SceneObject? descRootObj;
    [PopupField("Star", mandatory: false)] protected SceneObject? star;
    [PopupField("Quality/Lv", mandatory: false)] protected SceneObject? lvObj;
    [PopupField("StarNode", mandatory: false)] protected SceneObject? starNode;
    [PopupField("ui_zhuanquan_shuaguang", mandatory: false)] SceneObject? effectObj;
    [PopupField("GradeBG/BG", mandatory: false)] Image? heroGradeBg;
    [PopupField("GradeBG/BG/Ico", mandatory: false)] Image? heroGradeIcon;

    /// <summary>Hides the tag, the glow, the soldier's level and all stars; picture, count, name and click stay.</summary>
    public void Reset()
    {
        descRootObj.Alive?.Active = false;
        star.Alive?.Active = false;
        lvObj.Alive?.Active = false;
        SetFrameEffect(isEffectShow: false, 0);
        HideHeroDownStar();
    }

    /// <summary>Anything without a quality looks like a currency.</summary>
    public virtual void SetQuality(int quality) => UIHelper.SetQualityPaper(qualityIcon, quality > 0 ? quality : UIHelper.vmQuality);

    public virtual void SetQuality(string qualityDisplayKey) => UIHelper.SetImage(qualityIcon, qualityDisplayKey, folder, asyncMode: false);

    public virtual void SetFrameEffect(bool isEffectShow, int quality) => UIHelper.SetItemEffect(rootObj, isEffectShow, quality);

    public virtual void SetCount(string count, bool needX = true) => countText.Alive?.Value = needX && count != "" ? "x" + count : count;

    public virtual void SetTextColor(Color color) => countText.Alive?.Color = color;

    public void SetCountVis(bool isVis) => countText.Alive?.SceneObject.Active = isVis;

    public virtual void SetIcon(string iconDiaplayKey, string folder = "", bool nativeSize = false, bool asyncMode = false)
    {
        if (folder == "") folder = itemFolder;
        UIHelper.SetImage(icon, iconDiaplayKey, folder, nativeSize, asyncMode);
        UIHelper.SetImage(icon1, iconDiaplayKey, folder, nativeSize, asyncMode);
    }

    public virtual void SetIconColor(Color color) => icon.Alive?.Color = color;

    /// <summary>Shows either the picture or its alternative.</summary>
    public void SetIconOrIcon1(bool visible)
    {
        icon.Alive?.Enabled = visible;
        icon1.Alive?.Enabled = !visible;
    }

    public virtual void SetName(string name) => nameText.Alive?.Value = name;

    /// <summary>Sets the text of the tag on the cell. If it is empty, the tag is hidden.</summary>
    public virtual void SetDesc(string desc)
    {
        if (descText == null) return;

        descRootObj.Alive?.Active = desc != "";
        descText.Value = desc;
    }

    public void SetEffectVisible(bool visible) => effectObj.Alive?.Active = visible;

    /// <summary>Shows or hides the stars of a piece of equipment.</summary>
    public void SetStar(int id, bool show) => UIItemUtils.SetEquipStars(star, id, show);

    public void SetSoldierLv(int level) => UIHelper.SetArmyLevel(lvObj.Alive?.Transform, level);

    /// <summary>Shows 1 to 15 stars. Any other number hides them.</summary>
    public void ShowHeroDownStar(int star)
    {
        if (starNode == null) return;

        starNode.Active = star is >= 1 and <= HeroConst.MAX_STAR_LV;
        HeroUtils.SetHeroStarItem(starNode, star);
    }

    public void HideHeroDownStar() => starNode.Alive?.Active = false;

    public void ShowHeroRankTag(int quality)
    {
        UIHelper.SetImage(heroGradeBg.Alive?.SceneObject, heroGradeBg, UIHelper.GetHeroGradeQualityBgKey(quality), "Quality");
        UIHelper.SetImage(heroGradeIcon.Alive?.SceneObject, heroGradeIcon, UIHelper.GetHeroGradeQualityKey(quality), "Quality");
    }

    public void HideHeroRankTag()
    {
        heroGradeBg.Alive?.SceneObject.Active = false;
        heroGradeIcon.Alive?.SceneObject.Active = false;
    }

    public virtual void SetItemClickTips(string name, string desc, CValTypId_isi reward, int quality) =>
        SetItemClickTips(name, desc, quality);

    public virtual void SetItemClickTips(string name, string desc, int quality) =>
        SetBtnClickCallBack(OnClickTips, isEnable: true, name, desc, rootObj, quality);

    public virtual void SetItemClickTips(int heroId)
    {
        if (heroId != 0)
            SetBtnClickCallBack(() => PopupManager.I.ShowPanel<HeroInfoPreview>(new HeroInfoPreviewData { heroCfgId = heroId }));
    }

    public virtual void SetEquiptItemClickTips(int equipCfgId)
    {
        if (CH<CR8HeroEquip>.I(equipCfgId) != null)
            SetBtnClickCallBack(() => UIItemUtils.ShowEquipTips(equipCfgId));
    }

    protected virtual void OnClickTips(object[] parameters)
    {
        if (parameters is [string name, string desc, _, int quality, ..])
            UIBubbleTipsMgr.I.ShowTip(name, desc, quality, rootObj.Transform);
    }

    protected override void OnInit()
    {
        qualityIcon = FindFirst<Image>("Quality", "BG");
        icon = FindFirst<Image>("Icon", "Quality/Icon", "sp_icon");
        countText = FindFirst<Text>("Count", "Quality/Count", "Text");
        nameText = FindFirst<Text>("Name", "Quality/Name");

        GetChild("Quality").Alive?.Active = true;
        GetChild("Count").Alive?.Active = true;

        Reset();
        SetName("");
        SetCount("");
        SetEffectVisible(false);
    }
}
