namespace Skeln;

/// <summary>
/// Plays the main game's sounds on five channels, under the player's two switches. A play gives an id to pause or stop it by.
/// Most callers go through <see cref="Render.GameAudio"/>, which knows sounds by their rows.
/// </summary>
public sealed partial class AudioManager : Component
{
    /// <summary>What a play gives in place of an id when nothing is heard.</summary>
    public const int Refused = -1;

    public const string AUDIO_MUSIC_SETTING = "audio_music_setting";
    public const string AUDIO_SOUND_SETTING = "audio_sound_setting";

    const string MusicLevel = "audio_music_level";
    const string SoundLevel = "audio_sound_level";

    static AudioListener? audioListener;

    /// <summary>While off, every play is refused.</summary>
    public bool enable = true;

    AudioChannel[] audioArr = [];
    bool isMusicOpen, isSoundOpen;

    public static AudioManager? Instance { get; private set; }

    /// <summary>Makes the object that plays sounds. Its channels are as large as <see cref="MetaConfig.SoundSceneLimit"/> says.</summary>
    public static void Initialize(string name = "AudioRoot")
    {
        var root = new SceneObject(name);
        root.KeepOnLoad();
        root.Add<AudioManager>();
        audioListener = root.Add<AudioListener>();
    }

    /// <summary>The listener is off while the camera of the windows does the listening.</summary>
    public static void EnabelAudioListener(bool enable) => audioListener.Alive?.Enabled = enable;

    public static void UnInitialize()
    {
        EnabelAudioListener(true);
        Instance.Alive?.StopAll();
    }

    /// <param name="time">Seconds; 0 is the sound's own length, below 0 loops.</param>
    /// <param name="parent">Where a sound in space comes from.</param>
    public int Play(AudioChannelType channelType, string? assetPath, float time = 0, float volume = 1, float speed = 1, int priority = 0,
        AudioPlayMode playMode = AudioPlayMode.Normal, bool is3DAudio = false, SceneObject? parent = null)
    {
        if (!enable || string.IsNullOrEmpty(assetPath)) return Refused;

        return Channel(channelType).Play(new(assetPath, time, volume, speed, priority, playMode, is3DAudio, parent));
    }

    /// <summary>Plays a sound that is asked for again and again. It starts anew only once this share of it has been heard.</summary>
    public int PlayPreemptive(AudioChannelType channelType, string assetPath, float time, float progress)
    {
        if (Find(assetPath) is not { } playing) return Play(channelType, assetPath, time);

        if (progress <= playing.Progress) playing.Restart();
        return playing.ID;
    }

    /// <summary>The sound's time runs on: one that doesn't loop still ends when it would have.</summary>
    public void Pause(int id) => Find(id)?.Source.Pause();
    public void UnPause(int id) => Find(id)?.Source.Resume();

    public void Stop(int id) => Release(Find(id));
    public void Stop(string assetPath) => Release(Find(assetPath));
    public void StopAndRelease(string assetPath) => Stop(assetPath);

    public void StopAll() => StopOtherAudioChannel(0);
    public void StopAudioChannel(AudioChannelType channelType) => Channel(channelType).StopAll(0);

    /// <summary>Stops all channels but these after so many seconds, of which the last one fades out.</summary>
    public void StopOtherAudioChannel(float lerpTime, params AudioChannelType[] channelTypeArr)
    {
        foreach (var channel in Others(channelTypeArr)) channel.StopAll(lerpTime);
    }

    /// <summary>Turns all channels but these down, or with 1 up again. Later sounds follow.</summary>
    public void ModifyOtherAudioChannelVolume(float volumeTimes, params AudioChannelType[] channelTypeArr)
    {
        foreach (var channel in Others(channelTypeArr)) channel.ModifyOtherAudioChannelVolume(volumeTimes);
    }

    /// <summary>
    /// How loud the player wants music, or sounds, from 0 to 1: all that plays in the game follows it. What is off keeps its level.
    /// </summary>
    public static float LevelOf(bool isSound)
    {
        string key = GamePlayerPrefs.GetKey(isSound ? SoundLevel : MusicLevel);
        return KeyStore.Has(key) ? KeyStore.GetFloat(key) : 1;
    }

    /// <summary>Sets the volume of the sounds or of the music, and remembers it. 0 switches off and leaves the last one kept.</summary>
    public void OnValidate(bool isSound, float scaleFactor)
    {
        if (isSound)
            SaveSoundSetting(scaleFactor);
        else
            SaveMusicSetting(scaleFactor);
        foreach (var channel in audioArr) channel.OnValidate(isSound, scaleFactor);
    }

    /// <summary>1 for on, 0 for off.</summary>
    public float GetMusicSetting() => isMusicOpen ? 1 : 0;
    public float GetSoundSetting() => isSoundOpen ? 1 : 0;

    public void SaveMusicSetting(float value)
    {
        isMusicOpen = value > 0;
        Save(AUDIO_MUSIC_SETTING, isMusicOpen, MusicLevel, value);
    }

    public void SaveSoundSetting(float value)
    {
        isSoundOpen = value > 0;
        Save(AUDIO_SOUND_SETTING, isSoundOpen, SoundLevel, value);
    }

    /// <summary>Applies the stored switches of music and sound. One that was never touched is on.</summary>
    public void LoadAudioSettingInfo()
    {
        OnValidate(isSound: false, Stored(AUDIO_MUSIC_SETTING, isSound: false));
        OnValidate(isSound: true, Stored(AUDIO_SOUND_SETTING, isSound: true));

        static float Stored(string key, bool isSound)
        {
            bool isOff = KeyStore.Has(GamePlayerPrefs.GetKey(key)) && !GamePlayerPrefs.GetBool(key);
            return isOff ? 0 : LevelOf(isSound);
        }
    }

    internal AudioChannel Channel(AudioChannelType type) => audioArr[(int)type];

    protected override void OnCreate()
    {
        Instance = this;
        audioArr =
        [
            .. MetaConfig.SoundSceneLimit.Select((capacity, type) => new AudioChannel((AudioChannelType)type, capacity, SceneObject)),
        ];
        LoadAudioSettingInfo();
    }

    protected override void OnUpdate()
    {
        foreach (var channel in audioArr) channel.Update(Clock.Delta);
    }

    /// <summary>A level changes with each step of a slider, so the file waits until the switch changes or the settings close.</summary>
    static void Save(string key, bool isOn, string levelKey, float level)
    {
        if (isOn) KeyStore.Set(GamePlayerPrefs.GetKey(levelKey), level);
        if (!KeyStore.Has(GamePlayerPrefs.GetKey(key)) || GamePlayerPrefs.GetBool(key) != isOn)
            GamePlayerPrefs.Set(key, isOn);
    }

    IEnumerable<AudioChannel> Others(AudioChannelType[] spared) => audioArr.Where(channel => !spared.Contains(channel.Type));

    AudioObject? Find(int id) => Find(player => player.ID == id);
    AudioObject? Find(string path) => Find(player => player.Request.Path == path);
    AudioObject? Find(Func<AudioObject, bool> fits) => audioArr.SelectMany(channel => channel.Playing).FirstOrDefault(fits);

    void Release(AudioObject? player)
    {
        if (player == null) return;

        // Only the channel that plays it does anything.
        foreach (var channel in audioArr) channel.ReleaseAudioObject(player);
    }
}
