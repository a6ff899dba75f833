namespace UI;

/// <summary>
/// Bar with one segment per step towards a hero's next star. Paid steps are filled. If the star only takes one step, there is no bar.
/// </summary>
public sealed class UIHeroStarStep : Component
{
    const float GrowSeconds = .36f, ShrinkSeconds = .2f, FillSeconds = .4f, GlowSeconds = .6f;

    static readonly Vector3 enlargedScale = new(1.2f, 1.1f, 1);

    /// <summary>Templates for the first segment, the middle ones and the last one.</summary>
    public SceneObject[] items = [];

    Tween? scaleTween, fillTween;

    /// <summary>The segments shown, from left to right.</summary>
    public List<SceneObject> MList { get; } = [];

    /// <param name="playEffect">Whether a step has just been paid. If so, its segment is filled with an animation first.</param>
    public void InitData(HeroData heroData, bool playEffect)
    {
        string? costs = heroData.HeroCfg?.StarStageCost.ElementAtOrDefault(heroData.Star);
        if (costs == null)
            InitData(0, 0, playEffect);
        else
            InitData(heroData.StarStep, costs.Split(',').Length, playEffect);
    }

    /// <param name="filled">Number of paid segments. If this is 0 after a step, that step has completed a star.</param>
    /// <param name="playEffect">Whether to animate the segment of the last step first.</param>
    public void InitData(int filled, int count, bool playEffect)
    {
        Stop();
        int lastPaid = filled > 0 ? filled - 1 : MList.Count - 1;
        var paid = playEffect ? MList.ElementAtOrDefault(lastPaid) : null;
        if (paid == null)
            Build(filled, count);
        else
            fillTween = Fill(paid).OnEnd(() => Build(filled, count));

        if (playEffect)
            scaleTween = Tween.Chain(Tween.Scale(Transform, enlargedScale, GrowSeconds),
                Tween.Scale(Transform, Vector3.One, ShrinkSeconds));
    }

    protected override void OnCreate()
    {
        if (items.Length != 3) D.Error("Items 数目不等于3 ！！！");
        foreach (var item in items) item.Active = false;
    }

    protected override void OnDestroy() => Stop();

    void Stop()
    {
        scaleTween?.Kill();
        fillTween?.Kill();
        Transform.LocalScale = Vector3.One;
    }

    void Build(int filled, int count)
    {
        foreach (var segment in MList) segment.DestroyNow();
        MList.Clear();
        if (count < 2 || items.Length != 3) return;

        for (int i = 0; i < count; i++)
        {
            var kind = i == 0 ? items[0]
                : i == count - 1 ? items[2]
                : items[1];
            var segment = kind.Clone(SceneObject);
            segment.Child("Fill").Active = i < filled;
            segment.Active = true;
            MList.Add(segment);
        }
    }

    static Tween Fill(SceneObject segment)
    {
        var fill = segment.Child("Fill");
        var size = segment.RectTransform.Size;
        fill.RectTransform.Size = size with { X = 0 };
        fill.Active = true;

        return Tween.Chain(
            Tween.Run(fill, FillSeconds, part => fill.RectTransform.Size = size with { X = part * size.X })
                .OnEnd(() => segment.Child("Particle System").Active = true),
            Tween.Pause(GlowSeconds));
    }
}
