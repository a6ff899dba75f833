namespace Skeln.UI;

/// <summary>
/// Plays a video into the raw image beside it, which is hidden while there is none. One that isn't available finishes at once, so
/// nobody waits for it.
/// </summary>
public sealed class SkelnVideoPlayer : Component
{
    /// <summary>In seconds: so near to its end a video counts as over.</summary>
    const float EndMargin = .1f;

    public Action? OnPlayStart, OnPlayPause, OnResume, OnFinish;

    /// <summary>The video under way. It stays after its end, so that its last picture stays in sight.</summary>
    Video? video;

    /// <summary>The video has begun, and its end isn't reached.</summary>
    bool isInited;

    /// <summary>Rises with each request, so that a video that comes after a newer request is dropped.</summary>
    int requests;

    RawImage Picture => SceneObject.Get<RawImage>();

    AudioSource Speaker => SceneObject.GetOrAdd<AudioSource>();

    bool IsPlaying => isInited && video!.IsPlaying;

    /// <summary>Starts over, whatever is playing.</summary>
    /// <param name="url">An animated WebP or GIF picture, by its path in content or its address in the web.</param>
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

    public bool Paused() => isInited && !video!.IsPlaying;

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

    /// <summary>Changes nothing before the video is ready.</summary>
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
        if (!isInited || video!.Time < video.Duration - EndMargin) return;

        video.IsPlaying = false;
        video.Time = video.Duration;
        Finish();
    }

    protected override void OnDisable() => Release();

    void Begin(Video loaded)
    {
        video = loaded;
        isInited = true;
        video.IsPlaying = true;
        Picture.Texture = video;
        Picture.Enabled = true;
        OnPlayStart?.Invoke();
    }

    void Finish()
    {
        isInited = false;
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
        isInited = false;
    }
}
