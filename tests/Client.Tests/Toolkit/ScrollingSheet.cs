namespace Client.Tests;

/// <summary>The sample window of shared drags, filled, with a video in it.</summary>
static class ScrollingSheet
{
    static readonly string[] Icons = ["wood", "food", "gold", "crystal", "diamond"];

    public static SceneObject Open(WindowStage stage)
    {
        var root = stage.OpenTemplate("Samples/Scrolling").Child("Root");
        var ring = root.Get<ScrollViewPro>("Ring");
        ring.maxNum = Icons.Length;
        foreach (var (slot, icon) in Icons.Index())
            ring.GetSVItemSceneObject(slot)!.Get<Image>("Icon").Picture = Content.Load<Picture>($"Art/icon/{icon}")!;
        Film.PlayOn(root.Get<SkelnVideoPlayer>("Video"));
        stage.Settle();
        return root;
    }
}

/// <summary>A decoder with one video: a still picture that lasts ten seconds, whose time only the test moves.</summary>
sealed class Film : IVideoDecoder, IVideo
{
    public Texture Texture { get; } = Content.Load<Texture>("Art/story/1")!;

    public float Duration => 10;

    public float Time { get; set; }

    public bool IsPlaying { get; set; }

    public static Film PlayOn(SkelnVideoPlayer player)
    {
        var (film, shipped) = (new Film(), SkelnVideoPlayer.Decoder);
        SkelnVideoPlayer.Decoder = film;
        player.Play("harvest.mp4");
        SkelnVideoPlayer.Decoder = shipped;
        return film;
    }

    public void Prepare(string url, AudioSource speaker, Action<IVideo?> onPrepared) => onPrepared(this);

    public void Dispose() => IsPlaying = false;
}
