namespace Skeln.UI;

/// <summary>An invisible mask, usually behind a window. Depending on its settings, it blocks clicks, and drags on the map.</summary>
public sealed class SkelnUIMaskLayer : Component
{
    /// <summary>The mask under the touch that the map checked last. Reset by the gesture that reads it.</summary>
    public static SkelnUIMaskLayer? m_GlobalBlockClick;

    /// <summary>Units per pixel of <see cref="CoverSize"/>: a screen is 1920 units high, whatever its width.</summary>
    const float UnitsPerPixel = 1920f / 1080;

    public bool BlockDrag;

    /// <summary>Whether the mouse wheel still reaches the map.</summary>
    public bool AllowsWheel;

    public bool isForceFullScreen = true;

    /// <summary>If set, these decide for each screen position instead of the flags.</summary>
    public Func<Vector2, bool>? JudgePostionDrag, JudgePostionClick;

    public bool BlockClick
    {
        get;
        set
        {
            field = value;
            SceneObject.Find<HitArea>()?.Touchable = value;
        }
    }

    /// <summary>Returns 1920 x 1080, enlarged to the aspect ratio of the screen.</summary>
    public static Vector2 CoverSize(float aspect) =>
        aspect > 16f / 9 ? new(MathF.Floor(aspect * 1080), 1080) : new(1920, MathF.Floor(1920 / aspect));

    /// <summary>Whether the mask under the last touch lets a click through to the map. Resets that mask.</summary>
    public static bool ConsumeClickAllowed()
    {
        bool allowed = m_GlobalBlockClick == null || !m_GlobalBlockClick.BlockClick;
        m_GlobalBlockClick = null;
        return allowed;
    }

    protected override void OnStart() => SceneObject.SiblingIndex = 0;

    /// <remarks>The screen may have changed while the window was hidden.</remarks>
    protected override void OnEnable() => Cover();

    protected override void OnReshape() => Cover();

    void Cover()
    {
        if (isForceFullScreen && SceneObject.IsRect)
            RectTransform.Size = CoverSize((float)Screen.Width / Screen.Height) * UnitsPerPixel;
    }
}
