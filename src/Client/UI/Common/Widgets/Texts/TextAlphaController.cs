namespace UI;

/// <summary>Fades a label together with its outline or shadow.</summary>
public sealed class TextAlphaController : Component
{
    public float m_fAlpha = 1;

    Text? text;

    public static void SetAlpha(Text label, float alpha)
    {
        label.Color = label.Color with { A = alpha };
        var underlay = label.SceneObject.Find<Underlay>();
        if (underlay != null) underlay.Color = underlay.Color with { A = alpha };
    }

    protected override void OnStart() => text = SceneObject.Find<Text>();

    protected override void OnUpdate()
    {
        if (text != null) SetAlpha(text, m_fAlpha);
    }
}
