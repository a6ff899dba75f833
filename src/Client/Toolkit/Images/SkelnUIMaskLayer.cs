namespace Skeln.UI;

/// <summary>The invisible sheet behind a window. It swallows clicks, and tells the map which touches under it are blocked.</summary>
public sealed class SkelnUIMaskLayer : Component
{
    /// <summary>The layer that the map last found under a touch. The gesture that asks it clears it.</summary>
    public static SkelnUIMaskLayer? m_GlobalBlockClick;

    /// <summary>A screen is 1920 units high, whatever its width.</summary>
    const float UnitsOfScreen = 1920f / 1080;

    public bool BlockDrag;

    /// <summary>The wheel reaches the map all the same.</summary>
    public bool PassesWheel;

    public bool isForceFullScreen = true;

    /// <summary>When set, these decide for each screen position in place of the flags.</summary>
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

    /// <summary>1920 x 1080, made wider or higher to the shape of the screen.</summary>
    public static Vector2 CoverSize(float aspect) =>
        aspect > 16f / 9 ? new(MathF.Floor(aspect * 1080), 1080) : new(1920, MathF.Floor(1920 / aspect));

    /// <summary>Whether the layer under the last touch lets a click through to the map. Forgets that layer.</summary>
    public static bool TakeClickAllowed()
    {
        bool allowed = m_GlobalBlockClick == null || !m_GlobalBlockClick.BlockClick;
        m_GlobalBlockClick = null;
        return allowed;
    }

    protected override void OnStart() => SceneObject.SiblingIndex = 0;

    /// <remarks>A window that comes back may find another screen.</remarks>
    protected override void OnEnable() => Cover();

    protected override void OnReshape() => Cover();

    void Cover()
    {
        if (isForceFullScreen && SceneObject.IsRect)
            RectTransform.Size = CoverSize((float)Screen.Width / Screen.Height) * UnitsOfScreen;
    }
}
