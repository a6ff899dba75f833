namespace Skeln.UI;

/// <summary>The keyboard that some devices show on the screen.</summary>
public static class ScreenKeyboard
{
    /// <summary>Fraction of the screen's height that the keyboard covers while a field is edited. Always 0 on a desktop.</summary>
    public static float CoveredShare { get; set; }
}

/// <summary>Keeps a panel above the on-screen keyboard while a field is edited.</summary>
public abstract class KeyboardAvoider : Component
{
    float lifted;

    protected abstract InputField? Field { get; }

    protected abstract RectTransform? Panel { get; }

    /// <summary>Whether to raise only the panel's lower edge.</summary>
    protected virtual bool Shrinks => false;

    protected override void OnLateUpdate() => Lift(Field.Alive?.IsFocused == true ? ScreenKeyboard.CoveredShare : 0);

    protected override void OnDisable() => Lift(0);

    void Lift(float share)
    {
        if (Panel == null || (share == 0 && lifted == 0)) return;

        var screen = Panel.SceneObject.FindAbove<Canvas>()!.Root.RectTransform;
        float targetHeight = share * screen.Size.Y;
        Vector2 step = new(0, targetHeight - lifted);
        lifted = targetHeight;
        if (Shrinks)
            Panel.OffsetMin += step;
        else
            Panel.AnchoredPosition += step;
    }
}

/// <summary>Placed on the same node as the input field.</summary>
public sealed class SkelnTouchKeyBoard : KeyboardAvoider
{
    public RectTransform? m_MovePanel;

    /// <summary>Whether to make the panel smaller instead of moving it.</summary>
    public bool m_ChangRectSize;

    protected override InputField? Field => SceneObject.Find<InputField>();

    protected override RectTransform? Panel => m_MovePanel;

    protected override bool Shrinks => m_ChangRectSize;
}

/// <summary>Placed on the panel itself. The input field can be anywhere.</summary>
public sealed class ChatViewAdaptMobileKeyBoard : KeyboardAvoider
{
    public InputField? _inputField;

    protected override InputField? Field => _inputField;

    protected override RectTransform? Panel => RectTransform;

    public static ChatViewAdaptMobileKeyBoard Create(SceneObject attachRoot, InputField inputField)
    {
        var avoider = attachRoot.Add<ChatViewAdaptMobileKeyBoard>();
        avoider._inputField = inputField;
        return avoider;
    }
}
