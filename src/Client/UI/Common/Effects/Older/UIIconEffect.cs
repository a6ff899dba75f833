namespace UI;

/// <summary>An icon that pops out, pauses for a random moment and falls to its end point.</summary>
public sealed class UIIconEffect(UIIconEffect.IconEffData data) : EffectWindow(data)
{
    [PopupField("centre")] RectTransform root;
    [PopupField("centre")] Animation anim;
    [PopupField("centre/sp_icon")] Image image;

    Vector2 start;
    float wait;

    public override string assetPath => "Public/uiFlyIcon";

    IconEffData Data => (IconEffData)InitData!;

    /// <summary>The further an icon is pushed to the side, the less it may rise.</summary>
    public static Vector2 GetOffsetByDegree(int angle)
    {
        float x = (90 - angle) / 3f;
        return new(x, Random.Shared.NextSingle() * (50 - 5 * Math.Abs(x) / 3));
    }

    public override void Refresh()
    {
        int angle = Data.NeedRotation ? Random.Shared.Next(180) : 0;
        start = ToLocal(Data.Start) + GetOffsetByDegree(angle);
        root.LocalEuler = new(0, 0, angle);
        root.AnchoredPosition = start;
        UIHelper.SetImage(image, $"{Data.DisplayKey}", "", asyncMode: false);
        wait = Data.Delay + Random.Shared.NextSingle() * anim.Clips[0].Length * 1000;
        anim.Play();
    }

    protected override bool Play(float time)
    {
        float share = Math.Clamp((time - wait) / Data.Move, 0, 1);
        root.AnchoredPosition = Vector2.Lerp(start, ToLocal(Data.End), share * share);
        return share < 1;
    }

    public sealed class IconEffData : UIParticleEffect.ParticleEffectData
    {
        public long DisplayKey;
        public bool NeedRotation;
    }
}
