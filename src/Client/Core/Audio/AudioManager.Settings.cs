namespace Skeln;

// How loud the player wants music and sounds: each has a switch, and a level that is kept while it is off.
public sealed partial class AudioManager
{
    public const string AUDIO_MUSIC_SETTING = "audio_music_setting";
    public const string AUDIO_SOUND_SETTING = "audio_sound_setting";

    static readonly VolumeSetting music = new(AUDIO_MUSIC_SETTING, "audio_music_level");
    static readonly VolumeSetting sounds = new(AUDIO_SOUND_SETTING, "audio_sound_level");

    /// <summary>From 0 to 1: all that plays in the game follows it.</summary>
    public static float LevelOf(bool isSound) => SettingOf(isSound).Level;

    /// <summary>Sets the volume of the sounds or of the music, and remembers it. 0 switches off and leaves the last one kept.</summary>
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

    /// <summary>Applies what is stored.</summary>
    public void LoadAudioSettingInfo()
    {
        OnValidate(isSound: false, music.IsOn ? music.Level : 0);
        OnValidate(isSound: true, sounds.IsOn ? sounds.Level : 0);
    }

    static VolumeSetting SettingOf(bool isSound) => isSound ? sounds : music;

    sealed class VolumeSetting(string switchKey, string levelKey)
    {
        /// <summary>A switch that was never touched is on.</summary>
        public bool IsOn => GamePlayerPrefs.GetBool(switchKey, defaultValue: true);

        public float Level
        {
            get
            {
                string key = GamePlayerPrefs.GetKey(levelKey);
                return KeyStore.Has(key) ? KeyStore.GetFloat(key) : 1;
            }
        }

        /// <summary>A level changes with each step of a slider, so the file waits until the switch changes or the settings close.</summary>
        public void Save(float value)
        {
            bool isOn = value > 0;
            if (isOn) KeyStore.Set(GamePlayerPrefs.GetKey(levelKey), value);

            // A switch that was never touched is stored, too.
            if (GamePlayerPrefs.GetBool(switchKey, defaultValue: !isOn) != isOn) GamePlayerPrefs.Set(switchKey, isOn);
        }
    }
}
