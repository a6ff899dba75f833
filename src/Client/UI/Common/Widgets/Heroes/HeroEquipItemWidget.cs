namespace UI;

/// <summary>A piece of a hero's equipment.</summary>
public class HeroEquipItemWidget(SceneObject? root) : BaseBtnWidget(root)
{
    /// <summary>Each glow is shown for qualities above the given one.</summary>
    static readonly (string Path, int Above)[] glows =
    [
        ("UI_zhuangbei_glow_01", 2), ("UI_zhuangbei_glow_02", 4), ("UI_zhuangbei_yellow", 5),
    ];

    public virtual void SetFrameBg(int quality)
    {
        UIHelper.SetQualityPaper(FindFirst<Image>("ItemBg", "Quality"), quality);
        UIHelper.SetQualityPaper(GetComponent<Image>("NumBg"), quality);
        UIHeroNewUtils.SetGrade(GetChild("GradeBG/BG"), quality);
        foreach (var (path, above) in glows) GetChild(path).Alive?.Active = quality > above;
    }

    public virtual void SetIcon(string iconDiaplayKey) =>
        UIHelper.SetImage(GetComponent<Image>("Icon"), iconDiaplayKey, "NewItem", asyncMode: false);

    public virtual void SetNumStr(string numStr)
    {
        FindFirst<Text>("NumText", "Count").Alive?.Value = numStr;
        GetChild("NumBg").Alive?.Active = numStr != "";
        GetChild("GlowBg").Alive?.Active = numStr == "";
    }

    public virtual void SetData(int equipCfgId, string numStr = "")
    {
        var row = CH<CItem>.I(equipCfgId);
        SetFrameBg(row?.Quality ?? 0);
        SetIcon(row?.StandardIcon ?? $"item {equipCfgId}");
        SetNumStr(numStr);
        UIItemUtils.SetEquipStars(GetChild("Star"), equipCfgId, show: CH<CR8HeroEquip>.I(equipCfgId) != null);
    }

    protected override void OnInit() => UIHelper.SetSpriteNormal(GetComponent<Image>("Icon"));
}
