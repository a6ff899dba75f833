namespace Client.Tests;

/// <summary>The filled sample window for nested scrolling, including a video.</summary>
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
        Film.Add("harvest.webp", seconds: 5, [Content.Load<Texture>("Art/story/1")!, Content.Load<Texture>("Art/story/2")!]);
        var player = root.Get<SkelnVideoPlayer>("Video");
        player.Play("harvest.webp");
        stage.Until(() => player.GetVideoDuration() > 0);
        stage.Settle();
        return root;
    }
}
