namespace Skeln.UI;

/// <summary>
/// Plays a video in the raw image on the same node, which is hidden while there is none. A video that can't be loaded counts as finished,
/// so that nothing waits for it.
/// </summary>
public sealed class SkelnVideoPlayer : Component
{
    /// <summary>In seconds. A video counts as finished when this little is left of it.</summary>
    const float EndMargin = .1f;

    public Action? OnPlayStart, OnPlayPause, OnResume, OnFinish;

    /// <summary>The current video. Kept after its end, so that the last picture stays visible.</summary>
    Video? video;

    /// <summary>Whether the video has started and not ended yet.</summary>
    bool isOngoing;

    /// <summary>Incremented by each request and when the player is disabled, so that a video that arrives too late is dropped.</summary>
    int requests;

    RawImage Picture => SceneObject.Get<RawImage>();

    AudioSource Speaker => SceneObject.GetOrAdd<AudioSource>();

    bool IsPlaying => isOngoing && video!.IsPlaying;

    /// <summary>Starts a video, stopping any that is playing.</summary>
    /// <param name="url">An animated WebP or GIF picture: its path in the content, or its web address.</param>
    public async void Play(string url)
    {
        Release();
        int request = requests;
        try
        {
            var loaded = await Video.Load(url, Speaker);
            if (request == requests)
                Begin(loaded);
            else
                loaded.Destroy();
        }
        catch (LoadingException failure)
        {
            Log.Warning($"Video not available: {url}: {failure.Message}");
            if (request == requests) Finish();
        }
    }

    public bool Paused() => isOngoing && !video!.IsPlaying;

    public void Pause()
    {
        if (!IsPlaying) return;

        video!.IsPlaying = false;
        OnPlayPause?.Invoke();
    }

    public void Resume()
    {
        if (!Paused()) return;

        video!.IsPlaying = true;
        OnResume?.Invoke();
    }

    public void Stop()
    {
        if (IsPlaying) Finish();
    }

    public void SetAudioValue(float volume) => Speaker.Volume = volume;

    public float GetAudioValue() => Speaker.Volume;

    /// <summary>Does nothing until the video is ready.</summary>
    public void SetVideoTime(float seconds) => video.Alive?.Time = seconds;

    public void SetVideoTimeOffset(float offset) => SetVideoTime(GetVideoTime() + offset);

    public float GetVideoTime() => video.Alive?.Time ?? 0;

    public float GetVideoDuration() => video.Alive?.Duration ?? 0;

    public void SetOnStartListener(Action action) => OnPlayStart = action;

    public void SetOnPauseListener(Action action) => OnPlayPause = action;

    public void SetOnFinishListener(Action action) => OnFinish = action;

    protected override void OnCreate() => Picture.Enabled = false;

    protected override void OnUpdate()
    {
        if (!isOngoing || video!.Time < video.Duration - EndMargin) return;

        video.IsPlaying = false;
        video.Time = video.Duration;
        Finish();
    }

    protected override void OnDisable() => Release();

    void Begin(Video loaded)
    {
        video = loaded;
        isOngoing = true;
        video.IsPlaying = true;
        Picture.Texture = video;
        Picture.Enabled = true;
        OnPlayStart?.Invoke();
    }

    void Finish()
    {
        isOngoing = false;
        video.Alive?.IsPlaying = false;
        OnFinish?.Invoke();
    }

    void Release()
    {
        requests++;
        video.Alive?.IsPlaying = false;
        video.Alive?.Destroy();
        Picture.Texture = null;
        Picture.Enabled = false;
        video = null;
        isOngoing = false;
    }
}
