using static Logic.LSetting;

namespace UI;

/// <summary>Volume of the music or the sounds. The loudspeaker button mutes it and restores the previous volume.</summary>
public sealed class VolumeRow(SceneObject root) : UIWidgetBase(root)
{
    /// <summary>Minimum volume when unmuting, so that something can be heard.</summary>
    const float MinRestoredVolume = .25f;

    /// <summary>Volume change after which a sound is played as a sample.</summary>
    const float Step = .1f;

    [PopupField("Slider")] Slider slider;
    [PopupField("Switch")] Toggle speaker;

    /// <summary>Volume at which the last sample was played, or with which the settings were opened.</summary>
    float heard;

    public required NotifiSettingType Setting { private get; set; }

    bool IsSound => Setting == NotifiSettingType.SFXVolume;

    /// <summary>Shows the volume from the audio manager, which has its own settings because it is used before the login.</summary>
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

        slider.Value = on ? Math.Max(MinRestoredVolume, AudioManager.LevelOf(IsSound)) : 0;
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
