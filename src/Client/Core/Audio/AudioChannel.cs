namespace Skeln;

public enum AudioChannelType { UI, CITY, CITY_BUILDING, WORLD, LOADING }

/// <summary>How to play a sound that is already playing.</summary>
public enum AudioPlayMode
{
    /// <summary>Play it again, on top of the first one.</summary>
    Normal,

    /// <summary>Ignore the request. Used for music and background noise, and follows the music volume.</summary>
    Unique,

    /// <summary>Restart it from the beginning.</summary>
    Preemptive,
}

/// <summary>
/// A fixed number of players. When all are busy, a new sound replaces one with the lowest priority, or is refused if that priority isn't
/// below its own.
/// </summary>
sealed class AudioChannel
{
    readonly Queue<AudioObject> idleAudioObjectsQueue = [];

    readonly List<AudioObject> playingAudioObjectsList = [];

    /// <summary>Sounds by path. Missing files are stored as null, so that each is only looked up once.</summary>
    readonly Dictionary<string, Sound?> audioClipsDic = [];

    float soundVolumeScaleFactor = 1;
    float bgVolumeScaleFactor = 1;

    /// <summary>Volume factor for all sounds of this channel, in addition to the player's settings.</summary>
    float channelFactor = 1;

    /// <summary>Seconds until all sounds stop; 0 or less if no stop is scheduled.</summary>
    float secondsToStop;

    public AudioChannel(AudioChannelType channelType, int capacity, SceneObject root)
    {
        Type = channelType;
        for (int i = 0; i < capacity; i++)
            idleAudioObjectsQueue.Enqueue(new AudioObject($"AudioObject-{channelType}-{i + 1}", root));
    }

    public AudioChannelType Type { get; }
    public IReadOnlyList<AudioObject> Playing => playingAudioObjectsList;

    public int Play(in SoundRequest request)
    {
        if (!Enum.IsDefined(request.Mode)) return AudioManager.NotPlayed;

        // Music that is requested during a fade-out would stop when the fade ends, so end the fade now.
        if (secondsToStop > 0 && request.Mode == AudioPlayMode.Unique) StopAll(0);
        if (request.Mode != AudioPlayMode.Normal && FindPlayingAudioObject(request.Path) is { } same)
        {
            if (request.Mode == AudioPlayMode.Preemptive) same.Restart();
            return same.ID;
        }

        var clip = LoadClip(request.Path);
        if (clip == null) return AudioManager.NotPlayed;
        if (AcquireAudioObject(request.Priority) is not { } player) return AudioManager.NotPlayed;

        playingAudioObjectsList.Add(player);
        player.Source.Volume = VolumeOf(request);
        player.Play(clip, request);
        return player.ID;
    }

    public AudioObject? FindPlayingAudioObject(string assetPath) =>
        playingAudioObjectsList.Find(player => player.Request.Path == assetPath);

    public void ReleaseAudioObject(AudioObject player)
    {
        if (!playingAudioObjectsList.Remove(player)) return;

        player.Stop();
        idleAudioObjectsQueue.Enqueue(player);
    }

    /// <summary>Stops all sounds after the given number of seconds, fading out during the last one. 0 stops them at once.</summary>
    public void StopAll(float seconds)
    {
        secondsToStop = seconds;
        if (seconds > 0) return;

        while (playingAudioObjectsList is [var oldest, ..]) ReleaseAudioObject(oldest);
    }

    public void OnValidate(bool isSound, float scaleFactor)
    {
        if (isSound)
            soundVolumeScaleFactor = scaleFactor;
        else
            bgVolumeScaleFactor = scaleFactor;
        ApplyVolumes();
    }

    public void ModifyOtherAudioChannelVolume(float volumeTimes)
    {
        channelFactor = volumeTimes;
        ApplyVolumes();
    }

    public void Update(float deltaTime)
    {
        if (secondsToStop > 0)
        {
            StopAll(secondsToStop - deltaTime);
            ApplyVolumes();
        }

        for (int i = playingAudioObjectsList.Count - 1; i >= 0; i--)
        {
            if (playingAudioObjectsList[i].IsOver)
                ReleaseAudioObject(playingAudioObjectsList[i]);
        }
    }

    AudioObject? AcquireAudioObject(int priority)
    {
        if (idleAudioObjectsQueue.Count == 0)
        {
            var weakest = playingAudioObjectsList.MinBy(player => player.Request.Priority);
            if (weakest != null && weakest.Request.Priority < priority) ReleaseAudioObject(weakest);
        }

        return idleAudioObjectsQueue.TryDequeue(out var free) ? free : null;
    }

    Sound? LoadClip(string path)
    {
        if (audioClipsDic.TryGetValue(path, out var clip)) return clip;

        clip = ResourceMgr.LoadResource<Sound>(path);
        audioClipsDic[path] = clip;
        if (clip == null) Log.Warning($"There is no sound at {path}.");
        return clip;
    }

    void ApplyVolumes()
    {
        foreach (var player in playingAudioObjectsList) player.Source.Volume = VolumeOf(player.Request);
    }

    float VolumeOf(in SoundRequest request)
    {
        float setting = request.Mode == AudioPlayMode.Unique ? bgVolumeScaleFactor : soundVolumeScaleFactor;
        float fade = secondsToStop > 0 ? Math.Min(secondsToStop, 1) : 1;
        return Math.Clamp(request.Volume * setting * channelFactor * fade, 0, 1);
    }
}
