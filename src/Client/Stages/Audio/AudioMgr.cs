namespace Dizi;

/// <summary>
/// Plays music and sounds from <see cref="CAudioDizi"/>. Each playback has a positive id. If nothing is played, 0 or a negative number is
/// returned instead.
/// </summary>
public sealed class AudioMgr : Component
{
    public const int LimitCountPerID = 5;

    const string MusicKey = UIStringUtils.Music_Pre_Key;
    const string SoundKey = UIStringUtils.Sfx_Pre_Key;

    readonly Stack<AudioObject> idle = [];
    readonly List<(int SourceId, AudioObject Player)> playingAudioObjects = [];
    readonly Dictionary<string, Sound?> audioClips = [];

    /// <summary>The track that plays as soon as music is switched on; 0 for none.</summary>
    int requestedBgm;

    public static AudioMgr Instance { get; private set; } = null!;

    public bool IsPlayMusic
    {
        get;
        set
        {
            Switch(ref field, value, MusicKey, isMusic: true);
            if (value && requestedBgm != 0) PlayBgm(requestedBgm);
        }
    }

    public bool IsPlaySound { get; set => Switch(ref field, value, SoundKey, isMusic: false); }

    public static void Initialize(string rootName)
    {
        var root = new SceneObject(rootName);
        root.KeepOnLoad();
        root.Add<AudioMgr>();
    }

    public void ShowMusicAll(bool on) => IsPlayMusic = on;
    public void ShowSoundAll(bool on) => IsPlaySound = on;

    public int PlaySound(int id) => id > 0 && IsPlaySound ? Play(id) : 0;
    public int PlayMusic(int id) => id > 0 && IsPlayMusic ? Play(id) : 0;

    /// <summary>Changes the background music. If the track is already playing, it continues.</summary>
    public int PlayBgm(int id)
    {
        if (!GameAudioID.IsBgMusic(id)) return AudioManager.NotPlayed;

        requestedBgm = id;
        Release(play => GameAudioID.IsBgMusic(play.SourceId) && play.SourceId != id);
        int playing = GetMusicPlayId(id);
        return playing > 0 ? playing : PlayMusic(id);
    }

    /// <summary>Plays a file, which doesn't need a row in the table.</summary>
    /// <param name="time">Duration in seconds; 0 for the full length of the sound. Ignored if it loops.</param>
    public int PlayAduio(
        int sourceId, string? assetPath, float time = 0, float volume = 1, float speed = 1, bool is3D = false, bool loop = false)
    {
        if (string.IsNullOrEmpty(assetPath))
        {
            D.Error("音效配置表错误");
            return AudioManager.NotPlayed;
        }

        bool isOn = GameAudioID.IsBgMusic(sourceId) ? IsPlayMusic : IsPlaySound;
        if (!isOn) return 0;
        if (GetPlayingSourceInsCount(sourceId) >= LimitCountPerID) return AudioManager.NotPlayed;
        if (ClipAt(assetPath).Alive is not { } clip) return AudioManager.NotPlayed;

        var player = idle.TryPop(out var spare) ? spare : new AudioObject("AudioObject", SceneObject);
        player.Source.Volume = VolumeOf(sourceId, volume);
        player.Play(clip, new SoundRequest(
            assetPath, loop ? -1 : time, volume, speed, Priority: 0, AudioPlayMode.Normal, is3D, Parent: null));
        playingAudioObjects.Add((sourceId, player));
        return player.ID;
    }

    /// <summary>Applies a volume that the player has changed to everything that is playing.</summary>
    public void UpdateVolumes()
    {
        foreach (var (sourceId, player) in playingAudioObjects)
            player.Source.Volume = VolumeOf(sourceId, player.Request.Volume);
    }

    public void Stop(int sourceId)
    {
        if (requestedBgm == sourceId) requestedBgm = 0;
        Release(play => play.SourceId == sourceId);
    }

    public void StopIns(int playId) => Release(play => play.Player.ID == playId);

    public void StopAll()
    {
        requestedBgm = 0;
        Release(_ => true);
    }

    /// <summary>Only affects the latest playback of that sound. It can't be resumed.</summary>
    public void Pause(int sourceId) => PauseIns(GetMusicPlayId(sourceId));

    /// <summary>Stops the playback. It can't be resumed.</summary>
    public void PauseIns(int playId) => StopIns(playId);

    /// <summary>Returns the id of the latest playback of that sound that hasn't ended; 0 if there is none.</summary>
    public int GetMusicPlayId(int sourceId) => playingAudioObjects.FindLast(play => play.SourceId == sourceId).Player?.ID ?? 0;

    public int GetPlayingSourceInsCount(int sourceId)
    {
        int count = 0;
        foreach (var play in playingAudioObjects)
            if (play.SourceId == sourceId) count++;
        return count;
    }

    protected override void OnCreate()
    {
        Instance = this;
        IsPlayMusic = global::GamePlayerPrefs.GetBool(MusicKey, defaultValue: true);
        IsPlaySound = global::GamePlayerPrefs.GetBool(SoundKey, defaultValue: true);
    }

    protected override void OnUpdate() => Release(play => play.Player.IsOver);

    int Play(int id) =>
        CH<CAudioDizi>.I(id) is { } row
            ? PlayAduio(id, row.AudioPath, row.Time, row.Volume, loop: row.IsLoop == 1)
            : AudioManager.NotPlayed;

    static float VolumeOf(int sourceId, float volume) => volume * AudioManager.LevelOf(isSound: !GameAudioID.IsBgMusic(sourceId));

    Sound? ClipAt(string path) => audioClips.GetOrAdd(path, static path => ResourceMgr.LoadResource<Sound>(path));

    /// <summary>Stores the player's choice. Switching music or sounds off also stops any that are playing.</summary>
    void Switch(ref bool state, bool on, string key, bool isMusic)
    {
        if (state != on)
        {
            state = on;
            global::GamePlayerPrefs.Set(key, on);
        }

        if (!on) Release(play => GameAudioID.IsBgMusic(play.SourceId) == isMusic);
    }

    /// <summary>Stops all matching playbacks, and keeps their players for reuse.</summary>
    void Release(Predicate<(int SourceId, AudioObject Player)> fits)
    {
        for (int i = playingAudioObjects.Count - 1; i >= 0; i--)
        {
            var play = playingAudioObjects[i];
            if (!fits(play)) continue;

            play.Player.Stop();
            idle.Push(play.Player);
            playingAudioObjects.RemoveAt(i);
        }
    }
}
