namespace Skeln;

/// <summary>
/// Plays the main game's sounds on five channels, under the player's two switches. A play gives an id to pause or stop it by.
/// Most callers go through <see cref="Render.GameAudio"/>, which knows sounds by their rows.
/// </summary>
public sealed partial class AudioManager : Component
{
    /// <summary>What a play gives in place of an id when nothing is heard.</summary>
    public const int Refused = -1;

    static AudioListener? audioListener;

    /// <summary>While off, every play is refused.</summary>
    public bool enable = true;

    AudioChannel[] audioArr = [];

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

    /// <summary>Stops all channels but these after that many seconds, of which the last one fades out.</summary>
    public void StopOtherAudioChannel(float lerpTime, params AudioChannelType[] channelTypeArr)
    {
        foreach (var channel in Others(channelTypeArr)) channel.StopAll(lerpTime);
    }

    /// <summary>Turns all channels but these down, or with 1 up again. Later sounds follow.</summary>
    public void ModifyOtherAudioChannelVolume(float volumeTimes, params AudioChannelType[] channelTypeArr)
    {
        foreach (var channel in Others(channelTypeArr)) channel.ModifyOtherAudioChannelVolume(volumeTimes);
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
