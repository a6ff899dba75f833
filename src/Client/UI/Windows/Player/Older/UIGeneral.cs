using static Logic.LSetting.NotifiSettingType;

namespace UI;

/// <summary>Page of the older settings for music and sounds.</summary>
public sealed class UIGeneral : UIBase
{
    const string Rows = "Content/Main/Notice/Grid/";

    [PopupField(Rows + "Setting4/Main/Slider")] Slider bgmSlider;
    [PopupField(Rows + "Setting2/Main/Slider")] Slider audioSlider;

    public override string assetPath => "Player/Ui7019SettingGeneral_q5";

    public override EPopPanelType PopPanelType => EPopPanelType.Mask;

    public override void Refresh()
    {
        bgmSlider.Value = AudioManager.Instance.Alive?.GetMusicSetting() > 0 ? 1 : 0;
        audioSlider.Value = AudioManager.Instance.Alive?.GetSoundSetting() > 0 ? 1 : 0;
    }

    protected override void OnLoad()
    {
        bgmSlider.Changed += value => LSetting.I.SetSetting(MusicVolume, value);
        audioSlider.Changed += value => LSetting.I.SetSetting(SFXVolume, value);
    }

    protected override void OnShown() => Refresh();

    protected override void OnHidden(bool isClearAll) => LSetting.I.SaveNowSetting();
}
