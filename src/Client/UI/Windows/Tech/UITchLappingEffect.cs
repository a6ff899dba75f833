using Dizi;

namespace UI;

/// <summary>Shows the bonuses gained by refining a technology.</summary>
[Popup("TchLapping/UIEra_tc2", Level = UIWidgetType.WT_Layer)]
public sealed class UITchLappingEffect : HistoricPopupLayer
{
    [PopupField("Root/content/star")] SceneObject stars;

    public override bool LFullScreen => true;

    public override bool PopBackEnabled => true;

    protected override object CreateContextData() => new CreateData { TechTypeID = (int)Context!.mArgs[0] };

    protected override void OnLoad() => sceneObject.Child("sp_bg").OnClick(() =>
    {
        AudioMgr.Instance.PlaySound(GameAudioID.ui_button_click);
        Hide();
    });

    protected override void OnShown()
    {
        if (InitData is not CreateData data) return;

        var controls = getWidget<UITchLappingEffectPop>()!;
        Refinement.Show(data.TechTypeID, controls.TextTitle, controls.ImgIcon, stars);
        controls.TextEffectDes.Value = Refinement.BonusText(data.TechTypeID, withSign: false);
    }

    public sealed class CreateData : PopupData
    {
        public int TechTypeID;
    }
}

public sealed class UITchLappingEffectPop : UIWidget
{
    public Text TextTitle, TextEffectDes;
    public Image ImgIcon;
    public SceneObject GoStar1, GoStar2, GoStar3;
}
