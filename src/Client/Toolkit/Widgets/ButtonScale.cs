namespace UI;

/// <summary>
/// Visual and audible feedback of a button: it grows slightly under the mouse, shrinks with a click sound when it is pressed, and springs
/// back. A disabled button is pale.
/// </summary>
[Tag("press")]
public class ButtonScale : Control, IHoverHandler
{
    public enum ButtonState { NORMAL, PRESSED, RELEASE, CANCEL }

    /// <summary>Longer buttons, such as rows, don't grow under the mouse, since they could overlap their neighbours.</summary>
    const float MaxEnlargedLength = 360;

    /// <summary>Factors for the scale that the button has at rest.</summary>
    public Vector3 normal = Vector3.One, pressed = new(.95f), hovered = new(1.04f);

    public float durationPress = .1f;

    /// <summary>Whether to use real time, so that buttons also react while the game is paused.</summary>
    public bool unscaleTime = true;

    /// <summary>Whether the button bounces when it is released. The game has no such button.</summary>
    public bool enableBound;

    /// <summary>How much the button grows at first when it bounces. If negative, it shrinks.</summary>
    public float boundValue = -.15f;
    public float durationBound = .15f;

    /// <summary>Called with the new value before it is set.</summary>
    public Action<bool>? buttonInteractiveChanged;

    ButtonState curState;
    UIAction? running;
    Vector3? restScale;
    bool isEnlarged;

    public bool interactable
    {
        get => Interactable;
        set
        {
            if (value != Interactable) buttonInteractiveChanged?.Invoke(value);
            Interactable = value;
        }
    }

    public void SetGrey(bool grey) => SceneObject.Find<Image>()?.Grey = grey;

    public void PlayAction(ButtonState state)
    {
        curState = state;
        PlayAction();
    }

    public void PlayAction()
    {
        if (curState == ButtonState.PRESSED)
            Shrink();
        else if (curState != ButtonState.NORMAL)
            SpringBack();
    }

    public void OnHover(bool isPointedAt)
    {
        bool isShort = Math.Max(RectTransform.Size.X, RectTransform.Size.Y) <= MaxEnlargedLength;
        bool mayMove = isPointedAt ? Interactable && isShort : isEnlarged;
        if (curState == ButtonState.PRESSED || !mayMove) return;

        isEnlarged = isPointedAt;
        var rest = restScale ??= Transform.LocalScale;
        if (isPointedAt)
            Run(new ScaleTo(rest * hovered, durationPress));
        else
            Run(AppendRestStep(new ScaleTo(rest * normal, durationPress)));
    }

    public override void OnPointerDown(PointerData data)
    {
        base.OnPointerDown(data);
        if (!Interactable) return;

        PlayAction(ButtonState.PRESSED);
        if (!ResourceMgr.HasGivenUp) GameAudio.PlayAudio(AudioID.UIGeneric);
    }

    public override void OnPointerExit(PointerData data)
    {
        base.OnPointerExit(data);
        if (curState == ButtonState.PRESSED) curState = ButtonState.CANCEL;
    }

    public override void OnPointerUp(PointerData data)
    {
        base.OnPointerUp(data);
        Release();
    }

    protected override void OnCreate()
    {
        if (Target == null) Target = SceneObject.Find<Graphic>();
        if (SceneObject.Find<PointerListener>() == null) SceneObject.Add<EventTriggerListener>();
    }

    // A hidden button isn't notified when the finger or the mouse leaves it.
    protected override void OnDisable()
    {
        Release();
        if (!isEnlarged || restScale is not { } rest) return;

        UIActionMgr.RemoveAction(running);
        Transform.LocalScale = rest * normal;
        isEnlarged = false;
        restScale = null;
    }

    /// <summary>Appends a step that marks the button as being at rest, so that it can be given another scale.</summary>
    Sequence AppendRestStep(UIAction action) => new(action, new CallFunc(() => restScale = null));

    void Run(UIAction action)
    {
        UIActionMgr.RemoveAction(running);
        running = action;
        running.SetUnScaleTime(unscaleTime);
        UIActionMgr.RunAction(SceneObject, running);
    }

    void Release()
    {
        if (curState != ButtonState.NORMAL) SpringBack();
        curState = ButtonState.NORMAL;
    }

    void Shrink()
    {
        var rest = restScale ??= Transform.LocalScale;
        Run(new ScaleTo(rest * pressed, durationPress));
    }

    void SpringBack()
    {
        var rest = restScale ??= Transform.LocalScale;
        Run(AppendRestStep(enableBound ? Bounce(rest) : new ScaleTo(rest * normal, durationPress)));
    }

    Sequence Bounce(Vector3 rest) => new(
        new ScaleTo(rest * (1 + boundValue), durationBound),
        new ScaleTo(rest * (1 - boundValue / 2), .6f * durationBound),
        new ScaleTo(rest * normal, .04f * durationBound));
}
