namespace UI;

/// <summary>The player's own portrait with level, power and stamina. The portrait updates itself.</summary>
public sealed class MainHeadWidget(SceneObject? root) : UIWidgetBase(root)
{
    const string HeadPath = "Bg/Mask/Head_q5";

    [PopupField("Level/Text")] Text levelText;
    [PopupField("Power/Text")] Text powerText;
    [PopupField("Slider", mandatory: false)] Slider? energySlider;

    BaseBtnWidget headBtnWidget = null!;

    /// <param name="energy">0 to 1.</param>
    public void SetData(int headId, int frameId, string level, string power, float energy)
    {
        levelText.Value = $"Lv.{level}";
        powerText.Value = power;
        energySlider.Alive?.Value = energy;
    }

    /// <summary>Shows the player's current data.</summary>
    public void ShowPlayer()
    {
        var player = LPlayer.I;
        PlayerAssetsMgr.I.GetShowAction(out long stamina, out long maxStamina);
        float energy = maxStamina > 0 ? (float)stamina / maxStamina : 0;
        string level = $"{LSkill.I.GetMainCityLevel()}";
        string power = ResourceUtils.GetResourceShowStr(player.TotalPower);
        SetData(player.AvatarCfgID, player.FrameId, level, power, energy);
    }

    public void SetClickHead(Action<object[]> callback) => headBtnWidget.SetBtnClickCallBack(callback);

    public override void Clear() => headBtnWidget.Clear();

    protected override void OnInit()
    {
        headBtnWidget = new BaseBtnWidget(rootObj.Child("Bg"));
        rootObj.Child(HeadPath).GetOrAdd<SelfHeadIconCompent>();
    }
}
