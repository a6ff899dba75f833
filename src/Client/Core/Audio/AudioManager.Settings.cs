namespace Skeln;

// Volume settings for music and sounds. Each has a switch and a level, which is kept while the switch is off.
public sealed partial class AudioManager
{
    public const string AUDIO_MUSIC_SETTING = "audio_music_setting";
    public const string AUDIO_SOUND_SETTING = "audio_sound_setting";

    static readonly VolumeSetting music = new(AUDIO_MUSIC_SETTING, "audio_music_level");
    static readonly VolumeSetting sounds = new(AUDIO_SOUND_SETTING, "audio_sound_level");

    /// <summary>Returns the stored volume of the sounds or the music, from 0 to 1, even while they are switched off.</summary>
    public static float LevelOf(bool isSound) => SettingOf(isSound).Level;

    /// <summary>Sets and saves the volume of the sounds or the music. 0 switches them off but keeps the stored level.</summary>
    public void OnValidate(bool isSound, float scaleFactor)
    {
        SettingOf(isSound).Save(scaleFactor);
        foreach (var channel in audioArr) channel.OnValidate(isSound, scaleFactor);
    }

    /// <summary>1 for on, 0 for off.</summary>
    public float GetMusicSetting() => music.IsOn ? 1 : 0;
    public float GetSoundSetting() => sounds.IsOn ? 1 : 0;

    public void SaveMusicSetting(float value) => music.Save(value);
    public void SaveSoundSetting(float value) => sounds.Save(value);

    /// <summary>Applies the stored settings.</summary>
    public void LoadAudioSettingInfo()
    {
        OnValidate(isSound: false, music.IsOn ? music.Level : 0);
        OnValidate(isSound: true, sounds.IsOn ? sounds.Level : 0);
    }

    static VolumeSetting SettingOf(bool isSound) => isSound ? sounds : music;

    sealed class VolumeSetting(string switchKey, string levelKey)
    {
        /// <summary>On by default.</summary>
        public bool IsOn => GamePlayerPrefs.GetBool(switchKey, defaultValue: true);

        public float Level
        {
            get
            {
                string key = GamePlayerPrefs.GetKey(levelKey);
                return KeyStore.Has(key) ? KeyStore.GetFloat(key) : 1;
            }
        }

        /// <summary>A slider changes the level constantly, so unlike the switch, it isn't written to disk at once.</summary>
        public void Save(float value)
        {
            bool isOn = value > 0;
            if (isOn) KeyStore.Set(GamePlayerPrefs.GetKey(levelKey), value);

            // The default is the opposite of the new value, so that a switch that was never set is stored too.
            if (GamePlayerPrefs.GetBool(switchKey, defaultValue: !isOn) != isOn) GamePlayerPrefs.Set(switchKey, isOn);
        }
    }
}
