namespace Skeln;

/// <summary>
/// Plays sounds on several channels, according to the player's music and sound settings. Playing a sound returns an id for pausing or
/// stopping it. <see cref="Render.GameAudio"/> plays sounds by table row.
/// </summary>
public sealed partial class AudioManager : Component
{
    /// <summary>Returned instead of an id if a sound was not played.</summary>
    public const int NotPlayed = -1;

    static AudioListener? audioListener;

    /// <summary>If false, no new sounds are played.</summary>
    public bool enable = true;

    AudioChannel[] audioArr = [];

    public static AudioManager? Instance { get; private set; }

    /// <summary>Creates the audio object. <see cref="MetaConfig.SoundSceneLimit"/> limits the simultaneous sounds per channel.</summary>
    public static void Initialize(string name = "AudioRoot")
    {
        var root = new SceneObject(name);
        root.KeepOnLoad();
        root.Add<AudioManager>();
        audioListener = root.Add<AudioListener>();
    }

    /// <summary>Disable this listener while another one is active.</summary>
    public static void EnabelAudioListener(bool enable) => audioListener.Alive?.Enabled = enable;

    public static void UnInitialize()
    {
        EnabelAudioListener(true);
        Instance.Alive?.StopAll();
    }

    /// <param name="time">Duration in seconds. 0 stands for the length of the sound; negative values loop it.</param>
    /// <param name="parent">Object that the sound is attached to, which gives a 3D sound its position.</param>
    public int Play(AudioChannelType channelType, string? assetPath, float time = 0, float volume = 1, float speed = 1, int priority = 0,
        AudioPlayMode playMode = AudioPlayMode.Normal, bool is3DAudio = false, SceneObject? parent = null)
    {
        if (!enable || string.IsNullOrEmpty(assetPath)) return NotPlayed;

        return Channel(channelType).Play(new(assetPath, time, volume, speed, priority, playMode, is3DAudio, parent));
    }

    /// <summary>Plays a sound. If it is already playing, it only restarts once the given share of it has been played.</summary>
    public int PlayPreemptive(AudioChannelType channelType, string assetPath, float time, float progress)
    {
        if (Find(assetPath) is not { } playing) return Play(channelType, assetPath, time);

        if (progress <= playing.Progress) playing.Restart();
        return playing.ID;
    }

    /// <summary>Doesn't stop the clock: a sound that doesn't loop still ends at its original time.</summary>
    public void Pause(int id) => Find(id)?.Source.Pause();
    public void UnPause(int id) => Find(id)?.Source.Resume();

    public void Stop(int id) => Release(Find(id));
    public void Stop(string assetPath) => Release(Find(assetPath));
    public void StopAndRelease(string assetPath) => Stop(assetPath);

    public void StopAll() => StopOtherAudioChannel(0);
    public void StopAudioChannel(AudioChannelType channelType) => Channel(channelType).StopAll(0);

    /// <summary>Stops all channels except the given ones after that many seconds, fading out during the last one.</summary>
    public void StopOtherAudioChannel(float lerpTime, params AudioChannelType[] channelTypeArr)
    {
        foreach (var channel in Others(channelTypeArr)) channel.StopAll(lerpTime);
    }

    /// <summary>Scales the volume of all channels except the given ones, including sounds that start later. 1 restores it.</summary>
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

        // Only the channel that owns the player reacts.
        foreach (var channel in audioArr) channel.ReleaseAudioObject(player);
    }
}
