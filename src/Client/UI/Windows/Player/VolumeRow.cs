using static Logic.LSetting;

namespace UI;

/// <summary>The volume of the music or of the sounds. The loudspeaker beside it silences them, and brings the old volume back.</summary>
public sealed class VolumeRow(SceneObject root) : UIWidgetBase(root)
{
    /// <summary>The loudspeaker never brings back less than this, or nothing would be heard.</summary>
    const float Quiet = .25f;

    /// <summary>How far the volume of sounds moves until one is heard.</summary>
    const float Step = .1f;

    [PopupField("Slider")] Slider slider;
    [PopupField("Switch")] Toggle speaker;

    /// <summary>The volume at which the last sound was played while the player moved the slider.</summary>
    float heard;

    public required NotifiSettingType Setting { private get; set; }

    bool IsSound => Setting == NotifiSettingType.SFXVolume;

    /// <summary>Shows the volume as the audio knows it, which keeps its own record for the time before the login.</summary>
    public void Show()
    {
        bool isOn = IsSound ? AudioManager.Instance.Alive?.GetSoundSetting() > 0 : AudioManager.Instance.Alive?.GetMusicSetting() > 0;
        heard = isOn ? AudioManager.LevelOf(IsSound) : 0;
        slider.Value = heard;
        speaker.On = isOn;
    }

    protected override void OnInit()
    {
        slider.Changed += Set;
        speaker.Changed += Switch;
    }

    void Switch(bool on)
    {
        bool wasOn = slider.Value > 0;
        if (on == wasOn) return;

        slider.Value = on ? Math.Max(Quiet, AudioManager.LevelOf(IsSound)) : 0;
    }

    void Set(float volume)
    {
        LSetting.I.SetSetting(Setting, volume);
        speaker.On = volume > 0;
        if (!IsSound || Math.Abs(volume - heard) < Step) return;

        heard = volume;
        GameAudio.PlayAudio(AudioID.UIGeneric);
    }
}
